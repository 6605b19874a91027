#pragma once

#include "platform/base/tabela.h"

namespace receber {

struct Baixa {
    Linha parcela;
    Currency pago, acrescimo, desconto;
};

struct Distribuicao {
    std::vector<Baixa> baixas;  // of the rows that are closed
    Baixa incompleta;           // the last one that got money, when it still lacks some
    Currency resto;
};

// Gives the amount out over open rows (LIQUIDO, and their interest in ACRESCIMO), in their order.
// A row that owes something and would get nothing is left out.
Distribuicao distribuiRecebimento(const Tabela& parcelas, Currency acrescimo, Currency desconto, Currency recebido);

}  // namespace receber
