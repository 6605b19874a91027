/*
 * Lays out the Block C lines as C++ types, one struct per record. Each record except C001 names
 * the record above it as a template argument, which builds a tree rooted at C001, and acima() goes
 * one step back up that tree. Some layouts serve a second parent through Como instead of being
 * written again. Two hooks receive the TFiscSPED: confere may change the record's own fields, as
 * C111 does, while the lista bodies written here only pass the record, as a const reference, to
 * the warning functions declared after C100.
 */
#pragma once

#include "efd_bloco_0.h"

// Block C: documents of goods.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroC001 : Abertura<"C001"> {};

// The lista hooks of C120, C130, C160 and C165 pass this record on through one acima(), and those
// of C180 and C181 through two. Moving one of them to another parent changes the type that acima()
// yields, and the call no longer compiles. COD_SIT starts as sdRegular, so a document whose status
// is never set counts as regular.
struct TRegistroC100 : Reg<TRegistroC001, "C100"> {  // document
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD, COD_SIT{sdRegular}, SER, NUM_DOC, CHV_NFE; Data DT_DOC, DT_E_S;
    Valor VL_DOC; Texto IND_PGTO{u"0"}; Valor VL_DESC, VL_ABAT_NT, VL_MERC; Texto IND_FRT{u"0"}; Valor VL_FRT, VL_SEG, VL_OUT_DA;
    Valor VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST, VL_IPI; OuVazio<Valor> VL_PIS, VL_COFINS, VL_PIS_ST, VL_COFINS_ST;
    void confere(TFiscSPED& a) override;
};

// Warnings about records that a profile or an operation should not have.
void semSaidasNoPerfil(TFiscSPED& a, const Registro& registro, Codigo perfil);
// The helpers stand between C100 and its children for a reason: two of the signatures name
// TRegistroC100, and the inline lista bodies further down can only call functions already
// declared.
void foraDoPerfil(TFiscSPED& a, const Registro& registro, Codigo perfil);
// The last argument is the operation that the record does not fit, not the one it needs. C120, an
// import, passes tpSaidaPrestacao, while C130, C160 and C165 pass tpEntradaAquisicao. Swapping
// them would put the warning on the wrong documents.
void naoCabeNaOperacao(TFiscSPED& a, const Registro& registro, const TRegistroC100& documento, Codigo operacao);
// Takes no operation argument, because the rule is fixed to entries. The document comes separately
// from the record since the callers, C180 and C181, sit below an item and not directly below the
// document.
void soEmEntradas(TFiscSPED& a, const Registro& registro, const TRegistroC100& documento);

struct TRegistroC101 : Reg<TRegistroC100, "C101"> {  // interstate sale to a final consumer
    Valor VL_FCP_UF_DEST, VL_ICMS_UF_DEST, VL_ICMS_UF_REM;
};
struct TRegistroC105 : Reg<TRegistroC100, "C105"> {  // operation with tax substitution destined to another state
    Texto OPER{u"0"}, UF;
    void confere(TFiscSPED& a) override;
};
struct TRegistroC110 : Reg<TRegistroC100, "C110"> {  // complementary information of the document
    Texto COD_INF, TXT_COMPL;
};
struct TRegistroC111 : Reg<TRegistroC110, "C111"> {  // referenced process
    Texto NUM_PROC, IND_PROC{u"0"};
    // Rewrites the indicator in place: an empty value or opSecexRFB becomes opOutros, and other
    // values stay as they were set. A caller that stored opSecexRFB therefore finds opOutros
    // afterwards. The parameter has no name because the rule depends on this record alone.
    void confere(TFiscSPED&) override { if (IND_PROC.isEmpty() || IND_PROC == opSecexRFB) IND_PROC = opOutros; }
};
struct TRegistroC112 : Reg<TRegistroC110, "C112"> {  // collection document referenced
    Texto COD_DA{u"0"}, UF, NUM_DA, COD_AUT; Valor VL_DA; Data DT_VCTO, DT_PGTO;
};
// The field names shared with C100 describe the referenced document here, not the C100 two levels
// up. They start from their own defaults, so they have to be filled in separately.
struct TRegistroC113 : Reg<TRegistroC110, "C113"> {  // fiscal document referenced
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD, SER, SUB, NUM_DOC; Data DT_DOC;
    // The condition v110 has to stay between DT_DOC and CHV_DOCe. Fields declared above it belong
    // to older layouts too, while the key only exists from vlVersao110 on.
    Se v110{desde(vlVersao110)}; Texto CHV_DOCe;
};
struct TRegistroC114 : Reg<TRegistroC110, "C114"> {  // fiscal-printer coupon referenced
    Texto COD_MOD, ECF_FAB, ECF_CX, NUM_DOC; Data DT_DOC;
};
struct TRegistroC115 : Reg<TRegistroC110, "C115"> {  // place of collection or delivery
    Texto IND_CARGA{u"0"}, CNPJ_COL, IE_COL, CPF_COL, COD_MUN_COL, CNPJ_ENTG, IE_ENTG, CPF_ENTG, COD_MUN_ENTG;
};
struct TRegistroC116 : Reg<TRegistroC110, "C116"> {  // CF-e SAT referenced
    Texto COD_MOD, NR_SAT, CHV_CFE, NUM_CFE; Data DT_DOC;
};
struct TRegistroC120 : Reg<TRegistroC100, "C120"> {  // import operation
    Texto COD_DOC_IMP{u"0"}, NUM_DOC__IMP; OuVazio<Valor> PIS_IMP, COFINS_IMP; Texto NUM_ACDRAW;
    void lista(TFiscSPED& a) override { naoCabeNaOperacao(a, *this, acima(), tpSaidaPrestacao); }
};
struct TRegistroC130 : Reg<TRegistroC100, "C130"> {  // ISSQN, IRRF and social-security withholdings
    Valor VL_SERV_NT, VL_BC_ISSQN, VL_ISSQN, VL_BC_IRRF, VL_IRRF, VL_BC_PREV, VL_PREV;
    void lista(TFiscSPED& a) override { naoCabeNaOperacao(a, *this, acima(), tpEntradaAquisicao); }
};
struct TRegistroC140 : Reg<TRegistroC100, "C140"> {  // invoice
    // IND_TIT starts with the two-character code "00", unlike the single "0" of the other
    // indicators. IND_EMIT belongs to the invoice and is not taken from the C100 above.
    Texto IND_EMIT{u"0"}, IND_TIT{u"00"}, DESC_TIT, NUM_TIT; Inteiro QTD_PARC{2}; Valor VL_TIT;
};
struct TRegistroC141 : Reg<TRegistroC140, "C141"> {  // instalment
    Texto NUM_PARC; Data DT_VCTO; Valor VL_PARC;
};
struct TRegistroC160 : Reg<TRegistroC100, "C160"> {  // volumes transported
    Texto COD_PART, VEIC_ID; Inteiro QTD_VOL; Valor PESO_BRT, PESO_LIQ; Texto UF_ID;
    void lista(TFiscSPED& a) override { naoCabeNaOperacao(a, *this, acima(), tpEntradaAquisicao); }
};
struct TRegistroC165 : Reg<TRegistroC100, "C165"> {  // fuel transport
    Texto COD_PART, VEIC_ID, COD_AUT, NR_PASSE, HORA, TEMPER; Inteiro QTD_VOL; Valor PESO_BRT, PESO_LIQ; Texto NOM_MOT, CPF, UF_ID;
    void lista(TFiscSPED& a) override { naoCabeNaOperacao(a, *this, acima(), tpEntradaAquisicao); }
};
struct TRegistroC170 : Reg<TRegistroC100, "C170"> {  // item of the document
    Texto NUM_ITEM, COD_ITEM, DESCR_COMPL; Masc<5> QTD; Texto UNID; Valor VL_ITEM, VL_DESC; Texto IND_MOV{u"0"}, CST_ICMS{3};
    Texto CFOP{4}, COD_NAT; Valor VL_BC_ICMS, ALIQ_ICMS, VL_ICMS, VL_BC_ICMS_ST, ALIQ_ST, VL_ICMS_ST; Texto IND_APUR{u"0"};
    OuVazio<Texto> CST_IPI{2}; Texto COD_ENQ; Valor VL_BC_IPI, ALIQ_IPI, VL_IPI; OuVazio<Texto> CST_PIS{2}; OuVazio<Valor> VL_BC_PIS;
    // ALIQ_COFINS_PERC below has the same Antes condition with the same date limit. Change both
    // together, or the PIS and COFINS rates of one item will follow different rules. The rates
    // ALIQ_PIS_R and ALIQ_COFINS_R have no such limit.
    OuVazio<Antes<Masc<4>, ate(20111231), 2>> ALIQ_PIS_PERC; OuVazio<Masc<3>> QUANT_BC_PIS; OuVazio<Masc<4>> ALIQ_PIS_R;
    OuVazio<Valor> VL_PIS; OuVazio<Texto> CST_COFINS{2}; OuVazio<Valor> VL_BC_COFINS;
    OuVazio<Antes<Masc<4>, ate(20111231), 2>> ALIQ_COFINS_PERC; OuVazio<Masc<3>> QUANT_BC_COFINS; OuVazio<Masc<4>> ALIQ_COFINS_R;
    OuVazio<Valor> VL_COFINS; Texto COD_CTA;
    // VL_ABAT_NT closes the line, although C100 has a field of that name in the middle of its own.
    // It came with vlVersao112, and placing it higher would shift the position of the fields after
    // it.
    Se v112{desde(vlVersao112)}; OuVazio<Valor> VL_ABAT_NT;
};
struct TRegistroC171 : Reg<TRegistroC170, "C171"> {  // fuel tank
    Texto NUM_TANQUE{3}; Dec<3> QTDE;
};
struct TRegistroC172 : Reg<TRegistroC170, "C172"> {  // ISSQN of the item
    Valor VL_BC_ISSQN, ALIQ_ISSQN, VL_ISSQN;
};
struct TRegistroC173 : Reg<TRegistroC170, "C173"> {  // medicine
    Texto LOTE_MED; Dec<3> QTD_ITEM; Data DT_FAB, DT_VAL; Texto IND_MED{u"0"}, TP_PROD{u"0"}; Valor VL_TAB_MAX;
};
struct TRegistroC174 : Reg<TRegistroC170, "C174"> {  // firearm
    Texto IND_ARM{u"0"}, NUM_ARM, DESCR_COMPL;
};
struct TRegistroC175 : Reg<TRegistroC170, "C175"> {  // new vehicle
    Texto IND_VEIC_OPER{u"0"}, CNPJ, UF, CHASSI_VEIC;
};
struct TRegistroC176 : Reg<TRegistroC170, "C176"> {  // tax-substitution restitution or complement
    Texto COD_MOD_ULT_E, NUM_DOC_ULT_E, SER_ULT_E; Data DT_ULT_E; Texto COD_PART_ULT_E; Dec<3> QUANT_ULT_E, VL_UNIT_ULT_E;
    Dec<3> VL_UNIT_BC_ST;
    // From CHAVE_NFE_ULT_E to NUM_DA the fields depend on a start date and not on a layout
    // version, unlike the conditions in C113 and C170.
    Se de2017{desde(20170101)}; Texto CHAVE_NFE_ULT_E, NUM_ITEM_ULT_E; OuVazio<Dec<2>> VL_UNIT_BC_ICMS_ULT_E, ALIQ_ICMS_ULT_E;
    OuVazio<Dec<2>> VL_UNIT_LIMITE_BC_ICMS_ULT_E; OuVazio<Dec<3>> VL_UNIT_ICMS_ULT_E; OuVazio<Dec<2>> ALIQ_ST_ULT_E;
    OuVazio<Dec<3>> VL_UNIT_RES; Texto COD_RESP_RET, COD_MOT_RES, CHAVE_NFE_RET, COD_PART_NFE_RET, SER_NFE_RET, NUM_NFE_RET;
    Texto ITEM_NFE_RET, COD_DA, NUM_DA;
    // v112 repeats the date of de2017 and adds the layout version, so both must hold. With the
    // date reached but the layout still at version 111, the line goes up to NUM_DA and leaves out
    // VL_UNIT_RES_FCP_ST.
    Se v112{desde(20170101) & desde(vlVersao112)}; ValorDe<0, 3> VL_UNIT_RES_FCP_ST;
};
// naUF("PE") limits the whole record to one state. The version conditions inside then choose which
// fields the line has.
struct TRegistroC177 : Reg<TRegistroC170, "C177", naUF("PE")> {  // item complement
    // ate111 and v112 meet without overlapping. A version 111 line carries COD_SELO_IPI and
    // QT_SELO_IPI, and a version 112 line carries COD_INF_ITEM in their place, so the first field
    // after the record code depends on the version.
    Se ate111{ate(vlVersao111)}; Texto COD_SELO_IPI; ValorDe<0, 0> QT_SELO_IPI;
    Se v112{desde(vlVersao112)}; Texto COD_INF_ITEM;
};
struct TRegistroC178 : Reg<TRegistroC170, "C178"> {  // IPI by unit of measure
    Texto CL_ENQ; Valor VL_UNID; Dec<3> QUANT_PAD;
};
struct TRegistroC179 : Reg<TRegistroC170, "C179"> {  // interstate tax substitution
    Valor BC_ST_ORIG_DEST, ICMS_ST_REP, ICMS_ST_COMPL, BC_RET, ICMS_RET;
};
struct TRegistroC180 : Reg<TRegistroC170, "C180"> {  // tax-substitution information of an entry, converted
    Texto COD_RESP_RET; Dec<6> QUANT_CONV; Texto UNID; Dec<6> VL_UNIT_CONV, VL_UNIT_ICMS_OP_CONV, VL_UNIT_BC_ICMS_ST_CONV;
    Dec<6> VL_UNIT_ICMS_ST_CONV, VL_UNIT_FCP_ST_CONV; Texto COD_DA, NUM_DA;
    // The first acima() yields the C170 item and the second the C100 document, which is the type
    // soEmEntradas asks for.
    void lista(TFiscSPED& a) override { soEmEntradas(a, *this, acima().acima()); }
};
// The fields ending in SAIDA identify the original exit, while the C100 two levels up is the entry
// that brings the goods back. That is why a record full of exit data is checked with soEmEntradas.
struct TRegistroC181 : Reg<TRegistroC170, "C181"> {  // returned exit with tax substitution, converted
    Texto COD_MOT_REST_COMPL; ValorDe<0, 6> QUANT_CONV; Texto UNID, COD_MOD_SAIDA, SERIE_SAIDA, ECF_FAB_SAIDA, NUM_DOC_SAIDA;
    Texto CHV_DFE_SAIDA; Data DT_DOC_SAIDA; Texto NUM_ITEM_SAIDA; OuVazio<Dec<6>> VL_UNIT_CONV_SAIDA;
    V<Dec<6>> VL_UNIT_ICMS_OP_ESTOQUE_CONV_SAIDA, VL_UNIT_ICMS_ST_ESTOQUE_CONV_SAIDA, VL_UNIT_FCP_ICMS_ST_ESTOQUE_CONV_SAIDA;
    V<Dec<6>> VL_UNIT_ICMS_NA_OPERACAO_CONV_SAIDA, VL_UNIT_ICMS_OP_CONV_SAIDA, VL_UNIT_ICMS_ST_CONV_REST, VL_UNIT_FCP_ST_CONV_REST;
    V<Dec<6>> VL_UNIT_ICMS_ST_CONV_COMPL, VL_UNIT_FCP_ST_CONV_COMPL;
    void lista(TFiscSPED& a) override { soEmEntradas(a, *this, acima().acima()); }
};
// Hangs directly from C100 and not from C170, so it has to carry NUM_ITEM, COD_ITEM, CST_ICMS and
// CFOP itself. C180 and C181 leave them out because the C170 above them already holds them.
struct TRegistroC185 : Reg<TRegistroC100, "C185"> {  // exit with tax substitution, converted
    Texto NUM_ITEM, COD_ITEM, CST_ICMS, CFOP, COD_MOT_REST_COMPL; Dec<6> QUANT_CONV; Texto UNID; Dec<6> VL_UNIT_CONV;
    V<Dec<6>> VL_UNIT_ICMS_NA_OPERACAO_CONV, VL_UNIT_ICMS_OP_CONV, VL_UNIT_ICMS_OP_ESTOQUE_CONV, VL_UNIT_ICMS_ST_ESTOQUE_CONV;
    V<Dec<6>> VL_UNIT_FCP_ICMS_ST_ESTOQUE_CONV, VL_UNIT_ICMS_ST_CONV_REST, VL_UNIT_FCP_ST_CONV_REST, VL_UNIT_ICMS_ST_CONV_COMPL;
    V<Dec<6>> VL_UNIT_FCP_ST_CONV_COMPL;
};
// The counterpart of C181: the fields ending in ENTRADA point to the original entry. The line
// matches C185 up to UNID and then departs from it, so the two cannot share one layout.
struct TRegistroC186 : Reg<TRegistroC100, "C186"> {  // returned entry with tax substitution, converted
    Texto NUM_ITEM, COD_ITEM, CST_ICMS, CFOP, COD_MOT_REST_COMPL; Dec<6> QUANT_CONV; Texto UNID, COD_MOD_ENTRADA, SERIE_ENTRADA;
    Texto NUM_DOC_ENTRADA, CHV_DFE_ENTRADA; Data DT_DOC_ENTRADA; Texto NUM_ITEM_ENTRADA; Dec<6> VL_UNIT_CONV_ENTRADA;
    Dec<6> VL_UNIT_ICMS_OP_CONV_ENTRADA, VL_UNIT_BC_ICMS_ST_CONV_ENTRADA, VL_UNIT_ICMS_ST_CONV_ENTRADA, VL_UNIT_FCP_ST_CONV_ENTRADA;
};
// The analytic lines of this block look alike but are not interchangeable. This one adds VL_IPI,
// C320 has no tax-substitution pair, C490 also lacks VL_RED_BC, and C690 puts VL_RED_BC before the
// tax-substitution pair instead of after it. Compare field by field before reusing one for
// another.
struct TRegistroC190 : Reg<TRegistroC100, "C190"> {  // analytic line of the document
    Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS; Valor VL_OPR, VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST, VL_RED_BC;
    Valor VL_IPI; Texto COD_OBS;
};
// The third template argument makes the whole record depend on the version, so its fields need no
// condition of their own.
struct TRegistroC191 : Reg<TRegistroC190, "C191", desde(vlVersao112)> {  // poverty-fund amounts of the analytic line
    Valor VL_FCP_OP, VL_FCP_ST, VL_FCP_RET;
};
struct TRegistroC195 : Reg<TRegistroC100, "C195"> {  // observation of the document
    Texto COD_OBS, TXT_COMPL;
};
// C597, C857 and C897 take this layout through Como. A field added, moved or retyped here changes
// all four lines at once.
struct TRegistroC197 : Reg<TRegistroC195, "C197"> {  // tax adjustment tied to the observation
    Texto COD_AJ, DESCR_COMPL_AJ, COD_ITEM; Valor VL_BC_ICMS; ValorDe<6, 2> ALIQ_ICMS; Valor VL_ICMS, VL_OUTROS;
};

// C300, C310, C320 and C321 each declare their own lista with pfPerfilA, and the C350 group does
// the same with pfPerfilB. The check is written record by record, so a new record in either group
// needs its own override to be covered.
struct TRegistroC300 : Reg<TRegistroC001, "C300"> {  // daily summary of consumer sales notes
    Texto COD_MOD{2}, SER, SUB, NUM_DOC_INI, NUM_DOC_FIN; Data DT_DOC; Valor VL_DOC, VL_PIS, VL_COFINS; Texto COD_CTA;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilA); }
};
struct TRegistroC310 : Reg<TRegistroC300, "C310"> {  // cancelled document of the summary
    Texto NUM_DOC_CANC;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilA); }
};
struct TRegistroC320 : Reg<TRegistroC300, "C320"> {  // analytic line of the summary
    Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS; Valor VL_OPR, VL_BC_ICMS, VL_ICMS, VL_RED_BC; Texto COD_OBS;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilA); }
};
struct TRegistroC321 : Reg<TRegistroC320, "C321"> {  // item of the summary
    Texto COD_ITEM; Dec<3> QTD; Texto UNID; Valor VL_ITEM, VL_DESC, VL_BC_ICMS, VL_ICMS, VL_PIS, VL_COFINS;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilA); }
};
// Has no CST_ICMS or CFOP, unlike C380, because the C320 two levels up already gives them. This
// difference keeps the two complements from sharing a layout.
struct TRegistroC330 : Reg<TRegistroC321, "C330"> {  // tax-substitution complement of the item
    Texto COD_MOT_REST_COMPL; ValorDe<0, 6> QUANT_CONV; Texto UNID; ValorDe<0, 6> VL_UNIT_CONV, VL_UNIT_ICMS_NA_OPERACAO_CONV;
    ValorDe<0, 6> VL_UNIT_ICMS_OP_CONV, VL_UNIT_ICMS_OP_ESTOQUE_CONV, VL_UNIT_ICMS_ST_ESTOQUE_CONV, VL_UNIT_FCP_ICMS_ST_ESTOQUE_CONV;
    V<Dec<6>> VL_UNIT_ICMS_ST_CONV_REST, VL_UNIT_FCP_ST_CONV_REST, VL_UNIT_ICMS_ST_CONV_COMPL, VL_UNIT_FCP_ST_CONV_COMPL;
};

struct TRegistroC350 : Reg<TRegistroC001, "C350"> {  // consumer sales note
    Texto SER, SUB_SER, NUM_DOC; Data DT_DOC; Texto CNPJ_CPF; Valor VL_MERC, VL_DOC, VL_DESC, VL_PIS, VL_COFINS; Texto COD_CTA;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilB); }
};
struct TRegistroC370 : Reg<TRegistroC350, "C370"> {  // item of the note
    Texto NUM_ITEM{3}, COD_ITEM; Dec<3> QTD; Texto UNID; ValorDe<0, 3> VL_ITEM, VL_DESC;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilB); }
};
struct TRegistroC380 : Reg<TRegistroC370, "C380"> {  // tax-substitution complement of the item
    Texto COD_MOT_REST_COMPL; ValorDe<0, 6> QUANT_CONV; Texto UNID; ValorDe<0, 6> VL_UNIT_CONV, VL_UNIT_ICMS_NA_OPERACAO_CONV;
    ValorDe<0, 6> VL_UNIT_ICMS_OP_CONV, VL_UNIT_ICMS_OP_ESTOQUE_CONV, VL_UNIT_ICMS_ST_ESTOQUE_CONV, VL_UNIT_FCP_ICMS_ST_ESTOQUE_CONV;
    V<Dec<6>> VL_UNIT_ICMS_ST_CONV_REST, VL_UNIT_FCP_ST_CONV_REST, VL_UNIT_ICMS_ST_CONV_COMPL, VL_UNIT_FCP_ST_CONV_COMPL;
    // C370 has neither field, so the complement carries them. C430 and C480 reuse the whole layout
    // and get the pair as well, even though the C470 above C480 has its own.
    Texto CST_ICMS, CFOP;
};
struct TRegistroC390 : Reg<TRegistroC350, "C390"> {  // analytic line of the note
    Texto CST_ICMS{3}, CFOP{4}; Valor ALIQ_ICMS, VL_OPR, VL_BC_ICMS, VL_ICMS, VL_RED_BC; Texto COD_OBS;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilB); }
};

// The printer line only identifies the equipment; the daily data start at C405. From there one
// branch goes through totalisers (C420, C425, C430), another through issued documents (C460, C470,
// C480), and C490 sums up the same reduction.
struct TRegistroC400 : Reg<TRegistroC001, "C400"> {  // fiscal printer
    Texto COD_MOD, ECF_MOD, ECF_FAB, ECF_CX;
};
struct TRegistroC405 : Reg<TRegistroC400, "C405"> {  // Z reduction
    // NUM_COO_FIN changes at the same date limit as NUM_DOC in C460, with the same last argument.
    // Keep the two in step.
    Data DT_DOC; Inteiro CRO{3}, CRZ{6}; Antes<Inteiro, ate(20130930), 6> NUM_COO_FIN{9}; Valor GT_FIN, VL_BRT;
};
struct TRegistroC410 : Reg<TRegistroC405, "C410"> {  // PIS/COFINS of the reduction
    Valor VL_PIS, VL_COFINS;
};
struct TRegistroC420 : Reg<TRegistroC405, "C420"> {  // partial totaliser
    Texto COD_TOT_PAR; Valor VLR_ACUM_TOT; OuVazio<Inteiro> NR_TOT{2}; Texto DESCR_NR_TOT;
};
// The one record of this block that declares both hooks. Its bodies are out of line, so the
// profile check is not visible here as it is in C460 and C470.
struct TRegistroC425 : Reg<TRegistroC420, "C425"> {  // item of a totaliser
    Texto COD_ITEM; Dec<3> QTD; Texto UNID; Valor VL_ITEM, VL_PIS, VL_COFINS;
    void confere(TFiscSPED& a) override;
    void lista(TFiscSPED& a) override;
};
// The first argument of Como gives the layout and the second the parent. C430 has the fields of
// C380, but its acima() leads to a C425. A change in C380 reaches this record without any edit
// here.
struct TRegistroC430 : Como<TRegistroC380, TRegistroC425, "C430"> {};  // tax-substitution complement of the item
struct TRegistroC460 : Reg<TRegistroC405, "C460"> {  // document issued by the printer
    Texto COD_MOD, COD_SIT{sdRegular}; Antes<Texto, ate(20130930), 6> NUM_DOC{9}; Data DT_DOC; OuVazio<Valor> VL_DOC, VL_PIS;
    OuVazio<Valor> VL_COFINS; Texto CPF_CNPJ, NOM_ADQ;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilB); }
};
struct TRegistroC470 : Reg<TRegistroC460, "C470"> {  // item of the document
    Texto COD_ITEM; Dec<3> QTD, QTD_CANC; Texto UNID; Valor VL_ITEM; Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS;
    Valor VL_PIS, VL_COFINS;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilB); }
};
struct TRegistroC480 : Como<TRegistroC380, TRegistroC470, "C480"> {};  // tax-substitution complement of the item
struct TRegistroC465 : Reg<TRegistroC460, "C465"> {  // CF-e complement of the document
    Texto CHV_CFE, NUM_CCF;
    void lista(TFiscSPED& a) override { semSaidasNoPerfil(a, *this, pfPerfilB); }
    // By its own code C465 would sort before C470. The key "C475" falls between C470 and C480,
    // which puts this complement behind the items. Only the key differs; the record code remains
    // "C465".
    static constexpr Sigla ordem = "C475";  // after the items
};
// C850 and C890 reuse this layout for receipts and their daily summary, so an edit made for the
// printer alone also alters those two lines.
struct TRegistroC490 : Reg<TRegistroC405, "C490"> {  // analytic line of the reduction
    Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS; Valor VL_OPR, VL_BC_ICMS, VL_ICMS; Texto COD_OBS;
};

// A child of C001, not of the printer branch, because it sums an item over the whole period and
// belongs to no single reduction.
struct TRegistroC495 : Reg<TRegistroC001, "C495"> {  // summary per item of the period
    ValorDe<6, 2> ALIQ_ICMS; Texto COD_ITEM; Dec<3> QTD, QTD_CANC; Texto UNID; Valor VL_ITEM, VL_DESC, VL_CANC, VL_ACMO, VL_BC_ICMS;
    Valor VL_ICMS, VL_ISEN, VL_NT, VL_ICMS_ST;
    void lista(TFiscSPED& a) override;
};

struct TRegistroC500 : Reg<TRegistroC001, "C500"> {  // bill of electricity, gas or water
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD{2}, COD_SIT{sdRegular}, SER, SUB, COD_CONS, NUM_DOC{9}; Data DT_DOC;
    Data DT_E_S; Valor VL_DOC, VL_DESC, VL_FORN, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST;
    Texto COD_INF; OuVazio<Valor> VL_PIS, VL_COFINS; Texto TP_LIGACAO, COD_GRUPO_TENSAO;
    // IND_DEST starts as "1", while the other indicators of this record start as "0".
    Se v113{desde(vlVersao113)}; Texto CHV_DOCe, FIN_DOCe, CHV_DOCe_REF, IND_DEST{u"1"}, COD_MUN_DEST, COD_CTA;
    // The conditions build on each other: a version 113 line ends at COD_CTA, and a version 115
    // line goes on to OUTRAS_DED. Fields of a later layout belong after these.
    Se v115{desde(vlVersao115)}; Texto COD_MOD_DOC_REF, HASH_DOC_REF, SER_DOC_REF, NUM_DOC_REF, MES_DOC_REF; V<Valor> ENER_INJET;
    V<Valor> OUTRAS_DED;
    void confere(TFiscSPED& a) override;
};
struct TRegistroC510 : Reg<TRegistroC500, "C510"> {  // item of the bill
    Texto NUM_ITEM{3}, COD_ITEM, COD_CLASS{4}; Dec<3> QTD; Texto UNID; Valor VL_ITEM, VL_DESC; Texto CST_ICMS{3}, CFOP{4};
    Valor VL_BC_ICMS, ALIQ_ICMS, VL_ICMS, VL_BC_ICMS_ST, ALIQ_ST, VL_ICMS_ST; Texto IND_REC{u"0"}, COD_PART; Valor VL_PIS, VL_COFINS;
    Texto COD_CTA;
    // Passes pfPerfilB, whereas C600, C601, C610 and C690 pass pfPerfilA. Itemised bills and
    // consolidated ones are thus checked against opposite profiles.
    void lista(TFiscSPED& a) override { foraDoPerfil(a, *this, pfPerfilB); }
};
struct TRegistroC590 : Reg<TRegistroC500, "C590"> {  // analytic line of the bill
    Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS; Valor VL_OPR, VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST, VL_RED_BC;
    Texto COD_OBS;
};
struct TRegistroC591 : Reg<TRegistroC590, "C591"> {  // poverty-fund amounts of an analytic line
    Valor VL_FCP_OP, VL_FCP_ST;
};
struct TRegistroC595 : Reg<TRegistroC500, "C595"> {  // observation of the bill
    Texto COD_OBS, TXT_COMPL;
};
struct TRegistroC597 : Como<TRegistroC197, TRegistroC595, "C597"> {};  // adjustment tied to the observation

struct TRegistroC600 : Reg<TRegistroC001, "C600"> {  // daily consolidation of bills
    Texto COD_MOD{2}, COD_MUN{7}, SER{4}, SUB{3}, COD_CONS{2}; Inteiro QTD_CONS, QTD_CANC; Data DT_DOC; Valor VL_DOC, VL_DESC;
    Inteiro CONS; Valor VL_FORN, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST, VL_PIS, VL_COFINS;
    void lista(TFiscSPED& a) override { foraDoPerfil(a, *this, pfPerfilA); }
};
struct TRegistroC601 : Reg<TRegistroC600, "C601"> {  // cancelled bill of the consolidation
    Texto NUM_DOC_CANC;
    void lista(TFiscSPED& a) override { foraDoPerfil(a, *this, pfPerfilA); }
};
struct TRegistroC610 : Reg<TRegistroC600, "C610"> {  // consolidated item
    Texto COD_CLASS{4}, COD_ITEM; ValorDe<3, 2> QTD; Texto UNID; Valor VL_ITEM, VL_DESC; Texto CST_ICMS{3}, CFOP{4};
    ValorDe<0, 3> ALIQ_ICMS; Valor VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST, VL_PIS, VL_COFINS; Texto COD_CTA;
    void lista(TFiscSPED& a) override { foraDoPerfil(a, *this, pfPerfilA); }
};
struct TRegistroC690 : Reg<TRegistroC600, "C690"> {  // analytic line of the consolidation
    Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS; Valor VL_OPR, VL_BC_ICMS, VL_ICMS, VL_RED_BC, VL_BC_ICMS_ST, VL_ICMS_ST;
    Texto COD_OBS;
    void lista(TFiscSPED& a) override { foraDoPerfil(a, *this, pfPerfilA); }
};

struct TRegistroC700 : Reg<TRegistroC001, "C700"> {  // master file of single-copy bills
    Texto COD_MOD{2}, SER{4}; Inteiro NRO_ORD_INI{9}, NRO_ORD_FIN{9}; Data DT_DOC_INI, DT_DOC_FIN; Texto NOM_MEST, CHV_COD_DIG;
};
// Only the layout of C590 is taken over, not its child: C591 names C590 as its parent, so the
// breakdown below this record is C791.
struct TRegistroC790 : Como<TRegistroC590, TRegistroC700, "C790"> {};  // analytic line of the master file
struct TRegistroC791 : Reg<TRegistroC790, "C791"> {  // tax substitution per state
    Texto UF; Valor VL_BC_ICMS_ST, VL_ICMS_ST;
};

struct TRegistroC800 : Reg<TRegistroC001, "C800"> {  // CF-e receipt
    Texto COD_MOD{2}, COD_SIT{sdRegular}, NUM_CFE{6}; Data DT_DOC; Valor VL_CFE; V<Valor> VL_PIS, VL_COFINS; Texto CNPJ_CPF;
    Texto NR_SAT{9}, CHV_CFE; Valor VL_DESC, VL_MERC, VL_OUT_DA, VL_ICMS; V<Valor> VL_PIS_ST, VL_COFINS_ST;
    void confere(TFiscSPED& a) override;
};
// Breaks a circle: C810 names C815 in Nasce, while C815 needs C810 as its parent. The incomplete
// type is enough for the alias, so this line must stay above C810.
struct TRegistroC815;
struct TRegistroC810 : Reg<TRegistroC800, "C810"> {  // item of the receipt
    using Nasce = Com<TRegistroC815>;
    Texto NUM_ITEM, COD_ITEM; ValorDe<0, 5> QTD; Texto UNID; Valor VL_ITEM; Texto CST_ICMS, CFOP;
};
// Also supplies the layout of C880. It has no CST_ICMS or CFOP because both possible parents, C810
// and C870, already carry them.
struct TRegistroC815 : Unico<TRegistroC810, "C815"> {  // tax-substitution complement of the item
    Texto COD_MOT_REST_COMPL; ValorDe<0, 6> QUANT_CONV; Texto UNID; ValorDe<0, 6> VL_UNIT_CONV;
    V<ValorDe<6, 2>> VL_UNIT_ICMS_NA_OPERACAO_CONV, VL_UNIT_ICMS_OP_CONV, VL_UNIT_ICMS_OP_ESTOQUE_CONV, VL_UNIT_ICMS_ST_ESTOQUE_CONV;
    V<ValorDe<6, 2>> VL_UNIT_FCP_ICMS_ST_ESTOQUE_CONV; V<Dec<6>> VL_UNIT_ICMS_ST_CONV_REST, VL_UNIT_FCP_ST_CONV_REST;
    V<Dec<6>> VL_UNIT_ICMS_ST_CONV_COMPL, VL_UNIT_FCP_ST_CONV_COMPL;
};
struct TRegistroC850 : Como<TRegistroC490, TRegistroC800, "C850"> {};  // analytic line of the receipt
// The version condition stands on this record, and C857 below it declares none of its own. The
// C895 and C897 pair is built the same way.
struct TRegistroC855 : Reg<TRegistroC800, "C855", desde(vlVersao116)> {  // observation
    Texto COD_OBS, TXT_COMPL;
};
struct TRegistroC857 : Como<TRegistroC197, TRegistroC855, "C857"> {};  // adjustment tied to the observation

// Covers a range of receipts, DOC_INI to DOC_FIN, where C800 holds a single NUM_CFE, so there is
// no status or buyer field here.
struct TRegistroC860 : Reg<TRegistroC001, "C860"> {  // daily summary per SAT equipment
    Texto COD_MOD{2}, NR_SAT; Data DT_DOC; Texto DOC_INI, DOC_FIN;
};
// Needed for the same reason as the one before C810: C870 names C880 in Nasce before C880 can be
// defined with C870 as its parent.
struct TRegistroC880;
struct TRegistroC870 : Reg<TRegistroC860, "C870"> {  // item of the daily summary
    using Nasce = Com<TRegistroC880>;
    Texto COD_ITEM; ValorDe<0, 5> QTD; Texto UNID, CST_ICMS, CFOP;
};
struct TRegistroC880 : Como<TRegistroC815, TRegistroC870, "C880"> {};  // tax-substitution complement of the item
struct TRegistroC890 : Como<TRegistroC490, TRegistroC860, "C890"> {};  // analytic line of the daily summary
struct TRegistroC895 : Reg<TRegistroC860, "C895", desde(vlVersao116)> {  // observation
    Texto COD_OBS, TXT_COMPL;
};
struct TRegistroC897 : Como<TRegistroC197, TRegistroC895, "C897"> {};  // adjustment tied to the observation
// clang-format on

}  // namespace sped::fiscal
