#pragma once

#include "platform/base/tabela.h"

namespace pagar {

// What a period holds. Without `negocios` only the entries count.
struct MovimentoDoPeriodo {
    Tabela lancamentos;  // by account and direction: CONTA, DESCRICAO, DC, VALOR, CATEGORIA (its number and name), NOME_GRUPO
    Tabela pagamentos;   // of the cash sales, by form, less the change: CODIGO, DESCRICAO, VALOR
    Linha negocios;      // VENDAS, RECEBIDO, CUSTO (of the cash sales), COMPRAS_PAGAS (by bills), and those without bills: COMPRAS,
                         // COMPRAS_PRODUTOS, COMPRAS_A_VISTA
    Tabela aPrazo = {};  // the sales with instalments of which something was paid: CUSTO, TOTAL, PAGO (without interest)
};

// The cash movement by the levels of the cost-centre chart. A group and its lines share GRUPO.
struct Demonstrativo {
    Tabela categorias, grupos, linhas;
    Currency resultadoOperacional = {}, subtotal = {};
    Currency vendas = {}, custo = {}, receitas = {}, despesas = {};
};

Demonstrativo demonstrativoDe(const MovimentoDoPeriodo& movimento);

}  // namespace pagar
