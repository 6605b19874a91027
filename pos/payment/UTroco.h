#pragma once

#include "numeros.h"

class QWidget;

namespace pos {

void MostraTroco(Currency troco, QWidget* sobre);

}  // namespace pos
