/*
 * Works out the money columns of a purchase's items: total, ICMS, substitution tax, freight share
 * and unit cost. Head amounts become percentages of the products total, and these rates feed the
 * cost of each item. Typed items take a tax from its amount or else its rate, while imported ones
 * are costed on the tax amounts of the note. Recalculating typed items needs substituicaoDosItens
 * run first over the whole list, since its result decides how each item's ST is treated. Nothing
 * is stored here: results go back as columns or amounts.
 */
#include "valores_da_entrada.h"

#include <ranges>

#include "core/session/recusa.h"

namespace estoque {
namespace {

Currency de(const Linha& linha, const char* coluna) { return linha.ou(coluna).moeda(); }

Currency porCento(const Decimal& valor, Currency taxa) { return valor * taxa / 100; }

// Zero when either side is zero or negative, which also keeps the division from meeting a zero
// total. 50 of 200 gives 25.
Currency percentualDe(Currency parte, Currency todo) { return parte > 0 && todo > 0 ? Currency(parte * 100 / todo) : Currency(); }

Decimal bruto(const Linha& item) { return de(item, "QTD_PRO") * de(item, "VALOR_UNIT_PRO"); }

// A tax of the whole item: what was typed in R$ holds over its rate, which falls on the gross value.
Currency impostoDoItem(const Linha& item, const char* valor, const char* aliquota) {
    return de(item, valor) > 0 ? de(item, valor) : porCento(bruto(item), de(item, aliquota));
}

// Rounding comes before the comparison, so a remainder of 0.004 still counts as fully discounted.
bool dadoPorDesconto(const Linha& item) { return Currency(mercadoriasDoItem(item, true) - de(item, "VALOR_DESCONTO")).arredonda(2) <= 0; }

bool doTipo(const Linha& item, const char* tipo) { return item["TIPO_GRP"].texto().trimmed() == tipo; }

Linha valorEIcms(const TaxasDaEntrada& taxas, const Linha& item, Currency substituicao) {
    const Currency semSubstituicao =
        bruto(item) - de(item, "VALOR_DESCONTO") + de(item, "VALOR_ACRESCIMO") + porCento(bruto(item), taxas.acres);
    const Currency aliquota = de(item, "PERC_ICMS"), reduzida = de(item, "PERC_BCR");
    Currency base;
    // PERC_BCR acts here as the effective rate: 1000 at 18 with 12 gives a base of 666.67, whose
    // 18% is 120, or 12% of the value. valoresDoItemImportado reads the same column as a
    // percentage taken off the base.
    if (!doTipo(item, "SN") && aliquota > 0) base = reduzida > 0 ? Currency(semSubstituicao * reduzida / aliquota) : semSubstituicao;
    return {{"VALOR_TOTAL", semSubstituicao + substituicao}, {"BASE_CALCULO", base}, {"VALOR_ICMS", porCento(base, aliquota)}};
}

// Its share, whether the costs include the freight or not.
Currency freteDoItem(const Linha& entrada, const Decimal& mercadorias) {
    const Currency produtos = de(entrada, "TOTAL_PRODUTOS");
    return produtos > 0 ? Currency(de(entrada, "FRETE_ENT") / produtos * mercadorias) : 0;
}

}  // namespace

TaxasDaEntrada BuscaTaxas(const Linha& entrada) {
    const auto taxa = [&](const char* coluna) { return percentualDe(de(entrada, coluna), de(entrada, "TOTAL_PRODUTOS")); };
    // Freight and ST enter the rates only when the head marks them as included; the surcharge
    // needs no such mark.
    return {.frete = entrada.ou("FRETE_INCLUSO").sim() ? taxa("FRETE_ENT") : 0,
        .subTrib = entrada.ou("ICMS_SUB_INCLUSO").sim() ? taxa("VALOR_ICMS_SUB") : 0,
        .acres = taxa("ACRES_ENT"),
        .desc = taxa("DESC_ENT"),
        .custoSemDesconto = entrada.ou("CUSTO_SEM_DESCONTO").sim()};
}

Currency CalculaCusto(const TaxasDaEntrada& taxas, const Linha& item) {
    const Currency unitario = de(item, "VALOR_UNIT_PRO"), quantidade = de(item, "QTD_PRO");
    // Must stay ahead of the first porUnidade call, which divides by the quantity.
    exige(quantidade > 0, "Digite a quantidade");
    const auto porUnidade = [&](const char* coluna) { return Currency(de(item, coluna) / quantidade); };
    const Currency desconto = taxas.custoSemDesconto ? 0 : porUnidade("VALOR_DESCONTO");
    // Unlike impostoDoItem, a rate falls on the price less discount: price 10, discount 2 a unit
    // and 5% give 0.40, not 0.50. With custoSemDesconto the discount is zero and the full price is
    // taxed.
    const auto imposto = [&](const char* valor, const char* aliquota) {
        return de(item, valor) > 0 ? porUnidade(valor) : porCento(unitario - desconto, de(item, aliquota));
    };
    return unitario + imposto("VALOR_IPI", "PERC_IPI") - desconto + porUnidade("VALOR_ACRESCIMO") + porCento(unitario, taxas.acres) +
           porCento(unitario, taxas.frete) + imposto("VALOR_SUB_TRIBUTARIA", "PERC_ST");
}

Currency custoNaNota(const Linha& entrada, const Linha& item, std::span<const Linha> itens) {
    const TaxasDaEntrada taxas = BuscaTaxas(entrada);
    if (dadoPorDesconto(item)) {
        if (!taxas.custoSemDesconto) return 0;
        // The supplier charged no taxes on it.
        for (const Linha& outro : itens | std::views::reverse)
            if (outro["COD_PRO"] == item["COD_PRO"] && de(outro, "CUSTO") > 0 && !dadoPorDesconto(outro))
                return custoNaNota(entrada, outro);
    }
    const Valor substituicao = entrada.ou("ICMS_SUB_INCLUSO").sim() ? item.ou("ST_NA_NOTA") : 0;
    // Rates are zeroed so that a missing amount means no tax, instead of making CalculaCusto fall
    // back to a percentage.
    return CalculaCusto(taxas, Linha(item).junta({{"PERC_IPI", 0}, {"VALOR_IPI", item.ou("IPI_NA_NOTA")}, {"PERC_ST", 0},
                                   {"VALOR_SUB_TRIBUTARIA", substituicao}}));
}

Linha valoresDoItemDigitado(const TaxasDaEntrada& taxas, const Linha& item) {
    return valorEIcms(taxas, item, impostoDoItem(item, "VALOR_SUB_TRIBUTARIA", "PERC_ST")).poe("CUSTO", CalculaCusto(taxas, item));
}

SubstituicaoDosItens substituicaoDosItens(const Linha& entrada, const Tabela& itens) {
    const Currency daNota = de(entrada, "VALOR_ICMS_SUB");
    Currency mercadorias, digitada;
    for (const Linha& item : itens) {
        if (doTipo(item, "ST")) mercadorias = mercadorias + bruto(item);
        digitada += de(item, "VALOR_SUB_TRIBUTARIA");
    }
    // Head ST of 30 over 600 of gross "ST" goods gives a rate of 5. The second value tells whether
    // the amounts typed on all items, of whatever type, add up exactly to the head's.
    return {percentualDe(daNota, mercadorias), digitada == daNota};
}

Linha recalculoDoItemImportado(const Linha& entrada, const Linha& item, std::span<const Linha> itens) {
    // A saved cost of zero is kept, not worked out again.
    const Currency custo = de(item, "CUSTO") == 0 ? 0 : custoNaNota(entrada, item, itens);
    return {{"CUSTO", custo}, {"FRETE", freteDoItem(entrada, mercadoriasDoItem(item, true))}};
}

Linha recalculoDoItemDigitado(const Linha& entrada, const SubstituicaoDosItens& daNota, const Linha& item) {
    // Without an item that the head's ICMS-ST belongs to, each keeps what it was saved with.
    Linha calculado = item;
    const bool rateada = entrada.ou("ICMS_SUB_INCLUSO").sim() && de(entrada, "VALOR_ICMS_SUB") > 0;
    if (daNota.taxa > 0) {
        const bool emReais = de(item, "VALOR_SUB_TRIBUTARIA") > 0;
        // When the typed amounts already cover the head's ST, an item without one gets rate zero,
        // or the tax would be counted twice. Otherwise every "ST" item takes the shared rate, and
        // items of other types get zero.
        const Currency taxa = doTipo(item, "ST") && (emReais || !daNota.digitada) ? daNota.taxa : 0;
        calculado.poe("PERC_ST", taxa);
        // The former amount would come back when the item is saved again.
        if (emReais && !daNota.digitada) calculado.poe("VALOR_SUB_TRIBUTARIA", porCento(bruto(item), taxa).arredonda(2));
    } else if (!rateada) {
        // The head passes no ST on to the costs, so a saved rate is dropped; an amount typed on
        // the item still counts.
        calculado.poe("PERC_ST", 0);
    }

    const Currency substituicao = impostoDoItem(calculado, "VALOR_SUB_TRIBUTARIA", "PERC_ST");
    const TaxasDaEntrada taxas = BuscaTaxas(entrada);
    // Taxes go in as amounts already worked out on the gross value, so CalculaCusto only divides
    // them by the quantity and doesn't apply the ST rate to the discounted price.
    const Linha paraOCusto = Linha(calculado).junta(
        {{"PERC_ST", 0}, {"VALOR_SUB_TRIBUTARIA", substituicao}, {"VALOR_IPI", impostoDoItem(item, "VALOR_IPI", "PERC_IPI")}});
    return valorEIcms(taxas, item, substituicao)
        .junta({{"CUSTO", CalculaCusto(taxas, paraOCusto)}, {"PERC_ST", calculado.ou("PERC_ST")},
            {"VALOR_SUB_TRIBUTARIA", calculado.ou("VALOR_SUB_TRIBUTARIA")}, {"FRETE", freteDoItem(entrada, bruto(item))}});
}

Linha valoresDoItemImportado(const Linha& item, const CompraImportada& compra) {
    // A negative discount counts as none.
    const Currency quantidade = de(item, "QTD_PRO"), desconto = std::max(de(item, "VALOR_DESCONTO").arredonda(2), Currency());
    const Currency unitario = quantidade > 0 ? Currency(compra.mercadorias / quantidade) : 0;
    const Currency valor = compra.mercadorias - desconto;

    const Currency aliquota = compra.destacaIcms ? de(item, "PERC_ICMS") : 0;
    const Currency base = aliquota > 0 ? Currency(valor - valor * de(item, "PERC_BCR") / 100) : 0;
    const Currency icms = porCento(base, aliquota);

    // PERC_ST is a markup on the ICMS base here, not a tax rate. Base 1000, ICMS 18% and markup 40
    // give an ST base of 1400 and a tax of 252 - 180 = 72. A zero ICMS rate leaves the base, and
    // so the ST, at zero.
    const Currency margem = compra.noEstado ? de(item, "PERC_ST") : 0;
    const Currency baseSt = margem > 0 ? Currency(base + base * margem / 100) : 0;
    const Currency substituicao = margem > 0 ? Currency(baseSt * aliquota / 100 - icms).arredonda(2) : 0;

    const auto imposto = [&](const char* coluna) { return porCento(valor, de(item, coluna)).arredonda(2); };
    const Currency ipi = imposto("PERC_IPI");
    // COFINS is filled only when the item has a PIS rate. The ST comes from the ST base before
    // that is rounded for its column.
    return {{"VALOR_UNIT_PRO", unitario}, {"PERC_DESC", percentualDe(desconto, compra.mercadorias).arredonda(2)}, {"BASE_CALCULO", base},
        {"VALOR_ICMS", icms}, {"BC_ST", baseSt.arredonda(2)}, {"VALOR_SUB_TRIBUTARIA", substituicao}, {"VALOR_IPI", ipi},
        {"VALOR_PIS", imposto("ALIQ_PIS")}, {"VALOR_COFINS", de(item, "ALIQ_PIS") > 0 ? imposto("ALIQ_COFINS") : 0},
        {"VALOR_TOTAL", valor + ipi + substituicao}};
}

Currency custoDoItemAlterado(const Linha& guardado, Currency unitario) {
    const Currency antes = de(guardado, "VALOR_UNIT_PRO"), custo = de(guardado, "CUSTO");
    // Matters when the old price is zero: without it, the last line would give a free item the new
    // price as its cost.
    const bool bonificado = custo == 0 && mercadoriasDoItem(guardado, true) > 0;  // its cent may be nothing to a unit
    if (unitario == antes || bonificado) return custo;
    // Cost keeps its ratio to the price: cost 12 at price 10 becomes 18 at price 15.
    return antes > 0 ? Currency(custo * unitario / antes) : unitario;
}

Linha cobradoNoItemAlterado(const Linha& guardado, Currency mercadorias) {
    const Currency antes = mercadoriasDoItem(guardado, true);
    Linha colunas;
    // No ratio can be drawn from these values, so the result carries no columns at all, rather
    // than zeros.
    if (antes <= 0 || mercadorias <= 0) return colunas;
    // Tax amounts follow the goods value: IPI of 10 on 200 becomes 15 on 300.
    for (const char* imposto : {"IPI_NA_NOTA", "ST_NA_NOTA"}) colunas.poe(imposto, Currency(de(guardado, imposto) * mercadorias / antes));
    return colunas;
}

}  // namespace estoque
