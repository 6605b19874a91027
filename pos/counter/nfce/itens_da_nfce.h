#pragma once

#include "documento_nfce.h"

namespace pos {

// The items with their taxes, the delivery fee and their shares of the sale's discount. They add up to what the coupon charged.
std::vector<TDetCollectionItem> itensDaNFCe(const DadosDaNFCe& dados, const TEmit& emitente);

}  // namespace pos
