#pragma once

#include "platform/base/valor.h"

// The amounts of a note of our own, from its NOTA_FISCAL row and its ITENS_NOTA_FISCAL rows by ORDEM. An absent column is 0.

Currency brutoDoItem(const Linha& item);  // in cents, as the NF-e states it

// Shares in cents that add up to the amount, by the items' gross values: the authority adds them up again.
std::vector<Currency> rateiaPorItens(Currency valor, const std::vector<Linha>& itens);

// Each item's goods less its discount, plus IPI, ICMS-ST, its poverty fund and its shares of freight, insurance and expenses; they add up
// to the note. Books and tax files take these, never the item's VALOR_TOTAL, which is gross or net by who wrote it.
std::vector<Currency> valoresDaOperacao(const Linha& nota, const std::vector<Linha>& itens);
