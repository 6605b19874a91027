#include "demonstrativo.h"

#include "platform/base/texto.h"

namespace pagar {

namespace {

// As in the default chart, to the letter: so its entries add up with sales and purchases.
const QString receitaLiquida = "2 RECEITA LIQUIDA ( 2.01 - 2.02 )";

using Grupo = std::tuple<QString, QString, QString>;  // category, number, name

Currency comSinal(const Linha& lancamento) { return lancamento["DC"] == "D" ? -lancamento["VALOR"].moeda() : lancamento["VALOR"].moeda(); }

Tabela comValor(const QByteArrayList& textos) {
    std::vector<Coluna> colunas;
    for (const QByteArray& nome : textos) colunas.push_back({nome});
    colunas.push_back({"VALOR", Valor::Numero});
    return Tabela(colunas);
}

Currency compras(const Linha& negocios) { return negocios["COMPRAS"].moeda() + negocios["COMPRAS_PAGAS"].moeda(); }

Currency liquidoDos(const Linha& negocios) { return negocios["VENDAS"].moeda() + negocios["RECEBIDO"].moeda() - compras(negocios); }

// Goods sold on account cost what was paid of them.
Currency custoDasVendas(const MovimentoDoPeriodo& m) {
    Decimal custo = m.negocios["CUSTO"].decimal();
    for (const Linha& venda : m.aPrazo) custo += venda["CUSTO"].decimal() * venda["PAGO"].decimal() / venda["TOTAL"].decimal();
    return custo.arredonda(2);
}

// Transfers and loans are neither earned nor spent.
bool semResultado(const QString& conta) { return conta.startsWith('7') || conta.startsWith('8'); }

Tabela categoriasDe(const MovimentoDoPeriodo& m) {
    std::map<QString, Currency> saldos;
    if (!m.negocios.vazia()) saldos[receitaLiquida] = liquidoDos(m.negocios);
    for (const Linha& lancamento : m.lancamentos) saldos[lancamento["CATEGORIA"].texto()] += comSinal(lancamento);
    Tabela categorias = comValor({"CATEGORIA", "NUMERO"});
    for (const auto& [categoria, saldo] : saldos) categorias.acrescentaValores({categoria, categoria.left(1), saldo.abs()});
    return categorias;
}

Tabela gruposDe(const MovimentoDoPeriodo& m) {
    std::map<Grupo, Currency> saldos;
    for (const Linha& l : m.lancamentos)
        saldos[{l["CATEGORIA"].texto(), l["CONTA"].texto().left(3), l["NOME_GRUPO"].texto()}] += comSinal(l);
    for (auto& [grupo, saldo] : saldos) saldo = saldo.abs();
    if (!m.negocios.vazia()) {
        saldos[{receitaLiquida, "201", "RECEITA BRUTA"}] += Currency(m.pagamentos.soma("VALOR") + m.negocios["RECEBIDO"].decimal());
        saldos[{receitaLiquida, "202", "COMPRAS FORNECEDORES REVENDA"}] += compras(m.negocios);
    }
    Tabela grupos = comValor({"CONTA", "CATEGORIA", "CODIGO", "GRUPO", "DESCRICAO"});
    for (const auto& [grupo, saldo] : saldos) {
        const auto& [categoria, numero, nome] = grupo;
        grupos.acrescentaValores(
            {comMascara(numero, u"9.99"), categoria, numero.toInt(), numero, nome, saldo == 0 ? Valor() : Valor(saldo)});
    }
    return grupos;
}

Tabela linhasDe(const MovimentoDoPeriodo& m) {
    Tabela linhas = comValor({"CODIGO", "CATEGORIA", "GRUPO", "DESCRICAO"});
    const auto poe = [&](const QString& codigo, const QString& descricao, Currency valor) {
        const QString grupo = soDigitos(codigo).left(3);
        if (valor != 0) linhas.acrescentaValores({codigo, grupo, grupo, descricao, valor});
    };
    for (const Linha& forma : m.pagamentos)
        poe("2.01.1" + comZeros(forma["CODIGO"].inteiro(), 2), forma["DESCRICAO"].texto(), forma["VALOR"].moeda());
    poe("2.01.002", "RECEBIMENTO DE VENDA A PRAZO", m.negocios["RECEBIDO"].moeda());
    poe("2.02.001", "COMPRA DE MERCADORIA A VISTA", m.negocios["COMPRAS_A_VISTA"].moeda());
    poe("2.02.002", "PAGAMENTO DE MERCADORIA A PRAZO", m.negocios["COMPRAS_PAGAS"].moeda());
    for (const Linha& l : m.lancamentos)
        poe(comMascara(l["CONTA"].texto(), u"9.99.999"), (l["DC"] == "D" ? "( - )  " : "( + )  ") + l["DESCRICAO"].texto(),
            l["VALOR"].moeda().abs());
    linhas.ordena({"CODIGO"});
    return linhas;
}

}  // namespace

Demonstrativo demonstrativoDe(const MovimentoDoPeriodo& m) {
    Demonstrativo d{categoriasDe(m), gruposDe(m), linhasDe(m)};
    d.vendas = m.negocios["VENDAS"].moeda() + m.negocios["RECEBIDO"].moeda();
    d.custo = custoDasVendas(m);
    d.resultadoOperacional = liquidoDos(m.negocios);
    d.subtotal = d.vendas + m.negocios["COMPRAS_PRODUTOS"].moeda() + m.negocios["COMPRAS_PAGAS"].moeda();
    for (const Linha& lancamento : m.lancamentos) {
        const QString conta = lancamento["CONTA"].texto();
        if (conta.startsWith('2') || conta.startsWith('3')) d.resultadoOperacional += comSinal(lancamento);
        d.subtotal += lancamento["VALOR"].moeda();
        if (!semResultado(conta)) (lancamento["DC"] == "D" ? d.despesas : d.receitas) += lancamento["VALOR"].moeda();
    }
    if (m.negocios.vazia()) d.receitas = 0;
    return d;
}

}  // namespace pagar
