#pragma once

#include <QStringList>

// "6, 8, 9 e mais 12": for a message or heading that has room for so many.
inline QString listaAbreviada(const QStringList& textos, qsizetype maximo) {
    const QString lista = textos.mid(0, maximo).join(", ");
    return textos.size() > maximo ? lista + QString(" e mais %1").arg(textos.size() - maximo) : lista;
}
