#pragma once

class QKeyEvent;
class QObject;

namespace pos {

// For a window's `tecla`: Alt+M, or Alt with the keypad's minus, opens the fiscal menu while nothing is being sold.
// False for any other key, and in a program without that menu.
bool teclaDoMenuFiscal(const QKeyEvent& evento);

// While `dono` lives, the same keys work in the windows that are shared with the other programs, and so know no fiscal menu.
// So does F10, whatever is being sold, in the windows of quotes, pre-sales, orders and deliveries.
void levaMenuFiscalAsJanelasComuns(QObject& dono);

}  // namespace pos
