#pragma once

#include "pos/core/dm_pdv.h"

namespace pos {

// Cancels an open pre-sale of the company that no register is selling. With a fiscal printer it is first printed as a coupon,
// which is cancelled and kept as a cancelled sale.
// `junto` runs in the transaction that marks it. After a failure the pre-sale is still open, and no coupon is.
void CupomDePreVendaCancelada(int prevenda, const std::function<void(Transacao&)>& junto = {});

}  // namespace pos
