#pragma once

#include "core/forms/testing/linhas.h"

inline Currency saldoDe(int produto, int local = 1) {
    return leValor("SELECT ESTOQUE FROM ESTOQUE WHERE COD_PRO = :P AND COD_EMP = :CODEMP AND CODIGO_LOCAL_ESTOQUE = :L",
        {{"P", produto}, {"L", local}})
        .moeda();
}

// How many balances differ from the sum of their movements.
inline int saldosDivergentes() {
    return leTabela(
        "SELECT 1 FROM (SELECT COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE, ESTOQUE QUANT FROM ESTOQUE UNION ALL "
        "SELECT COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE, -QUANT FROM MOVIMENTOS_ESTOQUE) "
        "GROUP BY COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE HAVING SUM(QUANT) <> 0")
        .tamanho();
}
