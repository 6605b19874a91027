#pragma once

#include <QDate>
#include <vector>

#include "platform/base/numeros.h"

namespace receber {

struct Duplicata {
    int numero, cliente;
    QDate emissao, vencimento;
    Currency valor, totalDaFatura;
    QString referencia;
};

// Fills the pre-printed forms, one a page, and shows the preview. Without any it does nothing.
void imprimeDuplicatas(const std::vector<Duplicata>& duplicatas);

}  // namespace receber
