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

// A balance that says by its colour too whether credit is left.
inline void mostraSaldo(TCurrencyEdit& campo, Currency saldo) {
    campo = saldo;
    const QString regra = "font-weight: bold; color: " + (saldo < 0 ? vermelho : azul).name();
    if (campo.controle()->styleSheet() != regra) campo.controle()->setStyleSheet(regra);
}

}  // namespace pos
