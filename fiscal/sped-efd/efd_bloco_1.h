#pragma once

#include "efd_bloco_0.h"

// Block 1: information that only some taxpayers give.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistro1001 : Abertura<"1001"> {};
struct TRegistro1010 : Reg<TRegistro1001, "1010"> {  // which groups of this block the taxpayer has: S or N
    Texto IND_EXP, IND_CCRF, IND_COMB, IND_USINA, IND_VA, IND_EE, IND_CART, IND_FORM, IND_AER;
    Se v112{desde(vlVersao112)}; Texto IND_GIAF1, IND_GIAF3, IND_GIAF4;
    Se v113{desde(vlVersao113)}; Texto IND_REST_RESSARC_COMPL_ICMS;
};

struct TRegistro1100 : Reg<TRegistro1001, "1100"> {  // export declaration
    Texto IND_DOC{u"0"}, NRO_DE; Data DT_DE; Texto NAT_EXP{u"0"}, NRO_RE; Data DT_RE; Texto CHC_EMB; Data DT_CHC, DT_AVB;
    Texto TP_CHC{u"01"}, PAIS;
};
struct TRegistro1105 : Reg<TRegistro1100, "1105"> {  // fiscal documents of the export
    Texto COD_MOD, SERIE, NUM_DOC, CHV_NFE; Data DT_DOC; Texto COD_ITEM;
};
struct TRegistro1110 : Reg<TRegistro1105, "1110"> {  // goods received for export
    Texto COD_PART, COD_MOD, SER, NUM_DOC; Data DT_DOC; Texto CHV_NFE, NR_MEMO; Dec<3> QTD; Texto UNID;
};

struct TRegistro1200 : Reg<TRegistro1001, "1200"> {  // control of ICMS credits
    Texto COD_AJ_APUR; Valor SLD_CRED, CRED_APR, CRED_RECEB, CRED_UTIL, SLD_CRED_FIM;
};
struct TRegistro1210 : Reg<TRegistro1200, "1210"> {  // use of the credits
    Texto TIPO_UTIL, NR_DOC; Valor VL_CRED_UTIL; Texto CHV_DOCe;
};

struct TRegistro1250 : Reg<TRegistro1001, "1250"> {  // consolidated balances of restitution, reimbursement and complement of ICMS-ST
    Valor VL_CREDITO_ICMS_OP, VL_ICMS_ST_REST, VL_FCP_ST_REST, VL_ICMS_ST_COMPL, VL_FCP_ST_COMPL;
};
struct TRegistro1255 : Reg<TRegistro1250, "1255"> {  // the same balances by reason
    Texto COD_MOT_REST_COMPL; Valor VL_CREDITO_ICMS_OP_MOT, VL_ICMS_ST_REST_MOT, VL_FCP_ST_REST_MOT, VL_ICMS_ST_COMPL_MOT;
    Valor VL_FCP_ST_COMPL_MOT;
};

struct TRegistro1300 : Reg<TRegistro1001, "1300"> {  // daily movement of a fuel
    Texto COD_ITEM; Data DT_FECH; Dec<3> ESTQ_ABERT, VOL_ENTR, VOL_DISP, VOL_SAIDAS, ESTQ_ESCR, VAL_AJ_PERDA, VAL_AJ_GANHO;
    Dec<3> FECH_FISICO;
};
struct TRegistro1310 : Reg<TRegistro1300, "1310"> {  // movement per tank
    Texto NUM_TANQUE; Dec<3> ESTQ_ABERT, VOL_ENTR, VOL_DISP, VOL_SAIDAS, ESTQ_ESCR, VAL_AJ_PERDA, VAL_AJ_GANHO, FECH_FISICO;
    Se v119{desde(vlVersao119)}; OuVazio<Inteiro> CAP_TANQUE;
};
struct TRegistro1320 : Reg<TRegistro1310, "1320"> {  // volume sold per nozzle
    Texto NUM_BICO, NR_INTERV, MOT_INTERV, NOM_INTERV, CNPJ_INTERV, CPF_INTERV; Dec<3> VAL_FECHA, VAL_ABERT, VOL_AFERI, VOL_VENDAS;
};

struct TRegistro1350 : Reg<TRegistro1001, "1350"> {  // fuel pump
    Texto SERIE, FABRICANTE, MODELO, TIPO_MEDICAO{u"0"};
};
struct TRegistro1360 : Reg<TRegistro1350, "1360"> {  // seal of the pump
    Texto NUM_LACRE; Data DT_APLICACAO;
};
struct TRegistro1370 : Reg<TRegistro1350, "1370"> {  // nozzle of the pump
    Texto NUM_BICO, COD_ITEM, NUM_TANQUE;
};

struct TRegistro1390 : Reg<TRegistro1001, "1390"> {  // production of a sugar and ethanol plant
    Texto COD_PROD;
};
struct TRegistro1391 : Reg<TRegistro1390, "1391"> {  // daily production
    Data DT_REGISTRO; Valor QTD_MOID, ESTQ_INI, QTD_PRODUZ, ENT_ANID_HID, OUTR_ENTR, PERDA, CONS, SAI_ANI_HID, SAIDAS, ESTQ_FIN;
    Valor ESTQ_INI_MEL, PROD_DIA_MEL, UTIL_MEL, PROD_ALC_MEL; Texto OBS;
    Se v113{desde(vlVersao113)}; Texto COD_ITEM; Inteiro TP_RESIDUO; Valor QTD_RESIDUO;
    Se v117{desde(vlVersao117)}; Valor QTD_RESIDUO_DDG, QTD_RESIDUO_WDG, QTD_RESIDUO_CANA;
};

struct TRegistro1400 : Reg<TRegistro1001, "1400"> {  // value added per municipality
    Texto COD_ITEM_IPM, MUN; Valor VALOR;
    QString COD_ITEM;  // no field of its own: it stands in for an empty COD_ITEM_IPM
    void confere(TFiscSPED& a) override;
};

struct TRegistro1500 : Reg<TRegistro1001, "1500"> {  // electricity invoice
    Texto IND_OPER, IND_EMIT, COD_PART, COD_MOD, COD_SIT{sdRegular}, SER, SUB, COD_CONS{u"01"}, NUM_DOC; Data DT_DOC, DT_E_S;
    Valor VL_DOC, VL_DESC, VL_FORN, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_ST, VL_ICMS_ST; Texto COD_INF;
    Valor VL_PIS, VL_COFINS; Texto TP_LIGACAO, COD_GRUPO_TENSAO;
    void confere(TFiscSPED&) override { if (TP_LIGACAO.isEmpty()) TP_LIGACAO = "1"; }
};
struct TRegistro1510 : Reg<TRegistro1500, "1510"> {  // item of the electricity invoice
    Texto NUM_ITEM, COD_ITEM, COD_CLASS; Dec<3> QTD; Texto UNID; Valor VL_ITEM, VL_DESC; Texto CST_ICMS{3}, CFOP{4};
    Valor VL_BC_ICMS, ALIQ_ICMS, VL_ICMS, VL_BC_ICMS_ST, ALIQ_ST, VL_ICMS_ST; Texto IND_REC{u"0"}, COD_PART; Valor VL_PIS, VL_COFINS;
    Texto COD_CTA;
};

struct TRegistro1600 : Reg<TRegistro1001, "1600"> {  // card sales per administrator
    Texto COD_PART; Valor TOT_CREDITO, TOT_DEBITO;
};

struct TRegistro1601 : Reg<TRegistro1001, "1601"> {  // operations through electronic payment instruments
    Texto COD_PART_IP, COD_PART_IT; Valor TOT_VS, TOT_ISS, TOT_OUTROS;
};

struct TRegistro1700 : Reg<TRegistro1001, "1700"> {  // fiscal documents used
    Texto COD_DISP{u"00"}, COD_MOD{2}, SER{4}, SUB{3}, NUM_DOC_INI{12}, NUM_DOC_FIN{12}, NUM_AUT{60};
    void confere(TFiscSPED& a) override;
};
struct TRegistro1710 : Reg<TRegistro1700, "1710"> {  // cancelled documents of the range
    Texto NUM_DOC_INI{12}, NUM_DOC_FIN{12};
    void confere(TFiscSPED& a) override;
};

struct TRegistro1800 : Reg<TRegistro1001, "1800"> {  // apportionment of the ICMS of air transport
    OuVazio<Valor> VL_CARGA, VL_PASS, VL_FAT; OuVazio<ValorDe<6, 2>> IND_RAT; OuVazio<Valor> VL_ICMS_ANT, VL_BC_ICMS, VL_ICMS_APUR;
    OuVazio<Valor> VL_BC_ICMS_APUR, VL_DIF;
};

struct TRegistro1900 : Reg<TRegistro1001, "1900"> {  // kind of the other assessment
    Texto IND_APUR_ICMS{1}, DESCR_COMPL_OUT_APUR;
};
struct TRegistro1910 : Reg<TRegistro1900, "1910"> {  // period of the other assessment
    Data DT_INI, DT_FIN;
};
struct TRegistro1920 : Reg<TRegistro1910, "1920"> {  // the other assessment
    Valor VL_TOT_TRANSF_DEBITOS_OA, VL_TOT_AJ_DEBITOS_OA, VL_ESTORNOS_CRED_OA, VL_TOT_TRANSF_CREDITOS_OA, VL_TOT_AJ_CREDITOS_OA;
    Valor VL_ESTORNOS_DEB_OA, VL_SLD_CREDOR_ANT_OA, VL_SLD_APURADO_OA, VL_TOT_DED, VL_ICMS_RECOLHER_OA, VL_SLD_CREDOR_TRANSP_OA;
    Valor DEB_ESP_OA;
};
struct TRegistro1921 : Reg<TRegistro1920, "1921"> {  // adjustment of the other assessment
    Texto COD_AJ_APUR, DESCR_COMPL_AJ; Valor VL_AJ_APUR;
};
struct TRegistro1922 : Reg<TRegistro1921, "1922"> {  // collection documents and lawsuits of the adjustment
    Texto NUM_DA, NUM_PROC, IND_PROC, PROC, TXT_COMPL;
};
struct TRegistro1923 : Reg<TRegistro1921, "1923"> {  // documents behind the adjustment
    Texto COD_PART, COD_MOD, SER, SUB, NUM_DOC; Data DT_DOC; Texto COD_ITEM; Valor VL_AJ_ITEM; Texto CHV_DOCe;
};
struct TRegistro1925 : Reg<TRegistro1920, "1925"> {  // additional information of the other assessment
    Texto COD_INF_ADIC; Valor VL_INF_ADIC; Texto DESCR_COMPL_AJ;
};
struct TRegistro1926 : Reg<TRegistro1920, "1926"> {  // obligations of the other assessment
    Texto COD_OR; Valor VL_OR; Data DT_VCTO; Texto COD_REC, NUM_PROC, IND_PROC, PROC, TXT_COMPL, MES_REF;
};

struct TRegistro1960 : Reg<TRegistro1001, "1960", desde(vlVersao112) & naUF("PE")> {  // GIAF 1 information
    Texto IND_AP; Valor G1_01, G1_02, G1_03, G1_04, G1_05, G1_06, G1_07, G1_08, G1_09, G1_10, G1_11;
};

struct TRegistro1970 : Reg<TRegistro1001, "1970", desde(vlVersao112) & naUF("PE")> {  // GIAF 3 information
    Texto IND_AP; Valor G3_01, G3_02, G3_03, G3_04, G3_05, G3_06, G3_07, G3_T, G3_08, G3_09;
};
struct TRegistro1975 : Reg<TRegistro1970, "1975"> {  // GIAF 3 information per rate
    Valor ALIQ_IMP_BASE, G3_10, G3_11, G3_12;
};

struct TRegistro1980 : Reg<TRegistro1001, "1980", desde(vlVersao112) & naUF("PE")> {  // GIAF 4 information
    Texto IND_AP; Valor G4_01, G4_02, G4_03, G4_04, G4_05, G4_06, G4_07, G4_08, G4_09, G4_10, G4_11, G4_12;
};
// clang-format on

}  // namespace sped::fiscal
