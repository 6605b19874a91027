#pragma once

#include "platform/base/tabela.h"

// What is told when a document changes to a sale type with other prices: some were agreed, so no item changes by itself. `chave` names the
// document in the table of its items. Empty where it has none, or the products of all have one price and no promotion.
QString avisoDeOutraTabela(const QString& tabelaDosItens, const Linha& chave);
