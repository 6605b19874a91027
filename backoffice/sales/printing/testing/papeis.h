#pragma once

#include "core/forms/testing/usuario.h"
#include "platform/testing/guarda.h"

struct Papeis : Impressos {
    // The text of the last printout, which stays in build/artifacts/sales under that name.
    QString guarda(const QString& nome) const { return ::guarda(*this, "sales/" + nome); }
};
