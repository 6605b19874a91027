#pragma once

#include "documento_nfce.h"

namespace pos {

// All but number, series, moment and emission type, from the sale's own rows: never from DM.venda, which may be another sale.
// The payments are those of the close under way, else those of the closed sale.
DadosDaNFCe leDadosDaNFCe(int venda);

}  // namespace pos
