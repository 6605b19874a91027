#pragma once

namespace pos {

// The printer's last coupon and its sale. A sale that has an NFC-e, or of which anything was received, is refused first.
void CancelaUltimoCupom();

// Cancels the sale of a coupon that the printer cancelled just before a failure or a power cut.
void concluiCancelamentoInterrompido();

}  // namespace pos
