#pragma once

#include "pos/documents/quotes/documento.h"

namespace pos {

const Documento& pedido();  // a sale against a hand-written invoice; open until it is paid or cancelled

}  // namespace pos
