#pragma once

#include <vector>

#include "platform/base/numeros.h"

// Shares in cents that add up to the total rounded to cents. None is negative unless the total is.

// In proportion to the weights. When all weights are 0 the first takes all.
std::vector<Currency> rateia(Currency total, const std::vector<Currency>& pesos);

// Who takes the odd cents of equal shares.
enum class Resto { NaUltima, SobraNaPrimeira };  // with SobraNaPrimeira a shortfall still goes to the last

std::vector<Currency> reparte(Currency total, int partes, Resto resto = Resto::NaUltima);

// Of a discount that was promised on a total: goods that the customer leaves take their share along.
Currency parteDoDesconto(Currency desconto, Currency prometidoSobre, Currency subTotal);
