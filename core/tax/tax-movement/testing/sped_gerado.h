#pragma once

#include "fiscal/sped-engine/testing/sped_leitor.h"

// Some fields of all records of a type, numbered as the layout does (the type is field 1): "F1 X; C5 Y".
inline QString camposDe(const QString& arquivo, const QString& tipo, const std::vector<int>& campos) {
    QStringList registros;
    for (const QString& linha : linhasDe(arquivo)) {
        const QStringList todos = linha.split('|');
        if (todos.value(1) != tipo) continue;
        QStringList escolhidos;
        for (const int campo : campos) escolhidos << (todos.value(campo).isEmpty() ? "-" : todos[campo]);
        registros << escolhidos.join(' ');
    }
    return registros.join("; ");
}
