#pragma once

#include "platform/base/numeros.h"

struct DescontoDoItem {
    Currency percentual, valor, liquido;
};

// From whichever of the two the clerk typed. What cannot be granted fails, with the text for him.
DescontoDoItem descontoPeloPercentual(Currency bruto, Currency percentual);
DescontoDoItem descontoPeloValor(Currency bruto, Currency valor);
