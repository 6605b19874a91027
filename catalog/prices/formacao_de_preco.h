#pragma once

#include "platform/base/valor.h"

// All margins and rates are in percent.

// The margin is a share of the price. Without a cost, or with a margin that is not between 0 and 100, there is no price: 0.
Currency precoPelaMargemReal(Currency custo, Currency margem);
inline constexpr char margemImpossivel[] = "A margem sobre o preço de venda tem que ser menor que 100%";

// The mark-up is a share of the cost. Without one of the two there is no price: 0.
Currency precoPelaMarcacao(Currency custo, Currency marcacao);

struct Margens {
    Currency marcacao, margemReal, lucro;
};
Margens margensDoPreco(Currency custo, Currency preco);  // all 0 without a cost or a price

struct AliquotasDaVenda {
    Currency icms = {}, pis = {}, cofins = {}, despesas = {}, csll = {}, ir = {};

    // Of a PRODUTO row with the ALIQUOTA_GRP of its ICMS group. The exemption from PIS and COFINS changes none of them.
    static AliquotasDaVenda doProduto(const Linha& produto);
};

// What the sale of one unit leaves. Each amount is rounded to four decimals before the next step reads it.
struct AnaliseDoPreco {
    Currency creditoIcms, creditoPis, creditoCofins;
    Currency debitoIcms, debitoPis, debitoCofins;
    Currency receitaLiquida, custoLiquido, lucroBruto, despesas, lucroAntesDasProvisoes, csll, ir, lucroLiquido, percentual;
};
AnaliseDoPreco analisaPreco(
    Currency preco, Currency custo, Currency creditoIcms, const AliquotasDaVenda& aliquotas);  // all 0 without a price
