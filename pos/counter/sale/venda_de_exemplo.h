#pragma once

#include "pos/core/dm_pdv.h"

// For the pictures of the screens and for tests, on the demonstration shop.
namespace pos {

struct ItemDeExemplo {
    int produto;
    Currency quantidade = 1;
    Currency desconto = {};
    std::optional<Currency> preco = {};  // the product's own, unless given
};

void caixaDeExemplo();  // DM loaded anew for the register of sessao(), and its day open

// Opens a sale with these items in DM.venda, as the sale screen would; one that was open is cancelled. Gives its code.
// Without arguments: rice, 2 beans and coffee, 63,80 in all.
int vendaDeExemplo(const std::vector<ItemDeExemplo>& itens = {{1}, {2, 2}, {4}});

void pagaExemplo(int forma, Currency valor);  // registers a payment as the payment window would

}  // namespace pos
