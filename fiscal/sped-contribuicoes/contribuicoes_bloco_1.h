#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block 1: lawsuits, and credits and debts of earlier periods.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
inline bool creditoDeVariasReceitas(qint64 CST) { return (CST >= 53 && CST <= 56) || (CST >= 63 && CST <= 66); }

struct TRegistro1001 : Abertura<"1001"> {};
struct TRegistro1010 : Reg<TRegistro1001, "1010"> {  // lawsuit
    Texto NUM_PROC, ID_SEC_JUD, ID_VARA; Inteiro IND_NAT_ACAO{2}; Texto DESC_DEC_JUD; Data DT_SENT_JUD;
};

struct TRegistro1011 : Reg<TRegistro1010, "1011"> {  // operation covered by the lawsuit
    Texto REG_REF, CHAVE_DOC, COD_PART, COD_ITEM; Data DT_OPER; Valor VL_OPER; Inteiro CST_PIS{2}; V<Dec<4>> VL_BC_PIS, ALIQ_PIS;
    V<Dec<2>> VL_PIS; Inteiro CST_COFINS{2}; V<Dec<4>> VL_BC_COFINS, ALIQ_COFINS; V<Dec<2>> VL_COFINS; Inteiro CST_PIS_SUSP{2};
    V<Dec<4>> VL_BC_PIS_SUSP, ALIQ_PIS_SUSP; V<Dec<2>> VL_PIS_SUSP; Inteiro CST_COFINS_SUSP{2}; V<Dec<4>> VL_BC_COFINS_SUSP;
    V<Dec<4>> ALIQ_COFINS_SUSP; V<Dec<2>> VL_COFINS_SUSP; Texto COD_CTA, COD_CCUS, DESC_DOC_OPER;
};

struct TRegistro1020 : Reg<TRegistro1001, "1020"> {  // administrative process
    Texto NUM_PROC; Inteiro IND_NAT_ACAO{2}; Data DT_DEC_ADM;
};

struct TRegistro1050 : Reg<TRegistro1001, "1050"> {  // adjustment of the base
    Data DT_REF; Texto IND_AJ_BC{u"01"}, CNPJ{14}; Valor VL_AJ_TOT, VL_AJ_CST01, VL_AJ_CST02, VL_AJ_CST03, VL_AJ_CST04, VL_AJ_CST05;
    Valor VL_AJ_CST06, VL_AJ_CST07, VL_AJ_CST08, VL_AJ_CST09, VL_AJ_CST49, VL_AJ_CST99; Texto IND_APROP{u"01"}, NUM_REC, INFO_COMPL;
};

struct TRegistro1100 : Reg<TRegistro1001, "1100"> {  // PIS credit of an earlier period
    Inteiro PER_APU_CRED{6}, ORIG_CRED{2}; Texto CNPJ_SUC; Inteiro COD_CRED{3}; Valor VL_CRED_APU, VL_CRED_EXT_APU, VL_TOT_CRED_APU;
    Valor VL_CRED_DESC_PA_ANT, VL_CRED_PER_PA_ANT, VL_CRED_DCOMP_PA_ANT, SD_CRED_DISP_EFD, VL_CRED_DESC_EFD, VL_CRED_PER_EFD;
    Valor VL_CRED_DCOMP_EFD, VL_CRED_TRANS, VL_CRED_OUT, SLD_CRED_FIM;
};
struct TRegistro1102;
struct TRegistro1101 : Reg<TRegistro1100, "1101"> {  // operation behind a late credit
    using Nasce = Com<TRegistro1102>;
    Texto COD_PART, COD_ITEM, COD_MOD, SER, SUB_SER; Inteiro NUM_DOC; Data DT_OPER; Texto CHV_NFE; Valor VL_OPER; Inteiro CFOP{4};
    Texto NAT_BC_CRED; Inteiro IND_ORIG_CRED, CST_PIS{2}; Dec<3> VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto COD_CTA, COD_CCUS;
    Texto DESC_COMPL; Inteiro PER_ESCRIT{6}; Texto CNPJ;
};
struct TRegistro1102 : Unico<TRegistro1101, "1102"> {  // the credit by kind of revenue
    V<Dec<2>> VL_CRED_PIS_TRIB_MI, VL_CRED_PIS_NT_MI, VL_CRED_PIS_EXP;
    bool existe(TFiscSPED&) override { return creditoDeVariasReceitas(acima().CST_PIS); }
};

struct TRegistro1200 : Reg<TRegistro1001, "1200"> {  // PIS paid late
    Inteiro PER_APUR_ANT{6}; Texto NAT_CONT_REC; Valor VL_CONT_APUR, VL_CRED_PIS_DESC, VL_CONT_DEV, VL_OUT_DED, VL_CONT_EXT, VL_MUL;
    Valor VL_JUR; Data DT_RECOL;
};
struct TRegistro1210 : Reg<TRegistro1200, "1210"> {  // operation behind it
    Texto CNPJ, CST_PIS{u"01"}, COD_PART; Data DT_OPER; Valor VL_OPER, VL_BC_PIS, ALIQ_PIS, VL_PIS; Texto COD_CTA, DESC_COMPL;
};
struct TRegistro1220 : Reg<TRegistro1200, "1220"> {  // credit used against it
    Inteiro PER_APU_CRED{6}, ORIG_CRED{2}, COD_CRED{3}; Valor VL_CRED;
};

struct TRegistro1300 : Reg<TRegistro1001, "1300"> {  // PIS withheld at source
    Inteiro IND_NAT_RET{2}, PR_REC_RET{6}; Valor VL_RET_APU, VL_RET_DED, VL_RET_PER, VL_RET_DCOMP, SLD_RET;
};

struct TRegistro1500 : Como<TRegistro1100, TRegistro1001, "1500"> {};  // COFINS credit of an earlier period
struct TRegistro1502;
struct TRegistro1501 : Reg<TRegistro1500, "1501"> {  // operation behind a late credit
    using Nasce = Com<TRegistro1502>;
    Texto COD_PART, COD_ITEM, COD_MOD, SER, SUB_SER; Inteiro NUM_DOC; Data DT_OPER; Texto CHV_NFE; Valor VL_OPER; Inteiro CFOP{4};
    Texto NAT_BC_CRED; Inteiro IND_ORIG_CRED, CST_COFINS{2}; Dec<3> VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS; Texto COD_CTA;
    Texto COD_CCUS, DESC_COMPL; Inteiro PER_ESCRIT{6}; Texto CNPJ;
};
struct TRegistro1502 : Unico<TRegistro1501, "1502"> {  // the credit by kind of revenue
    V<Dec<2>> VL_CRED_COFINS_TRIB_MI, VL_CRED_COFINS_NT_MI, VL_CRED_COFINS_EXP;
    bool existe(TFiscSPED&) override { return creditoDeVariasReceitas(acima().CST_COFINS); }
};

struct TRegistro1600 : Reg<TRegistro1001, "1600"> {  // COFINS paid late
    Inteiro PER_APUR_ANT{6}; Texto NAT_CONT_REC; Valor VL_CONT_APUR, VL_CRED_COFINS_DESC, VL_CONT_DEV, VL_OUT_DED, VL_CONT_EXT;
    Valor VL_MUL, VL_JUR; Data DT_RECOL;
};
struct TRegistro1610 : Reg<TRegistro1600, "1610"> {  // operation behind it
    Texto CNPJ, CST_COFINS{u"01"}, COD_PART; Data DT_OPER; Valor VL_OPER; Dec<3> VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS;
    Texto COD_CTA, DESC_COMPL;
};
struct TRegistro1620 : Como<TRegistro1220, TRegistro1600, "1620"> {};  // credit used against it

struct TRegistro1700 : Como<TRegistro1300, TRegistro1001, "1700"> {};  // COFINS withheld at source

struct TRegistro1800 : Reg<TRegistro1001, "1800"> {  // special regime of real-estate income
    Texto INC_IMOB; Valor REC_RECEB_RET, REC_FIN_RET, BC_RET, ALIQ_RET, VL_REC_UNI; Data DT_REC_UNI; Texto COD_REC;
};
struct TRegistro1809 : Processo<TRegistro1800, "1809"> {};

struct TRegistro1900 : Reg<TRegistro1001, "1900"> {  // receipts consolidated by document
    Texto CNPJ, COD_MOD, SER, SUB_SER, COD_SIT{u"00"}; Valor VL_TOT_REC; Inteiro QUANT_DOC; Texto CST_PIS{u"01"}, CST_COFINS{u"01"};
    OuVazio<Inteiro> CFOP{4}; Texto INF_COMPL, COD_CTA;
};
// clang-format on

}  // namespace sped::contribuicoes
