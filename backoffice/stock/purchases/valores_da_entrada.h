#pragma once

#include <span>

#include "core/tax/book-record/mercadorias_da_compra.h"
#include "platform/base/tabela.h"

// The arithmetic of a purchase. An entry is a row of ENTRADAS, an item one of ITENS_ENTRADA, where an absent amount is 0; what is
// computed comes back as the columns to write.
//
// An entry keeps the convention it was born with:
//                typed                          imported
//   QTDUND_ENT   stock units in a purchase unit purchase units
//   PERC_BCR     the reduced ICMS rate          the percentage taken off the base
//   PERC_ST      the ST rate                    a margin
//   VALOR_TOTAL  without IPI                    with IPI
// QTD_PRO, VALOR_UNIT_PRO and CUSTO are in stock units in both.
namespace estoque {

using ::importada, ::mercadoriasDoItem;

inline Currency fatorOuUm(Currency fator) { return fator > 0 ? fator : Currency(1); }

// What the head spreads over its items, as percentages of the products total; 0 without that total.
struct TaxasDaEntrada {
    Currency frete = {}, subTrib = {}, acres = {}, desc = {};
    bool custoSemDesconto = false;
};
TaxasDaEntrada BuscaTaxas(const Linha& entrada);

// Of one stock unit. A typed ST or IPI amount holds over its percentage. An item without quantity is refused.
Currency CalculaCusto(const TaxasDaEntrada& taxas, const Linha& item);

// The same of an imported item, by what its supplier charged: the rates of our own taxation are not his. Goods that are given away by a
// discount have no cost, unless the entry's costs leave discounts out: then they cost what the same goods do that were paid for.
Currency custoNaNota(const Linha& entrada, const Linha& item, std::span<const Linha> itens = {});

// CUSTO, VALOR_TOTAL, BASE_CALCULO, VALOR_ICMS. The item has TIPO_GRP, the type of its ICMS group.
Linha valoresDoItemDigitado(const TaxasDaEntrada& taxas, const Linha& item);

// The head's ICMS-ST as a recalculation spreads it: over the items whose TIPO_GRP is "ST" alone.
struct SubstituicaoDosItens {
    Currency taxa = {};
    bool digitada = false;  // the items' own amounts make up the head's
};
SubstituicaoDosItens substituicaoDosItens(const Linha& entrada, const Tabela& itens);

// CUSTO, FRETE, PERC_ST, VALOR_SUB_TRIBUTARIA, VALOR_TOTAL, BASE_CALCULO and VALOR_ICMS. The item has TIPO_GRP. Taxes that were typed in R$
// stay, but for an ICMS-ST that differs from what the head has for the items of its own groups.
Linha recalculoDoItemDigitado(const Linha& entrada, const SubstituicaoDosItens& daNota, const Linha& item);

// CUSTO and FRETE. An item without a cost, as a bonus, gets none.
Linha recalculoDoItemImportado(const Linha& entrada, const Linha& item, std::span<const Linha> itens = {});

struct CompraImportada {
    Currency mercadorias;  // the invoice's value of the line, before its discount
    bool destacaIcms;      // its CFOP does
    bool noEstado;         // the supplier is
};

// From QTD_PRO, VALOR_DESCONTO, PERC_ICMS, PERC_BCR, PERC_ST, PERC_IPI, ALIQ_PIS and ALIQ_COFINS: VALOR_UNIT_PRO, PERC_DESC,
// BASE_CALCULO, VALOR_ICMS, BC_ST, VALOR_SUB_TRIBUTARIA, VALOR_IPI, VALOR_PIS, VALOR_COFINS and VALOR_TOTAL, each as its column holds it.
Linha valoresDoItemImportado(const Linha& item, const CompraImportada& compra);

// Of an imported item whose unit value becomes this one: what the invoice charged on top stays in proportion, and a bonus has none.
Currency custoDoItemAlterado(const Linha& guardado, Currency unitario);

// IPI_NA_NOTA and ST_NA_NOTA of an imported item whose goods come to another sum now, or fewer pieces would bear the taxes of all.
Linha cobradoNoItemAlterado(const Linha& guardado, Currency mercadorias);

}  // namespace estoque
