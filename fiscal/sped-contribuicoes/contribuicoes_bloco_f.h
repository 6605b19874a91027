#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block F: other operations, credits and deductions.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroF001 : Abertura<"F001"> {};
struct TRegistroF010 : Estabelecimento<TRegistroF001, "F010"> {};

struct TRegistroF100 : Reg<TRegistroF010, "F100"> {  // other operations generating revenue, credit or contribution
    Texto IND_OPER{u"0"}, COD_PART, COD_ITEM; Data DT_OPER; Valor VL_OPER; Texto CST_PIS{u"01"}; Masc<4> VL_BC_PIS, ALIQ_PIS;
    Valor VL_PIS; Texto CST_COFINS{u"01"}; Masc<4> VL_BC_COFINS, ALIQ_COFINS; Valor VL_COFINS; Texto NAT_BC_CRED;
    Texto IND_ORIG_CRED{u"0"}, COD_CTA, COD_CCUS, DESC_DOC_OPER;
};
struct TRegistroF111 : Processo<TRegistroF100, "F111"> {};

struct TRegistroF120 : Reg<TRegistroF010, "F120"> {  // credit on depreciation or amortisation of fixed assets
    Texto NAT_BC_CRED, IDENT_BEM_IMOB{u"01"}, IND_ORIG_CRED{u"0"}, IND_UTIL_BEM_IMOB{u"1"}; Valor VL_OPER_DEP, PARC_OPER_NAO_BC_CRED;
    Texto CST_PIS{u"01"}; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto CST_COFINS{u"01"}; Valor VL_BC_COFINS;
    Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA, COD_CCUS, DESC_BEM_IMOB;
};
struct TRegistroF129 : Processo<TRegistroF120, "F129"> {};

struct TRegistroF130 : Reg<TRegistroF010, "F130"> {  // credit on the acquisition value of fixed assets
    Texto NAT_BC_CRED, IDENT_BEM_IMOB{u"01"}, IND_ORIG_CRED{u"0"}, IND_UTIL_BEM_IMOB{u"1"}, MES_OPER_AQUIS; Valor VL_OPER_AQUIS;
    OuVazio<Valor> PARC_OPER_NAO_BC_CRED; Valor VL_BC_CRED; Texto IND_NR_PARC{u"1"}, CST_PIS{u"01"}; Valor VL_BC_PIS;
    Dec<4> ALIQ_PIS; Valor VL_PIS; Texto CST_COFINS{u"01"}; Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA;
    Texto COD_CCUS, DESC_BEM_IMOB;
};
struct TRegistroF139 : Processo<TRegistroF130, "F139"> {};

struct TRegistroF150 : Reg<TRegistroF010, "F150"> {  // credit presumed on opening stock
    Texto NAT_BC_CRED; Valor VL_TOT_EST, EST_IMP, VL_BC_EST, VL_BC_MEN_EST; Texto CST_PIS{u"01"}; Dec<4> ALIQ_PIS; Valor VL_CRED_PIS;
    Texto CST_COFINS{u"01"}; Dec<4> ALIQ_COFINS; Valor VL_CRED_COFINS; Texto DESC_EST, COD_CTA;
};

struct TRegistroF205;
struct TRegistroF200 : Reg<TRegistroF010, "F200"> {  // real-estate activity: unit sold
    using Nasce = Com<TRegistroF205>;
    Texto IND_OPER, UNID_IMOB, IDENT_EMP, DESC_UNID_IMOB, NUM_CONT, CPF_CNPJ_ADQU; Data DT_OPER; Valor VL_TOT_VEND, VL_REC_ACUM;
    Valor VL_TOT_REC; Texto CST_PIS{u"01"}; Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto CST_COFINS{u"01"};
    Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS, PERC_REC_RECEB; Texto IND_NAT_EMP, INF_COMP;
};
struct TRegistroF205 : Unico<TRegistroF200, "F205"> {  // cost incurred of the unit sold
    Valor VL_CUS_INC_ACUM_ANT, VL_CUS_INC_PER_ESC, VL_CUS_INC_ACUM, VL_EXC_BC_CUS_INC_ACUM, VL_BC_CUS_INC; Texto CST_PIS{u"01"};
    Dec<4> ALIQ_PIS; Valor VL_CRED_PIS_ACUM, VL_CRED_PIS_DESC_ANT, VL_CRED_PIS_DESC, VL_CRED_PIS_DESC_FUT; Texto CST_COFINS{u"01"};
    Dec<4> ALIQ_COFINS; Valor VL_CRED_COFINS_ACUM, VL_CRED_COFINS_DESC_ANT, VL_CRED_COFINS_DESC, VL_CRED_COFINS_DESC_FUT;
    bool existe(TFiscSPED& a) override { return !a.ultimo<TRegistro0110>().cumulativo(); }
};
struct TRegistroF210 : Reg<TRegistroF200, "F210"> {  // budgeted cost of the unit sold
    Valor VL_CUS_ORC, VL_EXC, VL_CUS_ORC_AJU, VL_BC_CRED; Texto CST_PIS{u"01"}; Dec<4> ALIQ_PIS; Valor VL_CRED_PIS_UTIL;
    Texto CST_COFINS{u"01"}; Dec<4> ALIQ_COFINS; Valor VL_CRED_COFINS_UTIL;
};
struct TRegistroF211 : Processo<TRegistroF200, "F211"> {};

struct TRegistroF500 : Reg<TRegistroF010, "F500", desde(20120101)> {  // consolidation of revenues by cash regime
    Valor VL_REC_CAIXA; Texto CST_PIS{u"01"}; Valor VL_DESC_PIS; Dec<2> VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS;
    Texto CST_COFINS{u"01"}; Valor VL_DESC_COFINS; Dec<2> VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_MOD;
    OuVazio<Inteiro> CFOP{4}; Texto COD_CTA, INFO_COMPL;
};
struct TRegistroF509 : Processo<TRegistroF500, "F509", 20> {};

struct TRegistroF510 : Reg<TRegistroF010, "F510", desde(20120101)> {  // consolidation by cash regime at rates per unit of product
    Valor VL_REC_CAIXA; Texto CST_PIS{u"01"}; Valor VL_DESC_PIS, QUANT_BC_PIS, ALIQ_PIS_QUANT, VL_PIS; Texto CST_COFINS{u"01"};
    Valor VL_DESC_COFINS, QUANT_BC_COFINS, ALIQ_COFINS_QUANT, VL_COFINS; Texto COD_MOD; Inteiro CFOP{4}; Texto COD_CTA, INFO_COMPL;
};
struct TRegistroF519 : Processo<TRegistroF510, "F519", 20> {};

struct TRegistroF525 : Reg<TRegistroF010, "F525", desde(20120101)> {  // composition of the cash-regime revenue by kind of receipt
    Valor VL_REC; Texto IND_REC{u"01"}, CNPJ_CPF, NUM_DOC, COD_ITEM; Valor VL_REC_DET; Texto CST_PIS{u"01"}, CST_COFINS{u"01"};
    Texto INFO_COMPL, COD_CTA;
};

struct TRegistroF550 : Reg<TRegistroF010, "F550", desde(20120101)> {  // consolidation of revenues by accrual
    Valor VL_REC_COMP; Texto CST_PIS{u"01"}; Valor VL_DESC_PIS; Dec<2> VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS;
    Texto CST_COFINS{u"01"}; Valor VL_DESC_COFINS; Dec<2> VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_MOD;
    OuVazio<Inteiro> CFOP{4}; Texto COD_CTA, INFO_COMPL;
};
struct TRegistroF559 : Processo<TRegistroF550, "F559", 20> {};

struct TRegistroF560 : Reg<TRegistroF010, "F560"> {  // consolidation by accrual at rates per unit of product
    Valor VL_REC_COMP; Texto CST_PIS{u"01"}; Valor VL_DESC_PIS; Dec<3> QUANT_BC_PIS; Dec<4> ALIQ_PIS_QUANT; Valor VL_PIS;
    Texto CST_COFINS{u"01"}; Valor VL_DESC_COFINS; Dec<3> QUANT_BC_COFINS; Dec<4> ALIQ_COFINS_QUANT; Valor VL_COFINS; Texto COD_MOD;
    OuVazio<Inteiro> CFOP{4}; Texto COD_CTA, INFO_COMPL;
};
struct TRegistroF569 : Processo<TRegistroF560, "F569", 20> {};

struct TRegistroF600 : Reg<TRegistroF010, "F600"> {  // contributions withheld at source
    Texto IND_NAT_RET{u"01"}; Data DT_RET; Dec<4> VL_BC_RET; Valor VL_RET; Texto COD_REC, IND_NAT_REC{u"0"}, CNPJ; Valor VL_RET_PIS;
    Valor VL_RET_COFINS; Texto IND_DEC;
};

struct TRegistroF700 : Reg<TRegistroF010, "F700"> {  // other deductions
    Texto IND_ORI_DED{u"01"}, IND_NAT_DED{u"0"}; Valor VL_DED_PIS, VL_DED_COFINS, VL_BC_OPER; Texto CNPJ, INF_COMP;
};

struct TRegistroF800 : Reg<TRegistroF010, "F800"> {  // credits from events of incorporation, merger or split
    Texto IND_NAT_EVEN; Data DT_EVEN; Texto CNPJ_SUCED, PA_CONT_CRED, COD_CRED{u"101"}; Valor VL_CRED_PIS, VL_CRED_COFINS;
    Valor PER_CRED_CIS;
};
// clang-format on

}  // namespace sped::contribuicoes
