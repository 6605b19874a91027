#pragma once

#include "efd_bloco_0.h"

// Block E: assessment of the ICMS and the IPI.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroE001 : Abertura<"E001"> {};

struct TRegistroE110;
struct TRegistroE100 : Reg<TRegistroE001, "E100"> {  // period of the ICMS assessment
    using Nasce = Com<TRegistroE110>;
    Data DT_INI, DT_FIN;
};
struct TRegistroE110 : Unico<TRegistroE100, "E110"> {  // ICMS assessment of own operations
    Valor VL_TOT_DEBITOS, VL_AJ_DEBITOS, VL_TOT_AJ_DEBITOS, VL_ESTORNOS_CRED, VL_TOT_CREDITOS, VL_AJ_CREDITOS, VL_TOT_AJ_CREDITOS;
    Valor VL_ESTORNOS_DEB, VL_SLD_CREDOR_ANT, VL_SLD_APURADO, VL_TOT_DED, VL_ICMS_RECOLHER, VL_SLD_CREDOR_TRANSPORTAR, DEB_ESP;
};
struct TRegistroE111 : Reg<TRegistroE110, "E111"> {  // adjustment of the assessment
    Texto COD_AJ_APUR, DESCR_COMPL_AJ; Valor VL_AJ_APUR;
};
struct TRegistroE112 : Reg<TRegistroE111, "E112"> {  // information on the adjustment: collection documents and lawsuits
    Texto NUM_DA, NUM_PROC, IND_PROC{u"0"}, PROC, TXT_COMPL;
};
struct TRegistroE113 : Reg<TRegistroE111, "E113"> {  // documents behind the adjustment
    Texto COD_PART, COD_MOD, SER, SUB, NUM_DOC; Data DT_DOC;
    Se v102{so(vlVersao102)}; Texto CHV_NFE;
    Se todos{sempre}; Texto COD_ITEM; Valor VL_AJ_ITEM;
    Se de2017{exceto(vlVersao102) & desde(20170101)}; Aqui noFim{CHV_NFE};
};
struct TRegistroE115 : Reg<TRegistroE110, "E115"> {  // additional information of the assessment
    Texto COD_INF_ADIC; Valor VL_INF_ADIC; Texto DESCR_COMPL_AJ;
};
struct TRegistroE116 : Reg<TRegistroE110, "E116", desde(vlVersao102)> {  // obligations of the ICMS to pay
    Texto COD_OR; Valor VL_OR; Data DT_VCTO; Texto COD_REC, NUM_PROC, IND_PROC{u"0"}, PROC, TXT_COMPL;
    Se v103{desde(vlVersao103)}; Texto MES_REF;
};

struct TRegistroE200 : Reg<TRegistroE001, "E200"> {  // state and period of the ST assessment
    Texto UF; Data DT_INI, DT_FIN;
};
struct TRegistroE210 : Reg<TRegistroE200, "E210"> {  // ST assessment
    Texto IND_MOV_ST{u"0"}; Valor VL_SLD_CRED_ANT_ST, VL_DEVOL_ST, VL_RESSARC_ST, VL_OUT_CRED_ST, VL_AJ_CREDITOS_ST, VL_RETENCAO_ST;
    Valor VL_OUT_DEB_ST, VL_AJ_DEBITOS_ST, VL_SLD_DEV_ANT_ST, VL_DEDUCOES_ST, VL_ICMS_RECOL_ST, VL_SLD_CRED_ST_TRANSPORTAR;
    Valor DEB_ESP_ST;
};
struct TRegistroE220 : Como<TRegistroE111, TRegistroE210, "E220"> {};  // adjustment of the ST assessment
struct TRegistroE230 : Como<TRegistroE112, TRegistroE220, "E230"> {  // information on the adjustment: collection documents and lawsuits
    void confere(TFiscSPED&) override { if (IND_PROC.isEmpty()) IND_PROC = opOutros; }
};
struct TRegistroE240 : Reg<TRegistroE220, "E240"> {  // documents behind the adjustment
    Texto COD_PART, COD_MOD, SER, SUB, NUM_DOC; Data DT_DOC; Texto COD_ITEM; Valor VL_AJ_ITEM;
    Se v104{desde(vlVersao104)}; Texto CHV_NFE;
};
struct TRegistroE250 : Como<TRegistroE116, TRegistroE210, "E250", desde(vlVersao102)> {};  // obligations of the ST to pay

struct TRegistroE300 : Como<TRegistroE200, TRegistroE001, "E300", desde(vlVersao109)> {};  // state and period of the assessment
struct TRegistroE310 : Reg<TRegistroE300, "E310"> {  // assessment of the rate difference and of the FCP
    Texto IND_MOV_DIFAL{u"0"}; Valor VL_SLD_CRED_ANT_DIF, VL_TOT_DEBITOS_DIFAL, VL_OUT_DEB_DIFAL;
    Se de2017{fimDesde(20170101)}; Valor VL_TOT_CREDITOS_DIFAL, VL_OUT_CRED_DIFAL, VL_SLD_DEV_ANT_DIFAL, VL_DEDUCOES_DIFAL;
    Valor VL_RECOL_DIFAL, VL_SLD_CRED_TRANSPORTAR_DIFAL, DEB_ESP_DIFAL, VL_SLD_CRED_ANT_FCP, VL_TOT_DEB_FCP, VL_OUT_DEB_FCP;
    Valor VL_TOT_CRED_FCP, VL_OUT_CRED_FCP, VL_SLD_DEV_ANT_FCP, VL_DEDUCOES_FCP, VL_RECOL_FCP, VL_SLD_CRED_TRANSPORTAR_FCP;
    Valor DEB_ESP_FCP;
    Se ate2016{fimAte(20161231)};
    Aqui antigos{VL_TOT_DEB_FCP, VL_TOT_CREDITOS_DIFAL, VL_TOT_CRED_FCP, VL_OUT_CRED_DIFAL, VL_SLD_DEV_ANT_DIFAL, VL_DEDUCOES_DIFAL};
    Valor VL_RECOL, VL_SLD_CRED_TRANSPORTAR; Aqui noFim{DEB_ESP_DIFAL};
};
struct TRegistroE311 : Como<TRegistroE111, TRegistroE310, "E311"> {};  // adjustment of the assessment
struct TRegistroE312 : Como<TRegistroE112, TRegistroE311, "E312"> {  // information on the adjustment: collection documents and lawsuits
    void confere(TFiscSPED&) override { if (IND_PROC.isEmpty()) IND_PROC = opOutros; }
};
struct TRegistroE313 : Reg<TRegistroE311, "E313"> {  // documents behind the adjustment
    Texto COD_PART, COD_MOD, SER, SUB, NUM_DOC, CHV_DOCe; Data DT_DOC; Texto COD_ITEM; Valor VL_AJ_ITEM;
};
struct TRegistroE316 : Reg<TRegistroE310, "E316"> {  // obligations to pay
    Texto COD_OR; Valor VL_OR; Data DT_VCTO; Texto COD_REC, NUM_PROC, IND_PROC{u"0"}, PROC, TXT_COMPL, MES_REF;
};

struct TRegistroE500 : Reg<TRegistroE001, "E500"> {  // period of the IPI assessment
    Texto IND_APUR{u"0"}; Data DT_INI, DT_FIN;
    void confere(TFiscSPED&) override { if (IND_APUR == iaNenhum) IND_APUR = "2"; }
};
struct TRegistroE510 : Reg<TRegistroE500, "E510"> {  // IPI values by CFOP and tax situation
    Texto CFOP{4}, CST_IPI; Valor VL_CONT_IPI, VL_BC_IPI, VL_IPI;
};
struct TRegistroE520 : Reg<TRegistroE500, "E520"> {  // IPI assessment
    Valor VL_SD_ANT_IPI, VL_DEB_IPI, VL_CRED_IPI, VL_OD_IPI, VL_OC_IPI, VL_SC_IPI, VL_SD_IPI;
};
struct TRegistroE530 : Reg<TRegistroE520, "E530"> {  // adjustment of the IPI assessment
    Texto IND_AJ{u"0"}; Valor VL_AJ; Texto COD_AJ, IND_DOC{u"0"}, NUM_DOC, DESCR_AJ;
};
struct TRegistroE531 : Reg<TRegistroE530, "E531"> {  // documents behind the IPI adjustment
    Texto COD_PART, COD_MOD, SER, SUB, NUM_DOC; Data DT_DOC; Texto COD_ITEM; Valor VL_AJ_ITEM; Texto CHV_NFE;
};
// clang-format on

}  // namespace sped::fiscal
