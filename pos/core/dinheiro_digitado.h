#pragma once

#include "core/forms/conferencias.h"

namespace pos {

// The check of every field that takes money at the counter; empty when the amount can be meant. A barcode scanned into the field
// lies farther than this above what is expected there: a sale's total, a price, or nothing.
inline QString recusaDoDinheiro(Currency valor, Currency esperado = {}) {
    constexpr Currency excessoImpossivel = 100'000;
    return recusaDoValorAlto(valor - esperado, excessoImpossivel);
}

}  // namespace pos
