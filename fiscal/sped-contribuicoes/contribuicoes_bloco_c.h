/*
 * Declares the records of block C as a tree: the first template argument of a record names its
 * parent, from C001 through the establishment C010 down to the documents and their details.
 * Members are declared in the order they take in the written line, so moving or inserting one
 * shifts the fields behind it. Many groups split the contributions into a PIS record and a COFINS
 * twin, while others carry both in one record. The structs hold data and defaults; C100 and C870
 * also declare a confere of their own, defined outside this header.
 */
#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block C: documents of goods.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroC001 : Abertura<"C001"> {};
// The parent of each document group below. Unlike A010, it adds a field to those that
// Estabelecimento supplies.
struct TRegistroC010 : Estabelecimento<TRegistroC001, "C010"> {
    Texto IND_ESCRI{u"1"};
};

struct TRegistroC100 : Reg<TRegistroC010, "C100"> {  // note of goods
    // Fields with a text in braces start with that value, so a note whose caller sets nothing else
    // goes out with IND_OPER 0 and COD_SIT sdfRegular. A number in braces, as in CFOP{4} further
    // down, is no starting value.
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD, COD_SIT{sdfRegular}, SER, NUM_DOC, CHV_NFE; Data DT_DOC, DT_E_S;
    Valor VL_DOC; Texto IND_PGTO{u"0"}; Valor VL_DESC, VL_ABAT_NT, VL_MERC; Texto IND_FRT{u"0"}; Valor VL_FRT, VL_SEG, VL_OUT_DA;
    Valor VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST, VL_IPI, VL_PIS, VL_COFINS, VL_PIS_ST, VL_COFINS_ST;
    // Overrides the check for the note itself; the detail records under it declare none of their
    // own.
    void confere(TFiscSPED& a) override;
};
struct TRegistroC110 : Reg<TRegistroC100, "C110"> {  // complementary information
    Texto COD_INF, TXT_COMPL;
};
// Takes its fields from the Processo template and gives only parent and code, as the other
// Processo records of this block do.
struct TRegistroC111 : Processo<TRegistroC100, "C111"> {};
struct TRegistroC120 : Reg<TRegistroC100, "C120"> {  // import
    Texto COD_DOC_IMP{u"0"}, NUM_DOC__IMP; Valor PIS_IMP, COFINS_IMP; Texto NUM_ACDRAW{20};
};
struct TRegistroC170 : Reg<TRegistroC100, "C170"> {  // item of the note
    // Both contributions sit in this one record, each with a value base and percentage rate next
    // to a quantity base and per-unit rate. CST_PIS and CST_COFINS are separate fields that both
    // start as 01, so changing one leaves the other.
    Texto NUM_ITEM, COD_ITEM, DESCR_COMPL; V<Dec<5>> QTD; Texto UNID; Valor VL_ITEM, VL_DESC; Texto IND_MOV{u"0"}, CST_ICMS, CFOP{4};
    Texto COD_NAT; Valor VL_BC_ICMS, ALIQ_ICMS, VL_ICMS, VL_BC_ICMS_ST, ALIQ_ST, VL_ICMS_ST; Texto IND_APUR{u"0"}, CST_IPI{u"00"};
    Texto COD_ENQ; OuVazio<Valor> VL_BC_IPI, ALIQ_IPI, VL_IPI; Texto CST_PIS{u"01"}; V<Dec<2>> VL_BC_PIS; V<Dec<4>> ALIQ_PIS_PERC;
    V<Dec<3>> QUANT_BC_PIS; V<Dec<4>> ALIQ_PIS_R; Valor VL_PIS; Texto CST_COFINS{u"01"}; V<Dec<2>> VL_BC_COFINS;
    V<Dec<4>> ALIQ_COFINS_PERC; V<Dec<3>> QUANT_BC_COFINS; V<Dec<4>> ALIQ_COFINS_R; Valor VL_COFINS; Texto COD_CTA;
};
// A sibling of C170 under the same note, not a child of it: here the amounts are grouped by CFOP
// and carry no item code.
struct TRegistroC175 : Reg<TRegistroC100, "C175"> {  // summary of the note by CFOP
    Texto CFOP{4}; V<Valor> VL_OPR, VL_DESC; Texto CST_PIS{u"01"}; V<Valor> VL_BC_PIS; V<ValorDe<8, 4>> ALIQ_PIS;
    V<ValorDe<0, 3>> QUANT_BC_PIS; V<ValorDe<0, 4>> ALIQ_PIS_QUANT; V<Valor> VL_PIS; Texto CST_COFINS{u"01"}; V<Valor> VL_BC_COFINS;
    V<ValorDe<8, 4>> ALIQ_COFINS; V<ValorDe<0, 3>> QUANT_BC_COFINS; V<ValorDe<0, 4>> ALIQ_COFINS_QUANT; V<Valor> VL_COFINS;
    Texto COD_CTA, INFO_COMPL;
};

struct TRegistroC180 : Reg<TRegistroC010, "C180"> {  // sales consolidated by item
    Texto COD_MOD{2}; Data DT_DOC_INI, DT_DOC_FIN; Texto COD_ITEM, COD_NCM, EX_IPI; Valor VL_TOT_ITEM;
};
// C185 repeats this layout for COFINS, so a change to one usually belongs in the other too. Item
// and period stand in the C180 above and are not repeated here.
struct TRegistroC181 : Reg<TRegistroC180, "C181"> {  // their PIS
    Texto CST_PIS{u"01"}, CFOP{4}; Valor VL_ITEM; V<Valor> VL_DESC, VL_BC_PIS; V<Dec<4>> ALIQ_PIS; V<ValorDe<0, 3>> QUANT_BC_PIS;
    V<Dec<4>> ALIQ_PIS_QUANT; V<Valor> VL_PIS; Texto COD_CTA;
};
struct TRegistroC185 : Reg<TRegistroC180, "C185"> {  // their COFINS
    Texto CST_COFINS{u"01"}, CFOP{4}; Valor VL_ITEM; V<Valor> VL_DESC, VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS;
    V<ValorDe<0, 3>> QUANT_BC_COFINS; V<Dec<4>> ALIQ_COFINS_QUANT; V<Valor> VL_COFINS; Texto COD_CTA;
};
struct TRegistroC188 : Processo<TRegistroC180, "C188"> {};

struct TRegistroC190 : Reg<TRegistroC010, "C190"> {  // acquisitions consolidated by item
    Texto COD_MOD{2}; Data DT_REF_INI, DT_REF_FIN; Texto COD_ITEM, COD_NCM, EX_IPI; Valor VL_TOT_ITEM;
};
struct TRegistroC191 : Reg<TRegistroC190, "C191"> {  // their PIS
    // Adds the supplier's CNPJ_CPF_PART, which the sales records C181 and C185 lack. CFOP is an
    // Inteiro here but a Texto there, so callers assign a number in one group and text in the
    // other.
    Texto CNPJ_CPF_PART, CST_PIS{u"01"}; Inteiro CFOP{4}; Valor VL_ITEM; V<Valor> VL_DESC, VL_BC_PIS; V<Dec<4>> ALIQ_PIS;
    V<ValorDe<0, 3>> QUANT_BC_PIS; V<Dec<4>> ALIQ_PIS_QUANT; V<Valor> VL_PIS; Texto COD_CTA;
};
struct TRegistroC195 : Reg<TRegistroC190, "C195"> {  // their COFINS
    Texto CNPJ_CPF_PART, CST_COFINS{u"01"}; Inteiro CFOP{4}; Valor VL_ITEM; V<Valor> VL_DESC, VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS;
    V<ValorDe<0, 3>> QUANT_BC_COFINS; V<Dec<4>> ALIQ_COFINS_QUANT; Valor VL_COFINS; Texto COD_CTA;
};
struct TRegistroC198 : Processo<TRegistroC190, "C198"> {};
// Holds the same kind of import data as C120, but for a consolidated item and not for one note;
// the amounts have the prefix VL_ here and not in C120.
struct TRegistroC199 : Reg<TRegistroC190, "C199"> {  // import
    Texto COD_DOC_IMP{u"0"}, NUM_DOC__IMP; Valor VL_PIS_IMP, VL_COFINS_IMP; Texto NUM_ACDRAW;
};

// The consolidation itself names no item; the item code comes in C381 and C385, which have no CFOP
// field.
struct TRegistroC380 : Reg<TRegistroC010, "C380"> {  // consumer notes consolidated
    Texto COD_MOD{2}; Data DT_DOC_INI, DT_DOC_FIN; OuVazio<Inteiro> NUM_DOC_INI{6}, NUM_DOC_FIN{6}; Valor VL_DOC, VL_DOC_CANC;
};
struct TRegistroC381 : Reg<TRegistroC380, "C381"> {  // their PIS
    Texto CST_PIS{u"01"}, COD_ITEM; Valor VL_ITEM; V<Valor> VL_BC_PIS; V<Dec<4>> ALIQ_PIS; V<ValorDe<0, 3>> QUANT_BC_PIS;
    V<Dec<4>> ALIQ_PIS_QUANT; V<Valor> VL_PIS; Texto COD_CTA;
};
struct TRegistroC385 : Reg<TRegistroC380, "C385"> {  // their COFINS
    Texto CST_COFINS{u"01"}, COD_ITEM; Valor VL_ITEM; V<Valor> VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS; V<ValorDe<0, 3>> QUANT_BC_COFINS;
    V<Dec<4>> ALIQ_COFINS_QUANT; V<Valor> VL_COFINS; Texto COD_CTA;
};

// Stands for a single document with its participant, unlike the consolidated groups around it, and
// its item record C396 carries PIS and COFINS together.
struct TRegistroC395 : Reg<TRegistroC010, "C395"> {  // acquisition document with credit
    Texto COD_MOD, COD_PART, SER, SUB_SER, NUM_DOC; Data DT_DOC; Valor VL_DOC;
};
struct TRegistroC396 : Reg<TRegistroC395, "C396"> {  // its item
    Texto COD_ITEM; Valor VL_ITEM, VL_DESC; Texto NAT_BC_CRED, CST_PIS{u"01"}; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS;
    Texto CST_COFINS{u"01"}; Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA;
};

struct TRegistroC400 : Reg<TRegistroC010, "C400"> {  // fiscal printer
    Texto COD_MOD, ECF_MOD, ECF_FAB; Inteiro ECF_CX{3};
};
// One level deeper than in the other groups: the printer is C400, its reductions are C405, and the
// amounts in C481 and C485 hang from the reduction. C489 hangs from the printer.
struct TRegistroC405 : Reg<TRegistroC400, "C405"> {  // Z reduction
    Data DT_DOC; Inteiro CRO{3}, CRZ{6}, NUM_COO_FIN{6}; Valor GT_FIN, VL_BRT;
};
struct TRegistroC481 : Reg<TRegistroC405, "C481"> {  // its PIS by item
    // COD_ITEM comes after the amounts here but opens the line in C491, so fields cannot be
    // carried over between the two by position.
    Texto CST_PIS{u"01"}; Valor VL_ITEM; V<Dec<2>> VL_BC_PIS; V<Dec<4>> ALIQ_PIS; V<Dec<3>> QUANT_BC_PIS; V<Dec<4>> ALIQ_PIS_QUANT;
    V<Dec<2>> VL_PIS; Texto COD_ITEM, COD_CTA;
};
struct TRegistroC485 : Reg<TRegistroC405, "C485"> {  // its COFINS by item
    Texto CST_COFINS{u"01"}; Valor VL_ITEM; V<Dec<2>> VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS; V<Dec<3>> QUANT_BC_COFINS;
    V<Dec<4>> ALIQ_COFINS_QUANT; V<Dec<2>> VL_COFINS; Texto COD_ITEM, COD_CTA;
};
struct TRegistroC489 : Processo<TRegistroC400, "C489"> {};

// Hangs directly from C010 and has no field for the printer; it gives a date range where C400 and
// C405 give a machine and a single day.
struct TRegistroC490 : Reg<TRegistroC010, "C490"> {  // fiscal-printer sales consolidated
    Data DT_DOC_INI, DT_DOC_FIN; Texto COD_MOD;
};
struct TRegistroC491 : Reg<TRegistroC490, "C491"> {  // their PIS
    Texto COD_ITEM, CST_PIS{u"01"}; Inteiro CFOP{4}; Valor VL_ITEM; V<Dec<2>> VL_BC_PIS; V<Dec<4>> ALIQ_PIS; V<Dec<3>> QUANT_BC_PIS;
    V<Dec<4>> ALIQ_PIS_QUANT; V<Dec<2>> VL_PIS; Texto COD_CTA;
};
struct TRegistroC495 : Reg<TRegistroC490, "C495"> {  // their COFINS
    Texto COD_ITEM, CST_COFINS{u"01"}; Inteiro CFOP{4}; Valor VL_ITEM; V<Dec<2>> VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS;
    V<Dec<3>> QUANT_BC_COFINS; V<Dec<4>> ALIQ_COFINS_QUANT; V<Dec<2>> VL_COFINS; Texto COD_CTA;
};
struct TRegistroC499 : Processo<TRegistroC490, "C499"> {};

struct TRegistroC500 : Reg<TRegistroC010, "C500"> {  // bill of electricity, water or gas
    Texto COD_PART, COD_MOD{2}, COD_SIT{sdfRegular}, SER; Inteiro SUB{3}, NUM_DOC{9}; Data DT_DOC, DT_ENT; Valor VL_DOC, VL_ICMS;
    Texto COD_INF; Valor VL_PIS, VL_COFINS;
    // The marker ties what follows it to vlVersao320, so its place among the members matters: a
    // field that belongs to earlier layouts has to go above it.
    Se v320{desde(vlVersao320)}; Texto CHV_DOCe;
};
struct TRegistroC501 : Reg<TRegistroC500, "C501"> {  // its PIS
    // Has a value base and a rate but no quantity fields, as do C505, C601 and C605. NAT_BC_CRED
    // is found in C501 and C505 only, not in the C600 pair.
    Texto CST_PIS{u"01"}; Valor VL_ITEM; Texto NAT_BC_CRED; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto COD_CTA;
};
struct TRegistroC505 : Reg<TRegistroC500, "C505"> {  // its COFINS
    Texto CST_COFINS{u"01"}; Valor VL_ITEM; Texto NAT_BC_CRED; Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS;
    Texto COD_CTA;
};
struct TRegistroC509 : Processo<TRegistroC500, "C509"> {};

// Sums many bills of one day, so it has no COD_PART as C500 does.
struct TRegistroC600 : Reg<TRegistroC010, "C600"> {  // daily consolidation of bills
    Texto COD_MOD{2}; Inteiro COD_MUN{7}; Texto SER{4}; Inteiro SUB{3}, COD_CONS{2}, QTD_CONS, QTD_CANC; Data DT_DOC; Valor VL_DOC;
    Valor VL_DESC; Inteiro CONS; Valor VL_FORN, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST, VL_PIS;
    Valor VL_COFINS;
};
struct TRegistroC601 : Reg<TRegistroC600, "C601"> {  // its PIS
    Texto CST_PIS{u"01"}; Valor VL_ITEM, VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto COD_CTA;
};
struct TRegistroC605 : Reg<TRegistroC600, "C605"> {  // its COFINS
    Texto CST_COFINS{u"01"}; Valor VL_ITEM, VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA;
};
struct TRegistroC609 : Processo<TRegistroC600, "C609"> {};

// The nunca condition is given on this record alone; C810, C820 and C830 state none and hang from
// it as their parent.
struct TRegistroC800 : Reg<TRegistroC010, "C800", nunca> {  // CF-e receipt: this group is held, never written
    Texto COD_MOD, COD_SIT{sdfRegular}; Inteiro NUM_CFE; Data DT_DOC; V<Valor> VL_CFE, VL_PIS, VL_COFINS; Texto CNPJ_CPF, NR_SAT;
    Texto CHV_CFE; V<Valor> VL_DESC, VL_MERC, VL_OUT_DA, VL_ICMS, VL_PIS_ST, VL_COFINS_ST;
};
struct TRegistroC810 : Reg<TRegistroC800, "C810"> {  // its contributions by rate
    Texto CFOP; Valor VL_ITEM; Texto COD_ITEM, CST_PIS{u"01"}; V<Valor> VL_BC_PIS, ALIQ_PIS, VL_PIS; Texto CST_COFINS{u"01"};
    V<Valor> VL_BC_COFINS, ALIQ_COFINS, VL_COFINS; Texto COD_CTA;
};
struct TRegistroC820 : Reg<TRegistroC800, "C820"> {  // its contributions by quantity
    Texto CFOP; Valor VL_ITEM; Texto COD_ITEM, CST_PIS{u"01"}; V<Valor> QUANT_BC_PIS, ALIQ_PIS_QUANT, VL_PIS;
    Texto CST_COFINS{u"01"}; V<Valor> QUANT_BC_COFINS, ALIQ_COFINS_QUANT, VL_COFINS; Texto COD_CTA;
};
struct TRegistroC830 : Processo<TRegistroC800, "C830"> {};

// Begins with 1 May 2015, written as year, month and day in one number. It identifies the unit and
// a range of document numbers, where C800 holds a single receipt.
struct TRegistroC860 : Reg<TRegistroC010, "C860", desde(20150501)> {  // daily summary of a SAT unit
    Texto COD_MOD{2}; Inteiro NR_SAT{9}; Data DT_DOC; Inteiro DOC_INI{6}, DOC_FIM{6};
};
struct TRegistroC870 : Reg<TRegistroC860, "C870"> {  // its contributions by rate
    Texto COD_ITEM, CFOP{4}; Valor VL_ITEM, VL_DESC; Texto CST_PIS{u"01"}; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS;
    Texto CST_COFINS{u"01"}; Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA;
    // Only the record by rate has a check of its own; C880 declares none.
    void confere(TFiscSPED& a) override;
};
// Splits from C870 by the way the contribution is figured: quantity and per-unit rate here, value
// base and percentage there. It also lacks the VL_DESC that C870 has after VL_ITEM.
struct TRegistroC880 : Reg<TRegistroC860, "C880"> {  // its contributions by quantity
    Texto COD_ITEM, CFOP{4}; Valor VL_ITEM; Texto CST_PIS{u"01"}; ValorDe<0, 3> QUANT_BC_PIS; ValorDe<0, 4> ALIQ_PIS_QUANT;
    Valor VL_PIS; Texto CST_COFINS{u"01"}; ValorDe<0, 3> QUANT_BC_COFINS; ValorDe<0, 4> ALIQ_COFINS_QUANT; Valor VL_COFINS;
    Texto COD_CTA;
};
struct TRegistroC890 : Processo<TRegistroC860, "C890"> {};
// clang-format on

}  // namespace sped::contribuicoes
