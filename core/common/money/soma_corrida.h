#pragma once

#include "platform/base/numeros.h"

// Turns amounts with fractions of a cent into cents that add up to their rounded sum.
struct SomaCorrida {
    Currency exata;

    Currency parcela(Currency valor) {
        const Currency antes = exata.arredonda(2);
        return (exata += valor).arredonda(2) - antes;
    }
};
