#pragma once

#include "core/session/sessao.h"

// Every row of every table, and every generator.
inline QStringList retratoDoBanco() {
    QStringList linhas;
    for (const Linha& tabela :
        leTabela("SELECT TRIM(RDB$RELATION_NAME) N FROM RDB$RELATIONS WHERE RDB$SYSTEM_FLAG = 0 AND RDB$RELATION_TYPE = 0"))
        for (const Linha& linha : leTabela("SELECT * FROM " + tabela["N"].texto())) {
            linhas << tabela["N"].texto();
            for (int i = 0; i < linha.tamanho(); ++i) linhas.last() += '|' + linha.em(i).texto();
        }
    for (const Linha& gerador : leTabela("SELECT TRIM(RDB$GENERATOR_NAME) N FROM RDB$GENERATORS WHERE RDB$SYSTEM_FLAG = 0"))
        linhas << gerador["N"].texto() + leValor("SELECT GEN_ID(" + gerador["N"].texto() + ", 0) FROM RDB$DATABASE").texto();
    linhas.sort();
    return linhas;
}
