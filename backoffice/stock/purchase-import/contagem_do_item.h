#pragma once

#include "platform/base/valor.h"

namespace estoque {

// One of an item's two counts, _COM or _TRIB, and how many of our units each of these is.
struct Contagem {
    QString lado;
    Currency fator;
};

// The item is one of a NotaDoFornecedor. The product has QUANT_UNIDADE_ENTRADA, UNIDADE_ENTRADA, UNIDADE_SAIDA_PRO, PRODUTO_PESADO_PRO,
// PRECO_CUSTO and VALOR_PRO. A factor that was corrected for this invoice is not doubted, however odd the price that it leads to.
Contagem contagemDoItem(const Linha& item, const Linha& produto, bool fatorCorrigido);

// Litres and kilos say how much is in the package that the till sells.
bool tributadaPorMedida(const Linha& item);

bool mesmaUnidade(const Valor& uma, const Valor& outra);  // however it is written

}  // namespace estoque
