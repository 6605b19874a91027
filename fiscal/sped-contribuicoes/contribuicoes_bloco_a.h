#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block A: service documents.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroA001 : Abertura<"A001"> {};
struct TRegistroA010 : Estabelecimento<TRegistroA001, "A010"> {};

struct TRegistroA100 : Reg<TRegistroA010, "A100"> {  // service document
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_SIT{sdfRegular}, SER, SUB, NUM_DOC, CHV_NFSE; Data DT_DOC, DT_EXE_SERV;
    Valor VL_DOC; Texto IND_PGTO{u"0"}; Valor VL_DESC, VL_BC_PIS, VL_PIS, VL_BC_COFINS, VL_COFINS, VL_PIS_RET, VL_COFINS_RET, VL_ISS;
    void confere(TFiscSPED& a) override;
};
struct TRegistroA110 : Reg<TRegistroA100, "A110"> {  // complementary information
    Texto COD_INF, TXT_COMPL;
};
struct TRegistroA111 : Processo<TRegistroA100, "A111"> {};
struct TRegistroA120 : Reg<TRegistroA100, "A120"> {  // imported service
    Valor VL_TOT_SERV, VL_BC_PIS, VL_PIS_IMP; Data DT_PAG_PIS; Valor VL_BC_COFINS, VL_COFINS_IMP; Data DT_PAG_COFINS;
    Texto LOC_EXE_SERV{u"0"};
};
struct TRegistroA170 : Reg<TRegistroA100, "A170"> {  // item of the document
    Inteiro NUM_ITEM; Texto COD_ITEM, DESCR_COMPL; Valor VL_ITEM, VL_DESC; Texto NAT_BC_CRED, IND_ORIG_CRED{u"0"}, CST_PIS{u"01"};
    Valor VL_BC_PIS; Dec<4> ALIQ_PIS; Valor VL_PIS; Texto CST_COFINS{u"01"}; Valor VL_BC_COFINS; Dec<4> ALIQ_COFINS; Valor VL_COFINS;
    Texto COD_CTA, COD_CCUS;
};
// clang-format on

}  // namespace sped::contribuicoes
