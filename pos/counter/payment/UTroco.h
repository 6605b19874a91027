#pragma once

#include "platform/base/numeros.h"

class QWidget;

namespace pos {

// Gives the barcode whose scanning closed the window, if that is how it was closed: the next customer's first item.
QString MostraTroco(Currency troco, QWidget* sobre);

}  // namespace pos
