#pragma once

class QKeyEvent;

namespace pos {

// For a window's `tecla`: Alt+M, or Alt with the keypad's minus, opens the fiscal menu while nothing is being sold.
// False for any other key, and in a program without that menu.
bool teclaDoMenuFiscal(const QKeyEvent& evento);

}  // namespace pos
