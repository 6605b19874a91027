#pragma once

#include "platform/database/banco.h"

namespace vendas {

// The percentage that an item earns. `faixas` are the seller's bands, PORC_DESCONTO and PORC_COMISSAO, by rising discount.
Currency comissaoDoItem(Currency base, const Tabela& faixas, Currency desconto, Currency total);

extern const char faixasDoVendedor[];  // the query of those of :COD_VEND

// One run of the current company for that seller, or for each one when it is 0, over the closed sales that are in no run of his yet.
// All in one transaction; gives the lines of the log.
QStringList geraComissoes(int vendedor, QDate inicio, QDate fim);

}  // namespace vendas
