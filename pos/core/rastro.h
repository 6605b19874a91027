#pragma once

#include <QElapsedTimer>
#include <QString>

#include "platform/base/numeros.h"

namespace pos {

// How long each step of a piece of work took, in "log/<nome>.txt". It does nothing unless the program has a folder "log".
class Rastro {
public:
    Rastro(const QString& nome, int venda, Currency total);
    void passo(const QString& terminado);

private:
    void escreve(const QString& linhas);

    QString arquivo_, texto_;
    QElapsedTimer relogio_;
};

}  // namespace pos
