#pragma once

#include "platform/base/valor.h"

namespace pos {

// Of a row of `leVenda`. When the answer is lost the row stays as it was, and the same call finishes the work.
void CancelaNFCe(const Linha& venda);
void InutilizaNFCe(const Linha& venda);

// Rows that stand for numbers voided elsewhere, for those that no sale of the company has. Gives how many were made.
int GeraVendasParaInutilizacao(int serie, int inicial, int final);

}  // namespace pos
