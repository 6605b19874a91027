/*
 * Turns the counter's sales into fiscal records along two paths. For family 60, mapas walks the
 * maps of the period, filters the sales of each map once and hands that list to the daily records
 * and to the monthly sums, which go out after the last map. For family 61, the model 02 sales are
 * read apart and summed by day and by product. Product sums sit in ordered containers keyed by
 * file code and by situation or month, so their records come out in that order. Map totals and
 * items take their situation from the same function and so agree in spelling.
 */
#include "platform/base/texto.h"
#include "sintegra.h"

// The records of the counter's sales: families 60 and 61.
namespace livros {

namespace {

bool tributado(const Linha& grupo) { return grupo["TIPO_GRP"].texto() == u"TRI"; }

// Empty for a type that has none.
QString situacaoDe(const Linha& grupo) {
    static const QHash<QString, QString> porTipo{{"ISE", "I"}, {"ST", "F"}, {"NT", "N"}, {"OUT", "N"}, {"CAN", "CANC"}, {"DES", "DESC"}};
    const QString doTipo = porTipo.value(grupo["TIPO_GRP"].texto());
    // A service group turns into ISS whatever its type, TRI included, unless it stands for a
    // cancellation or a discount. This has to come before the rate, or a taxed service would be
    // written with a percentage.
    if (grupo["ICMS_SERVICO_GRP"].sim() && doTipo != u"CANC" && doTipo != u"DESC") return "ISS";
    // The rate goes in hundredths without a separator, padded to four digits: 17 % gives "1700", 7
    // % gives "0700".
    return tributado(grupo) ? comZeros(*grupo["ALIQUOTA_GRP"].decimal().escalado(2), 4) : doTipo;
}

// The validator takes no quantity or value of 0.
Linha valoresDoItem(Currency quantidade, Currency valor, Currency aliquota, Currency menorIcms) {
    // The value is raised before the base and the tax are taken from it, so the three agree. A
    // value of 0 at 17 % with a least tax of 0,01 gives value 0,01, base 0,01 and tax 0,01.
    if (valor <= 0) valor = 0.01_c;
    Linha valores{{"Quantidade", quantidade > 0 ? quantidade : 1}, {"Valor", valor}};
    if (aliquota > 0) valores.junta({{"BaseDeCalculo", valor}, {"ValorIcms", std::max<Currency>(aliquota * valor / 100, menorIcms)}});
    return valores;
}

QString passoDo(const Linha& dia) { return dia["Emissao"].texto() + "   NS.: " + dia["NumSerie"].texto(); }

}  // namespace

QString Sintegra::situacaoDoItem(const ItemVendido& item) {
    if (item.cancelado) return "CANC";
    const QString situacao = situacaoDe(movimento_.produto(item.produto));
    // DESC is a situation for a map total but not for a product, so it gets the same warning as a
    // type that is not known. The item is still written, with an empty situation.
    if (!situacao.isEmpty() && situacao != u"DESC") return situacao;
    relata(RelatoDoSintegra::Aviso, "Verifique Grupo de ICMS do produto: " + codigo(item.produto));
    return {};
}

// Two products with the same file code and distinction share one sum, which keeps the product
// number of the last one added. Callers read the rate and the type through that number.
void Sintegra::acumula(PorProduto& somas, const ItemVendido& item, const QString& distincao, Currency valor) {
    Acumulado& soma = somas[{codigo(item.produto), distincao}];
    soma = {item.produto, soma.quantidade + item.quantidade, soma.valor + valor};
}

std::vector<VendaFiscal> Sintegra::vendasDoMapa(const MapaFiscal& mapa) {
    std::vector<VendaFiscal> vendas = movimento_.vendasDoMapa(mapa);
    if (!pedido_.comCancelados)
        for (VendaFiscal& venda : vendas) std::erase_if(venda.itens, std::mem_fn(&ItemVendido::cancelado));
    // Runs after the cancelled items are gone, so that a sale left without items drops out too.
    std::erase_if(vendas, [](const VendaFiscal& venda) { return venda.total <= 0 || venda.itens.empty(); });
    return vendas;
}

void Sintegra::mapas() {
    const bool porDia = quer("60M") || quer("60A") || quer("60D") || quer("60I");
    if (!porDia && !quer("60R")) return;
    PorProduto noMes;
    for (const MapaFiscal& doDia : movimento_.mapas()) {
        const std::vector<VendaFiscal> vendas = vendasDoMapa(doDia);
        if (porDia) mapa(doDia, vendas);
        if (!quer("60R")) continue;
        // The same goods are valued differently by program: the Pdv takes gross less the item's
        // discount, the other the net value.
        for (const VendaFiscal& venda : vendas)
            for (const ItemVendido& item : venda.itens)
                acumula(noMes, item, situacaoDoItem(item), noPdv_ ? item.bruto - item.desconto : item.liquido);
    }
    resumoDoMes(noMes);
}

// One for each situation, in the order of the groups. Goods of type "OUT" stand in for the "N" of a map that has none.
std::vector<std::pair<QString, Currency>> Sintegra::totaisDoMapa(const MapaFiscal& mapa, const std::vector<VendaFiscal>& vendas) {
    std::vector<std::pair<QString, Currency>> totais;
    // A search in a plain list keeps the situations in order of first appearance, which a sorted
    // container would lose.
    const auto procura = [&](const QString& situacao) { return std::ranges::find(totais, situacao, &std::pair<QString, Currency>::first); };
    for (const Linha& total : mapa.totais) {
        const QString tipo = total["TIPO_GRP"].texto();
        if (total["VALOR"].moeda() <= 0 || total["INDICE_R03"].texto() == u"OPNF" || tipo == u"ONF" || tipo == u"ACR") continue;
        const QString situacao = situacaoDe(total);
        if (situacao.isEmpty()) relata(RelatoDoSintegra::Aviso, "Verifique Grupo de ICMS: " + tipo);
        if (procura(situacao) == totais.end()) totais.emplace_back(situacao, 0);
        // Searched again because the insertion above may have moved the elements. Groups of one
        // situation add up: NT with 5,00 and OUT with 3,00 give a single N of 8,00.
        procura(situacao)->second += total["VALOR"].moeda();
    }
    Currency outros;
    for (const VendaFiscal& venda : vendas)
        for (const ItemVendido& item : venda.itens) {
            const Linha& produto = movimento_.produto(item.produto);
            if (!item.cancelado && produto["TIPO_GRP"].texto() == u"OUT" && situacaoDe(produto) == u"N") outros += item.liquido;
        }
    // With an N already taken from the map, adding the items would count those goods twice.
    if (outros > 0 && procura("N") == totais.end()) totais.emplace_back("N", outros);
    return totais;
}

void Sintegra::mapa(const MapaFiscal& mapa, const std::vector<VendaFiscal>& vendas) {
    const Linha& m = mapa.linha;
    const Linha dia{{"Emissao", m["DATA"]}, {"NumSerie", m["R01_NUMERO_SERIE"]}};
    const auto totais = totaisDoMapa(mapa, vendas);
    Currency vendaBruta;
    // The gross sale is the sum of the totals written below as 60A, not the map's own VENDA_BRUTA.
    // Totals of 27,00 and 19,00 give 46,00.
    for (const auto& [situacao, valor] : totais) vendaBruta += valor;
    // A map without a first coupon borrows that of the first sale in the list. With no sales the
    // map's number stays, which also keeps front() off an empty list.
    const int primeiro = m["COO_INICIAL"].inteiro() > 0 || vendas.empty() ? m["COO_INICIAL"].inteiro() : vendas.front().cupom;
    escreve("60M",
        Linha{{"NumOrdem", m["CHECKOUT"]}, {"ModeloDoc", "2D"}, {"CooInicial", primeiro}, {"CooFinal", m["COO_FINAL"]},
            {"CRZ", m["CONT_REDUCAO"]}, {"CRO", m["CONTADOR_REINICIO_OPERACAO"]}, {"VendaBruta", vendaBruta}, {"ValorGT", m["GT_FINAL"]}}
            .junta(dia),
        passoDo(dia));
    for (const auto& [situacao, valor] : totais) escreve("60A", Linha{{"StAliquota", situacao}, {"Valor", valor}}.junta(dia), passoDo(dia));
    if (quer("60D")) resumoDoDia(dia, vendas);
    if (quer("60I")) itensDoDia(dia, vendas);
}

void Sintegra::resumoDoDia(const Linha& dia, const std::vector<VendaFiscal>& vendas) {
    PorProduto vendidos;
    for (const VendaFiscal& venda : vendas)
        for (const ItemVendido& item : venda.itens) acumula(vendidos, item, situacaoDoItem(item), item.liquido);
    for (const auto& [chave, soma] : vendidos) {
        // The tax is worked out on the day's sum, not item by item, and is at least one cent when
        // the group has a rate. The 60I passes 0 instead and keeps a tax below a cent as computed.
        Linha registro = valoresDoItem(soma.quantidade, soma.valor, movimento_.produto(soma.produto)["ALIQUOTA_GRP"].moeda(), 0.01_c);
        escreve("60D", registro.junta(dia).junta({{"Codigo", chave.first}, {"StAliquota", chave.second}}), passoDo(dia));
    }
}

void Sintegra::itensDoDia(const Linha& dia, const std::vector<VendaFiscal>& vendas) {
    const QString data = dia["Emissao"].texto();
    for (const VendaFiscal& venda : vendas) {
        // A sale without a coupon number is reported, yet its items are still written, with coupon
        // 0.
        if (venda.cupom == 0) relata(RelatoDoSintegra::Observacao, QString("Venda - %1  %2  sem COO").arg(venda.codigo).arg(data));
        for (const ItemVendido& item : venda.itens) {
            Linha registro = valoresDoItem(item.quantidade, item.liquido, movimento_.produto(item.produto)["ALIQUOTA_GRP"].moeda(), 0);
            registro.junta({{"ModeloDoc", "2D"}, {"Cupom", venda.cupom}, {"Item", item.ordem}, {"Codigo", codigo(item.produto)},
                {"StAliquota", situacaoDoItem(item)}});
            escreve("60I", registro.junta(dia), QString("%1    %2-%3").arg(data).arg(venda.cupom).arg(item.ordem));
        }
    }
}

void Sintegra::resumoDoMes(const PorProduto& vendidos) {
    for (const auto& [chave, soma] : vendidos) {
        // Outside the Pdv the whole value is the base, whatever the group; in the Pdv a product
        // that is not of type TRI gets base 0.
        const bool comBase = !noPdv_ || tributado(movimento_.produto(soma.produto));
        escreve("60R",
            {{"MesAno", pedido_.inicio.toString("MMyyyy")}, {"Codigo", chave.first}, {"Qtd", soma.quantidade}, {"Valor", soma.valor},
                {"BaseDeCalculo", comBase ? soma.valor : 0}, {"Aliquota", chave.second}},
            "Produto: " + chave.first);
    }
}

void Sintegra::notasAoConsumidorDasVendas() {
    struct Dia {
        int primeira, ultima = 0;
        Currency valor = {};
    };
    std::map<QDate, Dia> dias;
    for (const VendaFiscal& venda : movimento_.vendasDeModelo02()) {
        if (venda.cancelada || venda.serie != u"D") continue;
        // The first sale met opens the day and fixes its first number; each later one moves the
        // last number. Nothing compares numbers, so the range depends on the order of the list.
        // Sales 15, 16 and 18 with 17 cancelled give 15 to 18 and the value of three.
        Dia& dia = dias.try_emplace(venda.data, Dia{venda.numero}).first->second;
        dia.ultima = venda.numero;
        dia.valor += venda.total;
    }
    for (const auto& [data, dia] : dias)
        escreve("61", {{"Emissao", data}, {"Modelo", "02"}, {"Serie", "D"}, {"NumOrdemInicial", dia.primeira},
                          {"NumOrdemFinal", dia.ultima}, {"Valor", dia.valor}});
}

// The month of the sale is part of the key, so a product sold in two months gets two records.
// Values are gross, before discounts.
void Sintegra::produtosAoConsumidor() {
    PorProduto vendidos;
    for (const VendaFiscal& venda : movimento_.vendasDeModelo02())
        for (const ItemVendido& item : venda.itens)
            if (!item.cancelado) acumula(vendidos, item, venda.data.toString("MMyyyy"), item.bruto);
    for (const auto& [chave, soma] : vendidos) {
        const Linha& produto = movimento_.produto(soma.produto);
        escreve("61R", {{"MesAno", chave.second}, {"Codigo", chave.first}, {"Qtd", soma.quantidade}, {"Valor", soma.valor},
                           {"BaseDeCalculo", tributado(produto) ? soma.valor : 0}, {"Aliquota", produto["ALIQUOTA_GRP"]}});
    }
}

}  // namespace livros
