#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block P: the contribution on gross revenue, which left this file with 2025.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroP001 : Abertura<"P001", ate(20241231)> {
    bool existe(TFiscSPED& a) override { return !comDados() || a.linhasEscritas<TRegistro0145>() > 0; }
};
struct TRegistroP010 : Estabelecimento<TRegistroP001, "P010"> {};

struct TRegistroP100 : Reg<TRegistroP010, "P100"> {  // contribution on gross revenue of an activity
    Data DT_INI, DT_FIM; Valor VL_REC_TOT_EST; Texto COD_ATIV_ECON; Valor VL_REC_ATIV_ESTAB, VL_EXC, VL_BC_CONT;
    ValorDe<0, 4> ALIQ_CONT; Valor VL_CONT_APU; Texto COD_CTA, INFO_COMPL;
};
struct TRegistroP110 : Reg<TRegistroP100, "P110"> {  // detail of the assessment
    Texto NUM_CAMPO, COD_DET; Valor DET_VALOR; Texto INF_COMPL;
};
struct TRegistroP199 : Reg<TRegistroP100, "P199"> {  // legal process of the assessment
    Texto NUM_PROC, IND_PROC;
};

struct TRegistroP200 : Reg<TRegistroP001, "P200"> {  // consolidation of the contribution
    Texto PER_REF; Valor VL_TOT_CONT_APU, VL_TOT_AJ_REDUC, VL_TOT_AJ_ACRES, VL_TOT_CONT_DEV; Texto COD_REC;
};
struct TRegistroP210 : Reg<TRegistroP200, "P210"> {  // adjustment of the consolidated contribution
    Texto IND_AJ; Valor VL_AJ; Texto COD_AJ, NUM_DOC, DESCR_AJ; Data DT_REF;
};
// clang-format on

}  // namespace sped::contribuicoes
