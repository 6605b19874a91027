#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_comuns.h"

// Block I: financial institutions, written only with data or when asked for.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroI001 : Abertura<"I001", desde(20140101)> {
    bool existe(TFiscSPED& a) override { return comDados() || a.blocoPedido() == 'I'; }
};
struct TRegistroI010 : Estabelecimento<TRegistroI001, "I010"> {
    Inteiro IND_ATIV{2}; Texto INFO_COMPL;
};

struct TRegistroI100 : Reg<TRegistroI010, "I100"> {  // consolidated revenues
    Valor VL_REC; Texto CST_PIS_COFINS{u"01"}; Valor VL_TOT_DED_GER, VL_TOT_DED_ESP, VL_BC_PIS; ValorDe<8, 2> ALIQ_PIS; Valor VL_PIS;
    Valor VL_BC_COFINS; ValorDe<8, 2> ALIQ_COFINS; Valor VL_COFINS; Texto INFO_COMPL;
};
struct TRegistroI199 : Processo<TRegistroI100, "I199"> {};
struct TRegistroI200 : Reg<TRegistroI100, "I200"> {  // detail of deductions and exclusions
    Texto NUM_CAMPO{2}, COD_DET{5}; Valor DET_VALOR; Texto COD_CTA, INFO_COMPL;
};
struct TRegistroI299 : Processo<TRegistroI200, "I299"> {};
struct TRegistroI300 : Reg<TRegistroI200, "I300"> {  // composition by account
    Texto COD_COMP; Valor DET_VALOR; Texto COD_CTA, INFO_COMPL;
};
struct TRegistroI399 : Processo<TRegistroI300, "I399"> {};
// clang-format on

}  // namespace sped::contribuicoes
