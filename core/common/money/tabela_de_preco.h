#pragma once

#include "platform/base/tabela.h"

// What is told when a document changes to a sale type with other prices: some were agreed, so no item changes by itself. Empty while it
// has none.
QString avisoDeOutraTabela(bool outraTabela, const Tabela& itens);
