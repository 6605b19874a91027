#include "formacao_de_preco.h"

Currency precoPelaMargemReal(Currency custo, Currency margem) {
    if (custo <= 0 || margem <= 0 || margem >= 100) return 0;
    return custo / (1 - margem / 100);
}

Currency precoPelaMarcacao(Currency custo, Currency marcacao) {
    if (custo <= 0 || marcacao <= 0) return 0;
    return custo + custo * marcacao / 100;
}

Margens margensDoPreco(Currency custo, Currency preco) {
    if (custo <= 0 || preco <= 0) return {};
    const Currency lucro = preco - custo;
    return {.marcacao = lucro * 100 / custo, .margemReal = lucro * 100 / preco, .lucro = lucro};
}

AliquotasDaVenda AliquotasDaVenda::doProduto(const Linha& produto) {
    return {.icms = produto["ALIQUOTA_GRP"].moeda(),
        .pis = produto["ALIQUOTA_PIS"].moeda(),
        .cofins = produto["ALIQUOTA_COFINS"].moeda(),
        .despesas = produto["ALIQUOTA_OUTRAS"].moeda(),
        .csll = produto["ALIQUOTA_CSLL"].moeda(),
        .ir = produto["ALIQUOTA_IR"].moeda()};
}

AnaliseDoPreco analisaPreco(Currency preco, Currency custo, Currency creditoIcms, const AliquotasDaVenda& aliquotas) {
    AnaliseDoPreco analise;
    if (preco <= 0) return analise;
    analise.creditoIcms = creditoIcms;
    analise.creditoPis = custo * aliquotas.pis / 100;
    analise.creditoCofins = custo * aliquotas.cofins / 100;
    analise.debitoIcms = preco * aliquotas.icms / 100;
    analise.debitoPis = preco * aliquotas.pis / 100;
    analise.debitoCofins = preco * aliquotas.cofins / 100;
    analise.receitaLiquida = preco - analise.debitoIcms - analise.debitoPis - analise.debitoCofins;
    analise.custoLiquido = custo - analise.creditoIcms - analise.creditoPis - analise.creditoCofins;
    analise.lucroBruto = analise.receitaLiquida - analise.custoLiquido;
    analise.despesas = preco * aliquotas.despesas / 100;
    analise.lucroAntesDasProvisoes = analise.lucroBruto - analise.despesas;
    analise.csll = analise.lucroAntesDasProvisoes * aliquotas.csll / 100;
    analise.ir = analise.lucroAntesDasProvisoes * aliquotas.ir / 100;
    analise.lucroLiquido = analise.lucroAntesDasProvisoes - analise.csll - analise.ir;
    analise.percentual = analise.lucroLiquido / preco * 100;
    return analise;
}
