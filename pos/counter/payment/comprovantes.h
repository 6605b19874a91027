#pragma once

#include "pos/core/venda_aberta.h"

namespace pos {

void ImprimePromissoria(const VendaAberta& venda, Currency valor);
void ImprimeContraVale(const VendaAberta& venda, Currency valor);

}  // namespace pos
