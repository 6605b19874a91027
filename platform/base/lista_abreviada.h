#pragma once

#include <QStringList>

#include "tabela.h"

// "6, 8, 9 e mais 12": for a message or heading that has room for so many.
inline QString listaAbreviada(const QStringList& textos, qsizetype maximo) {
    const QString lista = textos.mid(0, maximo).join(", ");
    return textos.size() > maximo ? lista + QString(" e mais %1").arg(textos.size() - maximo) : lista;
}

// The first rows, each on a line of its own, and how many more there are.
inline QString linhasAbreviadas(const Tabela& todas, int maximo, const std::function<QString(const Linha&)>& texto) {
    QStringList linhas;
    for (int i = 0; i < std::min(todas.tamanho(), maximo); ++i) linhas << texto(todas[i]);
    if (todas.tamanho() > maximo) linhas << QString("e mais %1").arg(todas.tamanho() - maximo);
    return linhas.join('\n');
}
