#pragma once

#include "core/forms/ficha.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/menu_fiscal.h"

namespace pos {

// A window that works on a sale.
struct TFrmDaVenda : TForm {
    explicit TFrmDaVenda(VendaAberta& venda = DM.venda) : venda(venda) {}
    bool tecla(QKeyEvent& evento) override { return teclaDoMenuFiscal(evento); }

    VendaAberta& venda;
};

}  // namespace pos
