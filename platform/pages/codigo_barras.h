#pragma once

#include "pagina.h"

namespace papel {

// The symbol with its quiet zones, a module being one unit wide. Kinds: 128, 128A, 128C, ean13, ean8, i25, qr.
// Data that the kind cannot carry fails with the reason.
struct CodigoDeBarras {
    CodigoDeBarras(const QString& tipo, const QString& dados);

    Barras barras;
    QString legenda;  // with the check digit, where one was added
};

}  // namespace papel
