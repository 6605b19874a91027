#pragma once

#include <QString>

// Where tests find their things.
QString pastaDoProjeto();
QString pastaDaCompilacao();
QString programaCompilado(const QString& nome);
QString pastaDosEsquemas();  // empty where the authority's schemas are not at hand

// "build/artifacts/" + nome, its folder made: documents that people and outside checkers look at after the run.
QString artefato(const QString& nome);

// The text of the exception that f throws; empty when it throws none.
template <class F>
QString erroDe(F f) {
    try {
        f();
    } catch (const std::exception& e) {
        return QString::fromUtf8(e.what());
    }
    return {};
}

// Fails with the whole text when it lacks that piece.
#define VERIFICA_TEXTO(expressao, trecho)                            \
    do {                                                             \
        const QString textoLido = expressao;                         \
        QVERIFY2(textoLido.contains(trecho), qPrintable(textoLido)); \
    } while (false)
