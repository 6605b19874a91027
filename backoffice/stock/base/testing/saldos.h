#pragma once

#include "core/session/sessao.h"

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

// These columns of each row as a screen would show them: "1|2,5; 2|3".
inline QString emTexto(const Tabela& linhas, const QByteArrayList& colunas) {
    QStringList todas;
    for (const Linha& linha : linhas) {
        QStringList celulas;
        for (const QByteArray& coluna : colunas) celulas << linha[coluna].texto().trimmed();
        todas << celulas.join('|');
    }
    return todas.join("; ");
}

// All columns of a query, in the same form.
inline QString gravado(const QString& sql) {
    const Tabela linhas = leTabela(sql);
    return linhas.vazia() ? QString() : emTexto(linhas, linhas[0].nomes());
}
