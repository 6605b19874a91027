#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block M: assessment of PIS and COFINS.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroM200; struct TRegistroM600;
struct TRegistroM001 : Abertura<"M001"> {
    using Nasce = Com<TRegistroM200, TRegistroM600>;
};

struct TRegistroM100 : Reg<TRegistroM001, "M100"> {  // PIS/Pasep credit of the period
    Texto COD_CRED, IND_CRED_ORI{u"0"}; V<Valor> VL_BC_PIS; V<Dec<4>> ALIQ_PIS; V<ValorDe<3, 2>> QUANT_BC_PIS;
    V<Dec<4>> ALIQ_PIS_QUANT; Valor VL_CRED, VL_AJUS_ACRES, VL_AJUS_REDUC, VL_CRED_DIF, VL_CRED_DISP; Texto IND_DESC_CRED{u"0"};
    V<Valor> VL_CRED_DESC; Valor SLD_CRED;
};
struct TRegistroM105 : Reg<TRegistroM100, "M105"> {  // base of the credit by nature
    Texto NAT_BC_CRED, CST_PIS{u"01"}; V<Valor> VL_BC_PIS_TOT, VL_BC_PIS_CUM, VL_BC_PIS_NC, VL_BC_PIS; V<Dec<3>> QUANT_BC_PIS_TOT;
    V<Dec<3>> QUANT_BC_PIS; Texto DESC_CRED;
};
struct TRegistroM110 : Reg<TRegistroM100, "M110"> {  // adjustment of the credit
    Texto IND_AJ{u"0"}; Valor VL_AJ; Texto COD_AJ{u"01"}, NUM_DOC, DESCR_AJ; Data DT_REF;
};
struct TRegistroM115 : Reg<TRegistroM110, "M115"> {  // detail of the credit adjustment
    Valor DET_VALOR_AJ; Texto CST_PIS{u"01"}; ValorDe<0, 3> DET_BC_CRED; ValorDe<8, 4> DET_ALIQ; Data DT_OPER_AJ; Texto DESC_AJ;
    Texto COD_CTA, INFO_COMPL;
};

struct TRegistroM200 : Unico<TRegistroM001, "M200"> {  // PIS/Pasep contribution of the period, consolidated
    Valor VL_TOT_CONT_NC_PER, VL_TOT_CRED_DESC, VL_TOT_CRED_DESC_ANT, VL_TOT_CONT_NC_DEV, VL_RET_NC, VL_OUT_DED_NC, VL_CONT_NC_REC;
    Valor VL_TOT_CONT_CUM_PER, VL_RET_CUM, VL_OUT_DED_CUM, VL_CONT_CUM_REC, VL_TOT_CONT_REC;
};
struct TRegistroM205 : Reg<TRegistroM200, "M205"> {  // contribution to pay by revenue code
    Texto NUM_CAMPO{2}, COD_REC{6}; Valor VL_DEBITO;
};
struct TRegistroM211;
struct TRegistroM210 : Reg<TRegistroM200, "M210"> {  // detail of the contribution
    using Nasce = Com<TRegistroM211>;
    Texto COD_CONT{u"01"}; Valor VL_REC_BRT, VL_BC_CONT;
    Se v310{desde(vlVersao310)}; Valor VL_AJUS_ACRES_BC_PIS, VL_AJUS_REDUC_BC_PIS, VL_BC_CONT_AJUS;
    Se todos{sempre}; V<Dec<4>> ALIQ_PIS; V<Dec<3>> QUANT_BC_PIS; V<Dec<4>> ALIQ_PIS_QUANT; Valor VL_CONT_APUR, VL_AJUS_ACRES;
    Valor VL_AJUS_REDUC; V<Valor> VL_CONT_DIFER, VL_CONT_DIFER_ANT; Valor VL_CONT_PER;
};
struct TRegistroM211 : Unico<TRegistroM210, "M211"> {  // cooperative's base
    Texto IND_TIP_COOP{u"01"}; Valor VL_BC_CONT_ANT_EXC_COOP, VL_EXC_COOP_GER, VL_EXC_ESP_COOP, VL_BC_CONT;
    bool existe(TFiscSPED& a) override { return empresa(a).IND_NAT_PJ == indNatPJSocCooperativa; }
};
struct TRegistroM215 : Reg<TRegistroM210, "M215"> {  // adjustment of the contribution base
    Texto IND_AJ_BC{u"0"}; Valor VL_AJ_BC; Texto COD_AJ_BC{u"01"}, NUM_DOC, DESCR_AJ_BC; Data DT_REF; Texto COD_CTA, CNPJ;
    Texto INFO_COMPL;
};
struct TRegistroM220 : Como<TRegistroM110, TRegistroM210, "M220"> {};  // adjustment of the contribution
struct TRegistroM225 : Como<TRegistroM115, TRegistroM220, "M225"> {};  // detail of the contribution adjustment
struct TRegistroM230 : Reg<TRegistroM210, "M230"> {  // contribution deferred on sales to public bodies
    Texto CNPJ; Valor VL_VEND, VL_NAO_RECEB, VL_CONT_DIF, VL_CRED_DIF; Texto COD_CRED;
};

struct TRegistroM300 : Reg<TRegistroM001, "M300"> {  // contribution deferred in earlier periods and due now
    Texto COD_CONT{u"01"}; Valor VL_CONT_APUR_DIFER; Texto NAT_CRED_DESC{u"01"}; Valor VL_CRED_DESC_DIFER, VL_CONT_DIFER_ANT;
    Texto PER_APUR; Data DT_RECEB;
};

struct TRegistroM350 : Unico<TRegistroM001, "M350"> {  // PIS/Pasep on the payroll
    Valor VL_TOT_FOL, VL_EXC_BC, VL_TOT_BC, ALIQ_PIS_FOL, VL_TOT_CONT_FOL;
    bool existe(TFiscSPED&) override { return VL_TOT_FOL.bruto() > 0; }
};

struct TRegistroM400 : Reg<TRegistroM001, "M400"> {  // revenues not subject to PIS/Pasep by CST
    Texto CST_PIS{u"01"}; Valor VL_TOT_REC; Texto COD_CTA, DESC_COMPL;
};
struct TRegistroM410 : Reg<TRegistroM400, "M410"> {  // detail of those revenues by nature
    Texto NAT_REC; Valor VL_REC; Texto COD_CTA, DESC_COMPL;
};

struct TRegistroM500 : Reg<TRegistroM001, "M500"> {  // COFINS credit of the period
    Texto COD_CRED, IND_CRED_ORI{u"0"}; V<Valor> VL_BC_COFINS; V<Dec<4>> ALIQ_COFINS; V<ValorDe<3, 2>> QUANT_BC_COFINS;
    V<Dec<4>> ALIQ_COFINS_QUANT; Valor VL_CRED, VL_AJUS_ACRES, VL_AJUS_REDUC, VL_CRED_DIFER, VL_CRED_DISP; Texto IND_DESC_CRED{u"0"};
    V<Valor> VL_CRED_DESC; Valor SLD_CRED;
};
struct TRegistroM505 : Reg<TRegistroM500, "M505"> {  // base of the credit by nature
    Texto NAT_BC_CRED, CST_COFINS{u"01"}; V<Valor> VL_BC_COFINS_TOT, VL_BC_COFINS_CUM, VL_BC_COFINS_NC, VL_BC_COFINS;
    V<Dec<3>> QUANT_BC_COFINS_TOT, QUANT_BC_COFINS; Texto DESC_CRED;
};
struct TRegistroM510 : Como<TRegistroM110, TRegistroM500, "M510"> {};  // adjustment of the credit
struct TRegistroM515 : Reg<TRegistroM510, "M515"> {  // detail of the credit adjustment
    Valor DET_VALOR_AJ; Texto CST_COFINS{u"01"}; ValorDe<0, 3> DET_BC_CRED; ValorDe<8, 4> DET_ALIQ; Data DT_OPER_AJ; Texto DESC_AJ;
    Texto COD_CTA, INFO_COMPL;
};

struct TRegistroM600 : Como<TRegistroM200, TRegistroM001, "M600"> {};  // COFINS contribution of the period, consolidated
struct TRegistroM605 : Como<TRegistroM205, TRegistroM600, "M605"> {};  // contribution to pay by revenue code
struct TRegistroM611;
struct TRegistroM610 : Reg<TRegistroM600, "M610"> {  // detail of the contribution
    using Nasce = Com<TRegistroM611>;
    Texto COD_CONT{u"01"}; Valor VL_REC_BRT, VL_BC_CONT;
    Se v310{desde(vlVersao310)}; Valor VL_AJUS_ACRES_BC_COFINS, VL_AJUS_REDUC_BC_COFINS, VL_BC_CONT_AJUS;
    Se todos{sempre}; V<Dec<4>> ALIQ_COFINS; V<Dec<3>> QUANT_BC_COFINS; V<Dec<4>> ALIQ_COFINS_QUANT; Valor VL_CONT_APUR;
    Valor VL_AJUS_ACRES, VL_AJUS_REDUC; V<Valor> VL_CONT_DIFER, VL_CONT_DIFER_ANT; Valor VL_CONT_PER;
};
struct TRegistroM611 : Como<TRegistroM211, TRegistroM610, "M611"> {};  // cooperative's base
struct TRegistroM615 : Como<TRegistroM215, TRegistroM610, "M615"> {};  // adjustment of the contribution base
struct TRegistroM620 : Como<TRegistroM110, TRegistroM610, "M620"> {};  // adjustment of the contribution
struct TRegistroM625 : Como<TRegistroM515, TRegistroM620, "M625"> {};  // detail of the contribution adjustment
struct TRegistroM630 : Como<TRegistroM230, TRegistroM610, "M630"> {};  // contribution deferred on sales to public bodies

struct TRegistroM700 : Como<TRegistroM300, TRegistroM001, "M700"> {};  // contribution deferred in earlier periods and due now

struct TRegistroM800 : Reg<TRegistroM001, "M800"> {  // revenues not subject to COFINS by CST
    Texto CST_COFINS{u"01"}; Valor VL_TOT_REC; Texto COD_CTA, DESC_COMPL;
};
struct TRegistroM810 : Como<TRegistroM410, TRegistroM800, "M810"> {};  // detail of those revenues by nature
// clang-format on

}  // namespace sped::contribuicoes
