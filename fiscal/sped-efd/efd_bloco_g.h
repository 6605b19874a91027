#pragma once

#include "efd_bloco_0.h"

// Block G: ICMS credit on fixed assets (CIAP).
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroG001 : Abertura<"G001", desde(20110101)> {};

struct TRegistroG110 : Reg<TRegistroG001, "G110", desde(vlVersao102)> {  // CIAP totals of the period
    Data DT_INI, DT_FIN;
    Se modo{so(vlVersao102)}; Texto MODO_CIAP;
    Se inicial{sempre}; Valor SALDO_IN_ICMS;
    Se saldo{so(vlVersao102)}; Valor SALDO_FN_ICMS;
    Se todos{sempre}; Valor SOM_PARC, VL_TRIB_EXP, VL_TOTAL; Dec<8> IND_PER_SAI; Valor ICMS_APROP, SOM_ICMS_OC;
};
struct TRegistroG125 : Reg<TRegistroG110, "G125"> {  // movement of an asset
    Texto COD_IND_BEM; Data DT_MOV; Texto TIPO_MOV{u"SI"}; Valor VL_IMOB_ICMS_OP, VL_IMOB_ICMS_ST, VL_IMOB_ICMS_FRT;
    Valor VL_IMOB_ICMS_DIF; Inteiro NUM_PARC{3}; Valor VL_PARC_PASS;
    Se v102{so(vlVersao102)}; Valor VL_PARC_APROP;
};
struct TRegistroG126 : Reg<TRegistroG125, "G126", desde(vlVersao103)> {  // instalment detail of the asset for a period
    Data DT_INI, DT_FIN; Inteiro NUM_PARC{3}; Valor VL_PARC_PASS, VL_TRIB_OC, VL_TOTAL; Dec<8> IND_PER_SAI; Valor VL_PARC_APROP;
};
struct TRegistroG130 : Reg<TRegistroG125, "G130"> {  // document of the asset
    Texto IND_EMIT{u"0"}, COD_PART, COD_MOD, SERIE, NUM_DOC, CHV_NFE_CTE; Data DT_DOC;
    Se v113{desde(vlVersao113)}; Texto NUM_DA;
};
struct TRegistroG140 : Reg<TRegistroG130, "G140"> {  // item of the document
    Texto NUM_ITEM{3}, COD_ITEM;
    Se v113{desde(vlVersao113)}; Valor QTDE; Texto UNID; Valor VL_ICMS_OP_APLICADO, VL_ICMS_ST_APLICADO, VL_ICMS_FRT_APLICADO;
    Valor VL_ICMS_DIF_APLICADO;
    void confere(TFiscSPED& a) override;
};
// clang-format on

}  // namespace sped::fiscal
