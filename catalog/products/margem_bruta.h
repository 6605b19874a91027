#pragma once

#include "platform/base/numeros.h"

// The gross margin is a mark-up on the cost, in percent. Both need a cost above 0.
inline Currency margemBruta(Currency custo, Currency preco) { return (preco - custo) / custo * 100; }
inline Currency precoPelaMargemBruta(Currency custo, Currency margem) { return custo + custo * margem / 100; }
