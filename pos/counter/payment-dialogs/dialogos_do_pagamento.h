#pragma once

#include "pos/core/venda_aberta.h"

// What some payment forms need beyond their amount. Each takes the sale it works on, which need not be the counter's.
namespace pos {

// Both list what the sale has already and propose the rest of the total. The client typed there becomes the sale's.
bool LancaCheques(VendaAberta& venda, Currency total);  // false when they miss the total and the cashier does not accept that
// False when its window could not open, or led back to the payment. Leaving it otherwise says that no more cards are noted.
bool LancaCartoes(VendaAberta& venda, Currency total);

// Client, sale type and instalments. False when it was given up: the sale then has no instalments.
// An order sale has no down payment, and its instalments may always be changed.
bool LancaParcelas(VendaAberta& venda, Currency total, bool pedido = false);

struct DadosDoCartao {
    QString sBandeira = "99", sCodigo = "";
};
DadosDoCartao ShowDadosCartaoPOS(Currency valor, const QString& forma);

}  // namespace pos
