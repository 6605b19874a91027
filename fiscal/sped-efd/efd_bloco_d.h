#pragma once

#include "efd_bloco_0.h"

// Block D: documents of transport and communication services.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroD001 : Abertura<"D001"> {};

struct TRegistroD100 : Reg<TRegistroD001, "D100"> {  // transport document
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD, COD_SIT{sdRegular}, SER, SUB, NUM_DOC, CHV_CTE; Data DT_DOC, DT_A_P;
    Texto TP_CT_e, CHV_CTE_REF; Valor VL_DOC, VL_DESC; Texto IND_FRT{u"0"}; Valor VL_SERV, VL_BC_ICMS, VL_ICMS, VL_NT; Texto COD_INF;
    Texto COD_CTA;
    Se de2018{desde(20180101)}; Texto COD_MUN_ORIG, COD_MUN_DEST;
    void confere(TFiscSPED& a) override;
};
struct TRegistroD101 : Reg<TRegistroD100, "D101"> {  // ICMS of the destination state and poverty fund
    Valor VL_FCP_UF_DEST, VL_ICMS_UF_DEST, VL_ICMS_UF_REM;
};
struct TRegistroD110 : Reg<TRegistroD100, "D110"> {  // item of the document
    Inteiro NUN_ITEM{3}; Texto COD_ITEM; Valor VL_SERV, VL_OUT;
};
struct TRegistroD120 : Reg<TRegistroD110, "D120"> {  // origin and destination of the item
    Texto COD_MUN_ORIG, COD_MUN_DEST, VEIC_ID, UF_ID;
};
struct TRegistroD130 : Reg<TRegistroD100, "D130"> {  // road transport complement
    Texto COD_PART_CONSG, COD_PART_RED, IND_FRT_RED{u"0"}, COD_MUN_ORIG, COD_MUN_DEST, VEIC_ID; Valor VL_LIQ_FRT, VL_SEC_CAT;
    Valor VL_DESP, VL_PEDG, VL_OUT, VL_FRT; Texto UF_ID;
};
struct TRegistroD140 : Reg<TRegistroD100, "D140"> {  // waterway transport complement
    Texto COD_PART_CONSG, COD_MUN_ORIG, COD_MUN_DEST, IND_VEIC{u"0"}, VEIC_ID, IND_NAV{u"0"}, VIAGEM; Valor VL_FRT_LIQ, VL_DESP_PORT;
    Valor VL_DESP_CAR_DESC, VL_OUT, VL_FRT_BRT, VL_FRT_MM;
};
struct TRegistroD150 : Reg<TRegistroD100, "D150"> {  // air transport complement
    Texto COD_MUN_ORIG, COD_MUN_DEST, VEIC_ID, VIAGEM, IND_TFA{u"0"}; Valor VL_PESO_TX, VL_TX_TERR, VL_TX_RED, VL_OUT, VL_TX_ADV;
};
struct TRegistroD160 : Reg<TRegistroD100, "D160"> {  // load of railway transport
    Texto DESPACHO, CNPJ_CPF_REM, IE_REM, COD_MUN_ORI, CNPJ_CPF_DEST, IE_DEST, COD_MUN_DEST;
};
struct TRegistroD161 : Reg<TRegistroD160, "D161"> {  // local of collection and delivery
    Texto IND_CARGA{u"0"}, CNPJ_COL, IE_COL, COD_MUN_COL, CNPJ_ENTG, IE_ENTG, COD_MUN_ENTG;
};
struct TRegistroD162 : Reg<TRegistroD160, "D162"> {  // identification of the documents carried
    Texto COD_MOD, SER, NUM_DOC; Data DT_DOC; Valor VL_DOC, VL_MERC; Inteiro QTD_VOL; Valor PESO_BRT, PESO_LIQ;
};
struct TRegistroD170 : Reg<TRegistroD100, "D170"> {  // multimodal transport complement
    Texto COD_PART_CONSG, COD_PART_RED, COD_MUN_ORIG, COD_MUN_DEST, OTM, IND_NAT_FRT{u"0"}; Valor VL_LIQ_FRT, VL_GRIS, VL_PDG;
    Valor VL_OUT, VL_FRT; Texto VEIC_ID, UF_ID;
};
struct TRegistroD180 : Reg<TRegistroD100, "D180"> {  // modes of a multimodal transport
    Texto NUM_SEQ, IND_EMIT{u"0"}, CNPJ_EMIT, UF_EMIT, IE_EMIT, COD_MUN_ORIG, CNPJ_CPF_TOM, UF_TOM, IE_TOM, COD_MUN_DEST, COD_MOD;
    Texto SER, SUB, NUM_DOC; Data DT_DOC; Valor VL_DOC;
};
struct TRegistroD190 : Reg<TRegistroD100, "D190"> {  // analytical summary of the document
    Texto CST_ICMS, CFOP; Valor ALIQ_ICMS, VL_OPR, VL_BC_ICMS, VL_ICMS, VL_RED_BC; Texto COD_OBS;
    void confere(TFiscSPED& a) override;
};
struct TRegistroD195 : Reg<TRegistroD100, "D195"> {  // observation of the document
    Texto COD_OBS, TXT_COMPL;
};
struct TRegistroD197 : Reg<TRegistroD195, "D197"> {  // adjustment coming from the document
    Texto COD_AJ, DESCR_COMPL_AJ, COD_ITEM; Valor VL_BC_ICMS; ValorDe<6, 2> ALIQ_ICMS; Valor VL_ICMS, VL_OUTROS;
};

struct TRegistroD300 : Reg<TRegistroD001, "D300"> {  // daily summary of passenger tickets
    Texto COD_MOD, SER, SUB, NUM_DOC_INI, NUM_DOC_FIN, CST_ICMS, CFOP; Valor ALIQ_ICMS; Data DT_DOC; Valor VL_OPR, VL_DESC, VL_SERV;
    Valor VL_SEG, VL_OUT_DESP, VL_BC_ICMS, VL_ICMS, VL_RED_BC; Texto COD_OBS, COD_CTA;
};
struct TRegistroD301 : Reg<TRegistroD300, "D301"> {  // cancelled document numbers of the summary
    Texto NUM_DOC_CANC;
};
struct TRegistroD310 : Reg<TRegistroD300, "D310"> {  // summary by municipality of origin
    Texto COD_MUN_ORIG; Valor VL_SERV, VL_BC_ICMS, VL_ICMS;
};

struct TRegistroD350 : Reg<TRegistroD001, "D350"> {  // fiscal-printer equipment that issues transport tickets
    Texto COD_MOD, ECF_MOD, ECF_FAB, ECF_CX;
};
struct TRegistroD355 : Reg<TRegistroD350, "D355"> {  // reduction Z of the equipment
    Data DT_DOC; Inteiro CRO{3}, CRZ{6}, NUM_COO_FIN{6}; Valor GT_FIN, VL_BRT;
};
struct TRegistroD360 : Reg<TRegistroD355, "D360"> {  // PIS and COFINS of the reduction Z
    Valor VL_PIS, VL_COFINS;
};
struct TRegistroD365 : Reg<TRegistroD355, "D365"> {  // totals of the reduction Z
    Texto COD_TOT_PAR; Valor VLR_ACUM_TOT; Texto NR_TOT, DESCR_NR_TOT;
};
struct TRegistroD370 : Reg<TRegistroD365, "D370"> {  // summary of the total by municipality of origin
    Texto COD_MUN_ORIG; Valor VL_SERV; Inteiro QTD_BILH; Valor VL_BC_ICMS, VL_ICMS;
};
struct TRegistroD390 : Reg<TRegistroD355, "D390"> {  // analytical summary of the reduction Z
    Texto CST_ICMS, CFOP; Valor ALIQ_ICMS, VL_OPR, VL_BC_ISSQN, ALIQ_ISSQN, VL_ISSQN, VL_BC_ICMS, VL_ICMS; Texto COD_OBS;
};

struct TRegistroD400 : Reg<TRegistroD001, "D400"> {  // daily movement summary
    Texto COD_PART, COD_MOD, COD_SIT{sdRegular}, SER, SUB, NUM_DOC; Data DT_DOC; Valor VL_DOC, VL_DESC, VL_SERV, VL_BC_ICMS, VL_ICMS;
    Valor VL_PIS, VL_COFINS; Texto COD_CTA;
};
struct TRegistroD410 : Reg<TRegistroD400, "D410"> {  // documents of the daily movement
    Texto COD_MOD, SER, SUB, NUM_DOC_INI, NUM_DOC_FIN; Data DT_DOC; Texto CST_ICMS, CFOP; Valor ALIQ_ICMS, VL_OPR, VL_DESC, VL_SERV;
    Valor VL_BC_ICMS, VL_ICMS;
};
struct TRegistroD411 : Reg<TRegistroD410, "D411"> {  // cancelled document numbers of the documents
    Texto NUM_DOC_CANC;
};
struct TRegistroD420 : Como<TRegistroD310, TRegistroD400, "D420"> {};  // daily movement by municipality of origin

struct TRegistroD500 : Reg<TRegistroD001, "D500"> {  // note of communication or telecommunication service
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD, COD_SIT{sdRegular}, SER, SUB, NUM_DOC; Data DT_DOC, DT_A_P;
    Valor VL_DOC, VL_DESC, VL_SERV, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS; Texto COD_INF; OuVazio<Valor> VL_PIS, VL_COFINS;
    Texto COD_CTA, TP_ASSINANTE;
    void confere(TFiscSPED&) override { if (anulado(COD_SIT)) esvazia(VL_DOC, VL_ICMS); }
};
struct TRegistroD510 : Reg<TRegistroD500, "D510"> {  // item of the note
    Texto NUM_ITEM, COD_ITEM, COD_CLASS; ValorDe<0, 3> QTD; Texto UNID; Valor VL_ITEM, VL_DESC; Texto CST_ICMS{3}, CFOP{4};
    Valor VL_BC_ICMS, ALIQ_ICMS, VL_ICMS, VL_BC_ICMS_UF, VL_ICMS_UF; Texto IND_REC{u"0"}, COD_PART; Valor VL_PIS, VL_COFINS;
    Texto COD_CTA;
};
struct TRegistroD530 : Reg<TRegistroD500, "D530"> {  // terminal invoiced
    Texto IND_SERV{u"0"}; Data DT_INI_SERV, DT_FIN_SERV; Texto PER_FISCAL, COD_AREA, TERMINAL;
};
struct TRegistroD590 : Reg<TRegistroD500, "D590"> {  // analytical summary of the note
    Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS; Valor VL_OPR, VL_BC_ICMS, VL_ICMS, VL_BC_ICMS_UF, VL_ICMS_UF, VL_RED_BC;
    Texto COD_OBS;
};

void recusaNoPerfilA(TFiscSPED& a, const Registro& registro);

struct TRegistroD600 : Reg<TRegistroD001, "D600"> {  // consolidation of the services provided
    Texto COD_MOD, COD_MUN{7}, SER{4}; Inteiro SUB{3}, COD_CONS{2}, QTD_CONS; Data DT_DOC; Valor VL_DOC, VL_DESC, VL_SERV;
    Valor VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS, VL_PIS, VL_COFINS;
    void lista(TFiscSPED& a) override { recusaNoPerfilA(a, *this); }
};
struct TRegistroD610 : Reg<TRegistroD600, "D610"> {  // item of the consolidation
    Inteiro COD_CLASS; Texto COD_ITEM; ValorDe<0, 3> QTD; Texto UNID; Valor VL_ITEM;
    void lista(TFiscSPED& a) override { recusaNoPerfilA(a, *this); }
};
struct TRegistroD690 : Como<TRegistroD590, TRegistroD600, "D690"> {  // analytical summary of the consolidation
    void lista(TFiscSPED& a) override { recusaNoPerfilA(a, *this); }
};

struct TRegistroD695 : Reg<TRegistroD001, "D695"> {  // consolidation of the documents issued with a digital key
    Texto COD_MOD, SER; Inteiro NRO_ORD_INI{9}, NRO_ORD_FIN{9}; Data DT_DOC_INI, DT_DOC_FIN; Texto NOM_MEST, CHV_COD_DIG;
};
struct TRegistroD696 : Como<TRegistroD590, TRegistroD695, "D696"> {};  // analytical summary of the consolidation
struct TRegistroD697 : Reg<TRegistroD696, "D697"> {  // breakdown by state of destination
    Texto UF{2}; Valor VL_BC_ICMS, VL_ICMS;
};

struct TRegistroD700 : Reg<TRegistroD001, "D700", desde(vlVersao116)> {  // electronic communication invoice
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD{2}, COD_SIT{sdRegular}, SER, NUM_DOC{9}; Data DT_DOC, DT_E_S;
    Valor VL_DOC, VL_DESC, VL_SERV, VL_SERV_NT, VL_TERC, VL_DA, VL_BC_ICMS, VL_ICMS; Texto COD_INF; OuVazio<Valor> VL_PIS, VL_COFINS;
    Texto CHV_DOCe; Antes<Texto, ate(vlVersao117), 0> FIN_DOCe{1}; Texto TIP_FAT{u"0"}, COD_MOD_DOC_REF, CHV_DOCe_REF, HASH_DOC_REF;
    Texto SER_DOC_REF, NUM_DOC_REF, MES_DOC_REF, COD_MUN_DEST;
    Se v118{desde(vlVersao118)}; OuVazio<Valor> DED;
    void confere(TFiscSPED& a) override;
};
struct TRegistroD730 : Reg<TRegistroD700, "D730"> {  // analytical summary of the invoice
    Texto CST_ICMS{3}, CFOP{4}; ValorDe<6, 2> ALIQ_ICMS; Valor VL_OPR, VL_BC_ICMS, VL_ICMS, VL_RED_BC; Texto COD_OBS;
};
struct TRegistroD731 : Reg<TRegistroD730, "D731"> {  // poverty fund of the summary
    Valor VL_FCP_OP;
};
struct TRegistroD735 : Reg<TRegistroD700, "D735"> {  // observation of the invoice
    Texto COD_OBS, TXT_COMPL;
};
struct TRegistroD737 : Como<TRegistroD197, TRegistroD735, "D737"> {};  // adjustment coming from the invoice

struct TRegistroD750 : Reg<TRegistroD001, "D750", desde(vlVersao116)> {  // consolidation of communication invoices
    Texto COD_MOD{2}, SER; Data DT_DOC; Valor QTD_CONS; Texto IND_PREPAGO{u"0"}; Valor VL_DOC, VL_SERV, VL_SERV_NT, VL_TERC, VL_DESC;
    Valor VL_DA, VL_BC_ICMS, VL_ICMS, VL_PIS, VL_COFINS;
    Se v118{desde(vlVersao118)}; OuVazio<Valor> DED;
    void confere(TFiscSPED& a) override { if (a.vale(desde(vlVersao118))) esvazia(VL_PIS, VL_COFINS); }
};
struct TRegistroD760 : Como<TRegistroD730, TRegistroD750, "D760"> {};  // analytical summary of the consolidation
struct TRegistroD761 : Reg<TRegistroD760, "D761"> {  // poverty fund of the summary
    Valor VL_FCP_OP;
};
// clang-format on

}  // namespace sped::fiscal
