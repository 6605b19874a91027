/*
 * Lays out the lines of block D as record types, where the template arguments give each type its
 * parent and its code. D001 opens the block, D010 holds an establishment, and the documents and
 * consolidations D100, D200, D300, D350, D500 and D600 hang from D010. Their own children carry
 * the tax details and the legal processes. The six records with a COD_MOD override confere, which
 * passes that model through confereModelo.
 */
#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block D: documents of transport and communication services.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
inline constexpr QStringView modelosDeTransporte = u"07 08 8B 09 10 11 26 27 57";
// Requires COD_MOD to be one of the codes that modelos lists with blanks between them. The
// registro is passed along only so that the message can name the record.
void confereModelo(TFiscSPED& a, const Registro& registro, const QString& COD_MOD, QStringView modelos);

struct TRegistroD001 : Abertura<"D001"> {};
// The base template supplies the CNPJ and its check, and it keeps the record between passes.
struct TRegistroD010 : Estabelecimento<TRegistroD001, "D010"> {};

struct TRegistroD100 : Reg<TRegistroD010, "D100"> {  // transport document
    // A text in braces is the value a field starts with, so a new D100 has IND_EMIT "0" and the
    // regular situation "00". IND_OPER has no such value here, unlike in D500, and must be given.
    Texto IND_OPER, IND_EMIT{u"0"}, COD_PART, COD_MOD, COD_SIT{sdfRegular}, SER, SUB, NUM_DOC, CHV_CTE; Data DT_DOC, DT_A_P;
    Texto TP_CT_e, CHV_CTE_REF; Valor VL_DOC, VL_DESC; Texto IND_FRT{u"0"}; Valor VL_SERV, VL_BC_ICMS, VL_ICMS, VL_NT; Texto COD_INF;
    Texto COD_CTA;
    // Defined apart from the struct because it does more than check the model: it also empties the
    // values of an annulled document and adapts IND_FRT for old periods.
    void confere(TFiscSPED& a) override;
};
struct TRegistroD101 : Reg<TRegistroD100, "D101"> {  // PIS/Pasep of the D100
    Texto IND_NAT_FRT{u"0"}; Valor VL_ITEM; Texto CST_PIS{u"01"}, NAT_BC_CRED; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS;
    Texto COD_CTA;
};
// A child of D100 and not of D101, so the two taxes are siblings and each repeats the freight
// nature, item value and credit nature for itself.
struct TRegistroD105 : Reg<TRegistroD100, "D105"> {  // COFINS of the D100
    Texto IND_NAT_FRT{u"0"}; Valor VL_ITEM; Texto CST_COFINS{u"01"}, NAT_BC_CRED; Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS;
    Valor VL_COFINS; Texto COD_CTA;
};
// Leaves the size argument of Processo at its default of 0, whereas F509 passes 20. IND_PROC
// starts as "1".
struct TRegistroD111 : Processo<TRegistroD100, "D111"> {};

struct TRegistroD200 : Reg<TRegistroD010, "D200"> {  // consolidation of transport documents
    Texto COD_MOD, COD_SIT{sdfRegular}, SER, SUB; Inteiro NUM_DOC_INI{9}, NUM_DOC_FIN{9}, CFOP{4}; Data DT_REF; Valor VL_DOC;
    Valor VL_DESC;
    // Uses the same list as D100, so a model added to modelosDeTransporte is accepted in both
    // records.
    void confere(TFiscSPED& a) override { confereModelo(a, *this, COD_MOD, modelosDeTransporte); }
};
struct TRegistroD201 : Reg<TRegistroD200, "D201"> {  // PIS/Pasep of the D200
    Texto CST_PIS{u"01"}; Valor VL_ITEM, VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto COD_CTA;
};
struct TRegistroD205 : Reg<TRegistroD200, "D205"> {  // COFINS of the D200
    Texto CST_COFINS{u"01"}; Valor VL_ITEM, VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA;
};
struct TRegistroD209 : Processo<TRegistroD200, "D209"> {};

// Both taxes stand on this one line, so there is no pair of child records like D201 and D205.
struct TRegistroD300 : Reg<TRegistroD010, "D300"> {  // consolidated passenger-transport tickets
    Texto COD_MOD, SER; OuVazio<Inteiro> SUB; Inteiro NUM_DOC_INI{6}, NUM_DOC_FIN{6}, CFOP{4}; Data DT_REF; Valor VL_DOC, VL_DESC;
    Texto CST_PIS{u"01"}; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto CST_COFINS{u"01"}; Valor VL_BC_COFINS;
    Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA;
    void confere(TFiscSPED& a) override { confereModelo(a, *this, COD_MOD, u"13 14 15 16 18"); }
};
struct TRegistroD309 : Processo<TRegistroD300, "D309"> {};

struct TRegistroD350 : Reg<TRegistroD010, "D350"> {  // fiscal-printer passenger tickets summary
    Texto COD_MOD, ECF_MOD, ECF_FAB; Data DT_DOC; Inteiro CRO{3}, CRZ{6}, NUM_COO_FIN{6}; Dec<2> GT_FIN, VL_BRT;
    // The tax can be stated by value, with VL_BC_PIS and ALIQ_PIS, or by quantity, with
    // QUANT_BC_PIS and ALIQ_PIS_QUANT. COFINS repeats the same four fields below.
    Texto CST_PIS{u"01"}; V<Valor> VL_BC_PIS; V<Dec<4>> ALIQ_PIS; V<ValorDe<3, 2>> QUANT_BC_PIS; V<Dec<4>> ALIQ_PIS_QUANT;
    V<Valor> VL_PIS; Texto CST_COFINS{u"01"}; V<Valor> VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS; V<ValorDe<3, 2>> QUANT_BC_COFINS;
    V<Dec<4>> ALIQ_COFINS_QUANT; V<Valor> VL_COFINS; Texto COD_CTA;
    // Differs from the list of D300: "2E" is accepted only here and "18" only there.
    void confere(TFiscSPED& a) override { confereModelo(a, *this, COD_MOD, u"2E 13 14 15 16"); }
};
struct TRegistroD359 : Processo<TRegistroD350, "D359"> {};

struct TRegistroD500 : Reg<TRegistroD010, "D500"> {  // communication or telecommunication service document
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD, COD_SIT{sdfRegular}, SER; Inteiro SUB{3}, NUM_DOC{9}; Data DT_DOC;
    Data DT_A_P; Valor VL_DOC, VL_DESC, VL_SERV, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS; Texto COD_INF; Valor VL_PIS;
    Valor VL_COFINS;
    // A Se puts a condition on the fields declared after it, so CHV_DOC_E belongs to the line only
    // from 1 April 2025. A field meant for all periods must stand before it, or after a further Se
    // with sempre, as M210 does.
    Se de2025{desde(20250401)}; Texto CHV_DOC_E;
    void confere(TFiscSPED& a) override { confereModelo(a, *this, COD_MOD, u"21 22"); }
};
struct TRegistroD501 : Reg<TRegistroD500, "D501"> {  // PIS/Pasep of the D500
    Texto CST_PIS{u"01"}; Valor VL_ITEM; Texto NAT_BC_CRED; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto COD_CTA;
};
struct TRegistroD505 : Reg<TRegistroD500, "D505"> {  // COFINS of the D500
    Texto CST_COFINS{u"01"}; Valor VL_ITEM; Texto NAT_BC_CRED; Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS;
    Texto COD_CTA;
};
struct TRegistroD509 : Processo<TRegistroD500, "D509"> {};

struct TRegistroD600 : Reg<TRegistroD010, "D600"> {  // consolidation of communication services
    Texto COD_MOD; Inteiro COD_MUN{7}; Texto SER; OuVazio<Inteiro> SUB; Texto IND_REC{u"0"}; Inteiro QTD_CONS{10}; Data DT_DOC_INI;
    Data DT_DOC_FIN; Valor VL_DOC, VL_DESC, VL_SERV, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS, VL_PIS, VL_COFINS;
    // The list is written out here and in D500, so a change of models for communication services
    // has to be made in both.
    void confere(TFiscSPED& a) override { confereModelo(a, *this, COD_MOD, u"21 22"); }
};
struct TRegistroD601 : Reg<TRegistroD600, "D601"> {  // PIS/Pasep of the D600 by service class
    Inteiro COD_CLASS{4}; V<Valor> VL_ITEM, VL_DESC; Texto CST_PIS{u"01"}; V<Valor> VL_BC_PIS; V<Dec<4>> ALIQ_PIS; V<Valor> VL_PIS;
    Texto COD_CTA;
};
// Hangs from D600 beside D601 and carries its own COD_CLASS, VL_ITEM and VL_DESC, so the service
// class is stated once for each tax.
struct TRegistroD605 : Reg<TRegistroD600, "D605"> {  // COFINS of the D600
    Inteiro COD_CLASS{4}; V<Valor> VL_ITEM, VL_DESC; Texto CST_COFINS{u"01"}; V<Valor> VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS;
    V<Valor> VL_COFINS; Texto COD_CTA;
};
struct TRegistroD609 : Processo<TRegistroD600, "D609"> {};
// clang-format on

}  // namespace sped::contribuicoes
