#pragma once

#include <vector>

#include "platform/base/valor.h"

// What the table board asks of the counter. Client, lines, advances and the data of the check are read from the account itself.
namespace pos {

struct ItemEscolhido {
    int ordem = 0, produto = 0;  // of the account's line, as it was listed
    Currency quantidade = {};
};

// As the windows hand them on.
Linha emLinha(const std::vector<ItemEscolhido>& itens);
std::vector<ItemEscolhido> itensEscolhidos(const Linha& linha);

// Both show the sale screen and return when it has closed; the account may then be sold, cancelled or as it was.
// They refuse by themselves an account that is closed or that another register is receiving.
void recebeConta(int conta, Currency taxaDeEntrega = {});
void recebeItensDaConta(int conta, const std::vector<ItemEscolhido>& itens);  // one of quantity 0 is not sold

// The account of the sale that this register left unfinished, or 0. `recebeConta` resumes that sale, also one of picked items.
int contaDaVendaInacabada();

// The bill of a room that has just been sold. The hotel's windows set it, since they stand on the counter.
inline void (*imprimeContaDoQuarto)(int conta) = nullptr;

}  // namespace pos
