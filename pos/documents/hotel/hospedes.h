#pragma once

#include "core/forms/campos.h"

// How many adults, children or babies. A scanned barcode is refused.
struct THospedes : TAlignEdit {
    THospedes(Lugar* lugar, const QString& rotulo, const QString& coluna, Op op = {}) : TAlignEdit(lugar, rotulo, coluna, op) {
        confere([this] { return codigo() > 999 ? "Número de hóspedes inválido" : ""; });
    }
};
