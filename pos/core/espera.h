#pragma once

#include "core/forms/UStatusNfe.h"

namespace pos {

// The wait window: in front, painted at once, gone with its scope. `mostra` changes its text.
struct Espera : TFrmStatusNfe {
    explicit Espera(const QString& texto = "Aguarde...") { mostra(texto); }
};

}  // namespace pos
