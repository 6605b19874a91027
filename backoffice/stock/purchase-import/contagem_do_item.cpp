#include "contagem_do_item.h"

#include "backoffice/stock/purchases/valores_da_entrada.h"

namespace estoque {
namespace {

// Suppliers write UND, UNID. or CXA where the shop has UN and CX.
QString unidadeUsual(const Valor& unidade) {
    static const std::pair<QString, QStringList> escritas[] = {{"UN", {"UND", "UNI", "UNID", "UNIDADE"}}, {"CX", {"CXA", "CAIXA"}},
        {"LT", {"L", "LTS", "LITRO", "LITROS"}}, {"KG", {"KGS", "QUILO", "KILO"}}, {"TON", {"T", "TN", "TONELADA"}}};
    const QString nome = unidade.texto().remove(u'.').trimmed().toUpper();
    for (const auto& [usual, outras] : escritas)
        if (outras.contains(nome)) return usual;
    return nome;
}

Currency fatorDe(const Linha& produto) { return fatorOuUm(produto["QUANT_UNIDADE_ENTRADA"].moeda()); }

// The boxes times the factor are the taxable quantity, which is in our unit then.
bool fatorConfere(const Linha& item, const Linha& produto) {
    return Currency(item["QUANT_COM"].moeda() * fatorDe(produto)).arredonda(3) == item["QUANT_TRIB"].moeda().arredonda(3);
}

Contagem pelasUnidades(const Linha& item, const Linha& produto) {
    const Currency fator = fatorDe(produto);
    const Valor &vendida = item["MEDIDA_COM"], &tributada = item["MEDIDA_TRIB"];
    const Valor &deCompra = produto["UNIDADE_ENTRADA"], &deEstoque = produto["UNIDADE_SAIDA_PRO"];
    const bool contadaUmaVez = item["QUANT_COM"] == item["QUANT_TRIB"];
    // Many write UN for a box.
    const bool talvezCaixa = contadaUmaVez && (mesmaUnidade(tributada, "UN") || mesmaUnidade(tributada, deCompra));

    if (fatorConfere(item, produto)) return {"_TRIB", 1};
    if (mesmaUnidade(tributada, deEstoque) && !talvezCaixa) return {"_TRIB", 1};
    if (contadaUmaVez) return {"_COM", fator};
    if (mesmaUnidade(tributada, deCompra) && fator != 1) return {"_TRIB", fator};
    // A factor below 1 is what a kilo or a piece is of our unit, not what a package holds.
    const bool porMedida = tributadaPorMedida(item) && produto["PRODUTO_PESADO_PRO"] != "P";
    if (mesmaUnidade(vendida, deEstoque) || porMedida) return {fator < 1 ? "_TRIB" : "_COM", fator};
    if (mesmaUnidade(deEstoque, "UN") || fator == 1) return {"_TRIB", 1};
    return {mesmaUnidade(vendida, deCompra) ? "_COM" : "_TRIB", fator};
}

}  // namespace

bool mesmaUnidade(const Valor& uma, const Valor& outra) { return unidadeUsual(uma) == unidadeUsual(outra); }

bool tributadaPorMedida(const Linha& item) {
    return item["QUANT_TRIB"] != item["QUANT_COM"] && QStringList{"LT", "KG", "TON"}.contains(unidadeUsual(item["MEDIDA_TRIB"]));
}

Contagem contagemDoItem(const Linha& item, const Linha& produto, bool fatorCorrigido) {
    const Contagem daUnidade = pelasUnidades(item, produto);
    const Currency fator = fatorDe(produto), preco = produto["VALOR_PRO"].moeda(), ultimo = produto["PRECO_CUSTO"].moeda();
    // Without a cost, a quarter of the price stands for it: a restaurant may well sell at four times what it pays.
    const Currency custo = ultimo > 0 ? ultimo : Currency(preco / 4);

    // Ten boxes of 12 are 120, however cheap they were.
    const bool emCaixas = item["QUANT_COM"] == item["QUANT_TRIB"] && mesmaUnidade(item["MEDIDA_COM"], produto["UNIDADE_ENTRADA"]) &&
                          !mesmaUnidade(item["MEDIDA_COM"], produto["UNIDADE_SAIDA_PRO"]);
    const bool certa = fatorCorrigido || (fator != 1 && (fatorConfere(item, produto) || emCaixas));
    // What the import registered is priced at its cost, in cents, which says nothing about what it is sold for.
    if (certa || preco.arredonda(2) <= custo.arredonda(2)) return daUnidade;

    for (const Contagem& contagem : {daUnidade, Contagem{"_COM", 1}, Contagem{"_TRIB", 1}, Contagem{"_COM", fator}}) {
        const Decimal unidades = item[QString("QUANT" + contagem.lado)].moeda() * contagem.fator;
        const Currency valor = item["VALOR_TOTAL"].moeda();
        if (valor * 3 >= unidades * custo && valor * 2 <= unidades * preco * 3) return contagem;
    }
    return daUnidade;
}

}  // namespace estoque
