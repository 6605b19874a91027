#pragma once

#include <QRegularExpression>
#include <QTest>

#include "database/testing/banco_de_teste.h"

// A result as "a|b; c|d": amounts without trailing zeros, NULL as "-".
inline QString emTexto(const Tabela& tabela) {
    static const QRegularExpression zerosFinais(",0*$|(,\\d*[1-9])0+$");
    QStringList linhas;
    for (const Linha& linha : tabela) {
        QStringList celulas;
        for (int i = 0; i < linha.tamanho(); ++i) {
            const Valor& valor = linha.em(i);
            celulas << (valor.nulo() ? "-" : valor.tipo() == Valor::Numero ? valor.texto().replace(zerosFinais, "\\1") : valor.texto());
        }
        linhas << celulas.join('|');
    }
    return linhas.join("; ");
}

// Runs statements separated by ";" and gives what its queries answer, joined by " / ". A failure ends them and answers "! " and its text.
inline QString respostas(Transacao& t, const QString& comandos) {
    QStringList obtidas;
    try {
        for (const QString& trecho : comandos.split(';')) {
            const QString sql = trecho.trimmed();
            if (sql.startsWith("SELECT"))
                obtidas << emTexto(t.consulta(sql));
            else if (!sql.isEmpty())
                t.linha(sql);
        }
    } catch (const ErroBanco& erro) {
        const QMap<ErroBanco::Tipo, QString> nomes{
            {ErroBanco::Recusa, erro.texto()}, {ErroBanco::Duplicado, "duplicado"}, {ErroBanco::EmUso, "em uso"}};
        obtidas << "! " + nomes.value(erro.tipo, erro.motor);
    }
    return obtidas.join(" / ");
}

inline void colunasDosCasos() {
    QTest::addColumn<QString>("comandos");
    QTest::addColumn<QString>("esperado");
}

inline void caso(const char* nome, const QString& comandos, const QString& esperado) { QTest::newRow(nome) << comandos << esperado; }

// The current case, in a transaction that is rolled back.
inline void confereCaso(Banco& banco) {
    QFETCH(QString, comandos);
    QFETCH(QString, esperado);
    Transacao t(banco);
    QCOMPARE(respostas(t, comandos), esperado);
}
