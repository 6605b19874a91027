#pragma once

#include "core/session/recusa.h"
#include "core/session/sessao.h"

namespace estoque {

// The product lookup of an exit stays open on a product of which nothing is left, unless the company allows it or its stock is not kept.
inline QString recusaSemEstoque(const Linha& produto) {
    if (produto["ESTOQUE"].moeda() > 0 || parametrosDaEmpresa()["SAIDAS_ESTOQUE_NEGATIVO"].sim()) return {};
    return leValor("SELECT 1 FROM PRODUTOS_COM_SALDO WHERE COD_PRO = :COD_PRO", produto).nulo() ? "" : "Produto sem estoque";
}

// Refuses an exit that has left the product below zero, unless the company allows it. Asked after the item was written: it then holds
// the balance's row, so no other station takes the same last unit. A product whose stock is not kept has none to exceed.
inline void exigeSaldoAposASaida(Transacao& t, const Valor& produto, Peca& foco) {
    const Linha valores{{"PRODUTO", produto}, {"EMPRESA", sessao().iEmp}};
    if (t.valor("SELECT SAIDAS_ESTOQUE_NEGATIVO FROM PARAMETROS WHERE COD_EMP = :EMPRESA", valores).sim()) return;
    const Valor saldo = t.valor(
        "SELECT SUM(E.ESTOQUE) FROM PRODUTOS_COM_SALDO P JOIN ESTOQUE E ON E.COD_PRO = P.COD_PRODUTO_ESTOQUE "
        "WHERE P.COD_PRO = :PRODUTO AND E.COD_EMP = :EMPRESA",
        valores);
    exige(saldo.moeda() >= 0, "Produto com estoque negativo", foco);
}

}  // namespace estoque
