#pragma once

#include "platform/base/valor.h"

// Of a row of ENTRADAS, and one of ITENS_ENTRADA. An absent column is 0.

bool importada(const Linha& entrada);

Currency mercadoriasDoItem(const Linha& item, bool importado);  // before discount and taxes, in cents

// In cents, for the book and for every tax file. A typed item may have only the rate, which then falls on its goods.
Currency ipiDoItem(const Linha& item, bool importado);
