#pragma once

namespace pos {

// Advances can be paid by PIX, so the counter needs that payment form and its index at this register. Adds what is missing.
void garanteFormaPix();

}  // namespace pos
