#pragma once

#include "platform/base/tabela.h"

namespace pos {

// For any rows with QUANT, VALOR and CANCELADO; each in cents, as this register charges it.
Currency totalDoItem(const Linha& item);
Currency totalDosItens(const Tabela& itens);  // the live ones

}  // namespace pos
