#pragma once

#include "core/forms/ficha.h"

// In bold: red when it calls for attention, else blue.
inline void destaca(Campo& campo, bool alerta) {
    const QString regra = "font-weight: bold; color: " + (alerta ? vermelho : azul).name();
    if (campo.controle()->styleSheet() != regra) campo.controle()->setStyleSheet(regra);
}

// A balance that says by its colour too whether credit is left.
inline void mostraSaldo(TCurrencyEdit& campo, Currency saldo) {
    campo = saldo;
    destaca(campo, saldo < 0);
}
