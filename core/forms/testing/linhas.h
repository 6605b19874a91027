#pragma once

#include "core/session/sessao.h"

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
