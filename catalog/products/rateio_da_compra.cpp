#include "rateio_da_compra.h"

RateioDaCompra rateioDaCompra(const Linha& item) {
    const Currency total = item["TOTAL_ENT"].moeda(), substituicao = item["VALOR_ICMS_SUB"].moeda();
    const Currency acrescimo = item["ACRES_ENT"].moeda(), desconto = item["DESC_ENT"].moeda();
    const Currency mercadorias = total - substituicao - acrescimo + desconto;
    const auto daUnidade = [&](Currency valor, Currency base) -> Currency {
        if (valor <= 0 || base == 0) return 0;
        const Currency taxa = valor * 100 / base;
        return item["VALOR_UNIT_PRO"].decimal() * taxa / 100;
    };
    return {.frete = item["FRETE_INCLUSO"].sim() ? daUnidade(item["FRETE_ENT"].moeda(), total) : 0,
        .desconto = item["VALOR_DESCONTO"].moeda() + daUnidade(desconto, mercadorias),
        .acrescimo = item["VALOR_ACRESCIMO"].moeda() + daUnidade(acrescimo, mercadorias),
        .substituicao = item["ICMS_SUB_INCLUSO"].sim() ? daUnidade(substituicao, mercadorias) : 0};
}
