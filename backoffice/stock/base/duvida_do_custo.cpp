#include "duvida_do_custo.h"

namespace estoque {

QString duvidaDoCusto(Currency unidades, Currency custo, const Linha& produto) {
    const Currency ultimo = produto["PRECO_CUSTO"].moeda(), venda = produto["VALOR_PRO"].moeda();
    if (custo <= 0 || venda <= 0) return {};
    // A kitchen buys what it does not sell, at more than a price that nobody keeps up.
    const bool caro = custo * 2 > std::max(ultimo, venda) * 3;
    const bool barato = custo * 3 < ultimo && venda.arredonda(2) > ultimo.arredonda(2);
    if (!caro && !barato) return {};
    return QString("%1 a R$ %2 (último custo R$ %3, venda R$ %4)")
        .arg(Valor(unidades).texto(), custo.formata(), ultimo.formata(), venda.formata());
}

}  // namespace estoque
