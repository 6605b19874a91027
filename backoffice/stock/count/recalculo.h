#pragma once

#include <functional>

namespace estoque {

// Sets the current company's balances of a sector's products at one location to the sum of their movements since the sector's start.
// Each product is a transaction, so that the registers go on selling; `depoisDe` is told the code of one now and then.
void recalculaEstoque(int local, int setor, const std::function<void(int produto)>& depoisDe);

// How many of these products have movements at that location from before the sector's start, which the recalculation leaves out.
int produtosComPassado(int local, int setor);

}  // namespace estoque
