#include "rateio_da_compra.h"

#include "core/tax/book-record/mercadorias_da_compra.h"

RateioDaCompra rateioDaCompra(const Linha& item) {
    const Currency total = item["TOTAL_ENT"].moeda(), substituicao = item["VALOR_ICMS_SUB"].moeda();
    const Currency acrescimo = item["ACRES_ENT"].moeda(), desconto = item["DESC_ENT"].moeda();
    const Currency mercadorias = total - substituicao - acrescimo + desconto;
    const auto daUnidade = [&](Currency valor, Currency base) -> Currency {
        if (valor <= 0 || base == 0) return 0;
        const Currency taxa = valor * 100 / base;
        return item["VALOR_UNIT_PRO"].decimal() * taxa / 100;
    };
    const Currency quantidade = item.ou("QTD_PRO").moeda();
    const auto doItem = [&](const char* coluna) { return Currency(item[coluna].moeda() / (quantidade > 0 ? quantidade : 1)); };
    // An imported head only sums up its items' discounts; a typed item begins with the head's as its own percentage.
    const bool descontoNosItens = importada(item) || item.ou("PERC_DESC").moeda() > 0;
    return {.frete = item["FRETE_INCLUSO"].sim() ? daUnidade(item["FRETE_ENT"].moeda(), total) : 0,
        .desconto = doItem("VALOR_DESCONTO") + (descontoNosItens ? Currency() : daUnidade(desconto, mercadorias)),
        .acrescimo = doItem("VALOR_ACRESCIMO") + daUnidade(acrescimo, mercadorias),
        .substituicao = item["ICMS_SUB_INCLUSO"].sim() ? daUnidade(substituicao, mercadorias) : 0};
}
