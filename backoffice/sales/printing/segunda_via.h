#pragma once

#include "recibo.h"

namespace vendas {

// The amount on an item's line: before its discount, which then follows as a negative one, or after it.
enum class ValorDoItem { Bruto, Liquido };

Recibo segundaVia(int venda, ValorDoItem valor);
void imprimeSegundaVia(int venda, ValorDoItem valor);  // asks first

// In the preview or on continuous paper, as the workstation is set.
void imprimeNaMatricial(Recibo recibo);

}  // namespace vendas
