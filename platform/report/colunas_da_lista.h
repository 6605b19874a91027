#pragma once

#include "gabarito.h"

namespace bandas {

// The same template with its <coluna> elements written out as heading, row and totals bands.
No comColunasEmBandas(No raiz);

}  // namespace bandas
