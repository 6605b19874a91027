#pragma once

#include <QTemporaryDir>

#include "platform/database/banco.h"

// A private copy of a template database in a temporary folder, gone with this object. Its contents: database/README.md.
struct BancoDeTeste {
    enum Modelo {
        Novo,          // as installed: user ADM, password "teste"
        Demonstracao,  // the demonstration shop: users ADM ("demo") and CAIXA ("caixa"); its dates count back from today
        Vitrine,       // that shop with rows for every screen to show; no test counts on its figures
    };
    explicit BancoDeTeste(Modelo modelo = Demonstracao);

    // Each in a transaction of its own, committed.
    Valor valor(const QString& sql, const Linha& parametros = {});
    Linha linha(const QString& sql, const Linha& parametros = {});
    Tabela consulta(const QString& sql, const Linha& parametros = {});
    int executa(const QString& sql, const Linha& parametros = {});

    QTemporaryDir pasta;
    Conexao conexao;  // with the session mark
    Banco banco;
};
