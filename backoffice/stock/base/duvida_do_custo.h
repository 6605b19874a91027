#pragma once

#include "platform/base/valor.h"

namespace estoque {

// "15 a R$ 54,00 (último custo R$ 5,29, venda R$ 6,93)", where so many stock units at such a cost were probably counted in another unit;
// empty where the cost fits. The product has PRECO_CUSTO and VALOR_PRO.
QString duvidaDoCusto(Currency unidades, Currency custo, const Linha& produto);

}  // namespace estoque
