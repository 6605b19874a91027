#pragma once

#include <QStringList>
#include <optional>

#include "platform/base/numeros.h"

namespace pos {

// What the cashier typed or scanned: "P" before the code asks for the price, "Q" (also after a "P") for the quantity.
struct CodigoDigitado {
    QString codigo;
    bool bInformaPreco = false, bInformaQuantidade = false;
    QString lido = {};  // the code before the register filled it with zeros
};

CodigoDigitado leCodigoDigitado(const QString& texto);

// "2", the product's code, five digits of grams or cents at positions 8 to 12, a check digit.
struct EtiquetaDeBalanca {
    QString produto;  // without its leading zeros
    int numero = 0;

    Currency peso() const { return Decimal(numero, 3); }
    Currency preco() const { return Decimal(numero, 2); }
};

std::optional<EtiquetaDeBalanca> leEtiqueta(const QString& codigo, int iTamCodBalanca);

}  // namespace pos
