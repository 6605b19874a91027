#pragma once

#include <QString>

namespace pos {

// The gerencial report that this register has for "OS", "ORCAMENTO" or "MESA", spelt so; 1 for any other kind.
int IndiceRelGerencial(const QString& tipo);

}  // namespace pos
