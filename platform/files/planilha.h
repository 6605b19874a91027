#pragma once

#include "platform/base/tabela.h"

struct ColunaDaPlanilha {
    QByteArray campo = {};  // empty leaves the column blank
    QString titulo = {};    // the field's name when empty
};

// An .xlsx workbook of one sheet: blue titles, then a row for each row of the table, in columns as wide as their contents.
// Texts stay texts (leading zeros are kept, nothing becomes a formula); NULL is an empty cell. No columns means all of them.
// `abreParaOUsuario` (programas.h) shows the file.
void gravaPlanilha(
    const QString& arquivo, const Tabela& dados, std::vector<ColunaDaPlanilha> colunas = {}, const QString& nomeDaFolha = {});
