#pragma once

#include "efd_bloco_0.h"

// Block H: the inventory.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroH001 : Abertura<"H001"> {};

struct TRegistroH005 : Reg<TRegistroH001, "H005"> {  // inventory totals
    Data DT_INV; Valor VL_INV;
    Se v104{desde(vlVersao104) & fimDesde(20120701)}; Texto MOT_INV{miFinalPeriodo};
    Se perfilD{ate(vlVersao103) & noPerfil('D')}; Texto motivoFixo{miDeterminacaoFiscos};
};
struct TRegistroH010 : Reg<TRegistroH005, "H010"> {  // inventory item
    Texto COD_ITEM, UNID; Dec<3> QTD; Dec<6> VL_UNIT; Valor VL_ITEM; Texto IND_PROP{u"0"}, COD_PART, TXT_COMPL, COD_CTA;
    Se de2015{desde(20150101)}; Valor VL_ITEM_IR;
};
struct TRegistroH011 : Reg<TRegistroH010, "H011", desde(20120701)> {  // CNPJ of the item
    Texto CNPJ;
};
struct TRegistroH020 : Reg<TRegistroH010, "H020", desde(vlVersao104) & desde(20120701)> {  // ICMS information of the item
    Texto CST_ICMS; Valor BC_ICMS, VL_ICMS;
};
struct TRegistroH030 : Reg<TRegistroH010, "H030", desde(vlVersao104) & desde(20120701)> {  // tax-substitution amounts of the item
    Dec<6> VL_ICMS_OP, VL_BC_ICMS_ST, VL_ICMS_ST, VL_FCP;
};
// clang-format on

}  // namespace sped::fiscal
