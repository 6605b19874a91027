#pragma once

#include "platform/base/valor.h"

namespace receber {

struct Baixa {
    Linha parcela;
    Currency pago, acrescimo, desconto;
};

struct Distribuicao {
    std::vector<Baixa> baixas;  // of the rows that are closed
    Linha incompleta;           // the last one that got money, when it still lacks some
    Currency resto;
};

// Gives the amount out over open rows (LIQUIDO, and their interest in ACRESCIMO), in their order.
// A row that owes something and would get nothing is left out.
Distribuicao distribuiRecebimento(const std::vector<Linha>& parcelas, Currency acrescimo, Currency desconto, Currency recebido);

}  // namespace receber
