#pragma once

#include <utility>
#include <vector>

#include "platform/base/numeros.h"

using ValorPorTipo = std::pair<QString, Currency>;  // of a form of payment; "DN" is cash

// What is not cash pays the sale even without one of the amounts: one is left from a form that was corrected to another.
QString recusaDoExcesso(const std::vector<ValorPorTipo>& pagamentos, Currency devido);
