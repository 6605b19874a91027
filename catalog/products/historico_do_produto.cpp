#include "historico_do_produto.h"

#include "rateio_da_compra.h"

namespace {

constexpr char ultimaVenda[] =
    "SELECT FIRST 1 I.QUANT, I.VALOR, V.DATA_VEN, V.CUPOM_FISCAL_VEN, V.NUMERO_NOTA_FISCAL, C.NOME_CLI, U.DESCRICAO UNIDADE "
    "FROM ITENS_VENDA I JOIN VENDAS V ON V.COD_VEN = I.COD_VEN LEFT JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI "
    "LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA "
    "WHERE I.COD_PRO + 0 = :P AND I.CANCELADO = 0 AND I.COD_VEN = "
    "(SELECT FIRST 1 COD_VEN FROM ITENS_VENDA WHERE COD_PRO = :P AND COD_EMP = :CODEMP AND CANCELADO = 0 AND VENDA_CANCELADA = 0 "
    "ORDER BY COD_PRO DESC, COD_VEN DESC)";

// A bonus has no cost, and comes before what was paid for in the same entry.
constexpr char compras[] =
    "SELECT I.QTD_PRO, I.VALOR_UNIT_PRO, I.VALOR_DESCONTO, I.VALOR_ACRESCIMO, I.PERC_DESC, I.PERC_ICMS, I.PERC_IPI, "
    "E.CHAVE_NFE, E.DATAEMI_ENT, E.DATAENT_ENT, E.NUMNF_ENT, E.TOTAL_ENT, E.FRETE_ENT, E.FRETE_INCLUSO, E.VALOR_ICMS_SUB, "
    "E.ICMS_SUB_INCLUSO, E.ACRES_ENT, E.DESC_ENT, "
    "F.RAZAO_FOR, M.RAZAO_EMP "
    "FROM ITENS_ENTRADA I JOIN ENTRADAS E ON E.COD_ENT = I.COD_ENT JOIN FORNECEDOR F ON F.COD_FOR = E.COD_FOR "
    "JOIN EMPRESA M ON M.COD_EMP = I.COD_EMP WHERE I.COD_PRO = :P AND I.COD_EMP = :CODEMP "
    "ORDER BY E.DATAENT_ENT, E.COD_ENT, IIF(I.CUSTO > 0, 1, 0), I.ORDEM";

Valor numeroSeHouver(const Valor& numero) { return numero == 0 ? Valor() : numero; }

}  // namespace

void HistoricoDoProduto::mostra(int produto) {
    comErro("Erro ao buscar a última venda", [&] { mostraVenda(produto); });
    compras_ = produto ? leTabela(compras, {{"P", produto}}) : Tabela();
    vaiPara(compras_.tamanho() - 1);
}

void HistoricoDoProduto::mostraVenda(int produto) {
    const Linha venda = produto ? leLinha(ultimaVenda, {{"P", produto}}) : Linha();
    dataDaVenda.poe(venda["DATA_VEN"].data());
    cliente.poe(venda["NOME_CLI"]);
    quantidadeVendida.poe((venda["QUANT"].texto() + ' ' + venda["UNIDADE"].texto()).trimmed());
    valorDaVenda.poe(venda["VALOR"].formata(u",#0.00"));
    cupom.poe(numeroSeHouver(venda["CUPOM_FISCAL_VEN"]));
    notaDaVenda.poe(numeroSeHouver(venda["NUMERO_NOTA_FISCAL"]));
}

void HistoricoDoProduto::vaiPara(int compra) {
    compra_ = compra;
    const Linha item = compra < 0 ? Linha() : compras_[compra];
    const auto mostraValor = [&](Numero& campo, Currency valor, const char* sinal = "") {
        campo.poe(item.vazia() ? QString() : valor.formata() + sinal);
    };
    empresa.poe(item["RAZAO_EMP"]);
    emissao.poe(item["DATAEMI_ENT"].data());
    entrada.poe(item["DATAENT_ENT"].data());
    fornecedor.poe(item["RAZAO_FOR"]);
    notaDaCompra.poe(item["NUMNF_ENT"]);
    quantidadeComprada.poe(item["QTD_PRO"]);
    mostraValor(valorDaCompra, item["VALOR_UNIT_PRO"].moeda());
    const RateioDaCompra rateio = rateioDaCompra(item);
    mostraValor(frete, rateio.frete);
    mostraValor(desconto, rateio.desconto);
    mostraValor(acrescimo, rateio.acrescimo);
    mostraValor(substituicao, rateio.substituicao);
    mostraValor(icms, item["PERC_ICMS"].moeda(), "%");
    mostraValor(ipi, item["PERC_IPI"].moeda(), "%");

    for (TBotao* volta : {&BtnPrimeira, &BtnAnterior}) volta->libera(compra > 0);
    for (TBotao* segue : {&BtnProxima, &BtnUltima}) segue->libera(compra < compras_.tamanho() - 1);
}
