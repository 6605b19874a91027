/*
 * Builds the papers of a service order and returns them to the caller, without printing them.
 * Reports start from a model file in documentoDaOrdem, and fechamentoDaOrdem adds items,
 * instalments and the choice of visible bands; relatorioDaOrdem picks among them by status. The
 * laundry receipt is instead written line by line, and sums its own total. The order row is used
 * as the caller passes it, while items, customer and instalments are queried here, so a row read
 * before the last save can disagree with them.
 */
#include "impressos_da_ordem.h"

#include "backoffice/sales/printing/documento.h"
#include "core/session/sessao.h"
#include "ordem_de_servico.h"
#include "platform/base/caminhos.h"

namespace vendas {
namespace {

// The order row supplies :COD. Sorting by instalment and then sequence keeps the rest of a part
// payment right after the instalment it came from, and PAGO stays null until there is a payment
// date.
Tabela parcelasDaOrdem(const Linha& ordem) {
    return leTabela(
        "SELECT R.*, IIF(DTPAGTO_CTR IS NULL, NULL, 'PAGO') PAGO FROM CONTAS_RECEBER R WHERE COD_OS_PXO = :COD "
        "ORDER BY PARCELA_CTR, SEQUENCIA_CTR",
        ordem);
}

// An order may have no customer, and a shop no terms: the outer joins keep their columns.
Relatorio documentoDaOrdem(const QString& modelo, const Linha& ordem) {
    // RDB$DATABASE holds exactly one row in Firebird, so a null or unknown COD_CLI still gives one
    // row, with its customer columns null.
    const Linha cliente = leLinha("SELECT C.* FROM RDB$DATABASE LEFT JOIN CLIENTE C ON C.COD_CLI = :COD_CLI", ordem);
    // The condition 1 = 1 pairs that single row with every configuration row, and FIRST 1 by COD
    // then keeps the lowest.
    const Linha termos = leLinha("SELECT FIRST 1 C.* FROM RDB$DATABASE LEFT JOIN PXO_CONFIG C ON 1 = 1 ORDER BY C.COD");
    Relatorio documento = documentoDaEmpresa(modelo, empresaDoImpresso(sessao().iEmp).poe("LOGO", caminho("logo.bmp")));
    documento.registro("OS", ordem).registro("PESSOA", cliente).registro("TERMOS", termos);
    return documento;
}

void poePagamentos(Recibo& recibo, const Tabela& parcelas) {
    recibo.escreve("Formas de pagamento", negrito12);
    recibo.traco();
    // Cash is recognised from the stored rows: exactly one instalment, with a payment date. With
    // no instalments at all, only the heading and rule are printed.
    if (parcelas.tamanho() == 1 && !parcelas[0]["DTPAGTO_CTR"].nulo()) {
        recibo.poe(recibo.linha, 1, "Pagamento a Vista  ");
        return recibo.poeValor(recibo.linha++, 38, "#,##0.00", parcelas[0]["VLRPAGO_CTR"]);
    }
    for (const Linha& parcela : parcelas) {
        recibo.poe(recibo.linha, 1, "Pac.: " + parcela["PARCELA_CTR"].texto());
        recibo.poe(recibo.linha, 10, "Venc.: " + parcela["VENCTO_CTR"].texto());
        recibo.poe(recibo.linha, 30, "Valor: ");
        // The amount never exceeds the instalment: 100 with 40 paid prints 40 and PAGO, 100 with
        // 105 paid prints 100 and PAGO, and 100 unpaid prints 100 alone. The pieces share one
        // line, so only the last call advances recibo.linha.
        const Currency valor = parcela["VALOR_CTR"].moeda(), pago = parcela["VLRPAGO_CTR"].moeda();
        if (pago > 0) recibo.poe(recibo.linha, 51, "PAGO");
        // What was left of a part payment follows in a line of its own.
        recibo.poeValor(recibo.linha++, 38, "#,##0.00", pago > 0 ? std::min(pago, valor) : valor);
    }
    recibo.pula();
}

}  // namespace

Relatorio fechamentoDaOrdem(const Linha& ordem, const FechoDaOrdem& fecho) {
    Relatorio documento = documentoDaOrdem("Report\\OrdemDeServico\\fechamento.fr3", ordem);
    // Both tables are supplied for each variant, even where the bands below hide the instalments.
    // The items include those not charged.
    documento.dados("ITENS", itensDaOrdem(ordem["COD"].inteiro())).dados("PARCELAS", parcelasDaOrdem(ordem));
    documento.variavel("legenda", fecho.legenda);
    for (const char* banda : {"termos", "parcelamento", "parcelas"}) documento.mostra(banda, fecho.termosEParcelas);
    documento.mostra("servico", fecho.servicoRealizado);
    return documento;
}

// Any status not tested here gets the opening paper, cancelled or exported orders included. The
// fechoDaEntrega variant is not chosen here; a caller asks fechamentoDaOrdem for it.
Relatorio relatorioDaOrdem(const Linha& ordem) {
    if (esta(ordem, os::orcamento)) return fechamentoDaOrdem(ordem, fechoDoOrcamento);
    if (esta(ordem, os::entregue)) return fechamentoDaOrdem(ordem, fechoDoConserto);
    if (esta(ordem, os::prontaParaFinalizar)) return fechamentoDaOrdem(ordem, fechoDoServico);
    return documentoDaOrdem("Report\\OrdemDeServico\\abertura.fr3", ordem);
}

Recibo reciboDaLavanderia(const Linha& ordem) {
    const bool entregue = esta(ordem, os::entregue);
    Recibo recibo("Ordem de Serviço", 55);
    recibo.empresa(empresaDoImpresso(sessao().iEmp));
    const Linha cliente = clienteDoImpresso(ordem["COD_CLI"].inteiro());
    recibo.escreve("OS: " + ordem["COD"].texto() + "  DATA :" + ordem["DATA_ENTRADA"].texto(), cpi12);
    recibo.escreve("PREVISAO ENTREGA: " + ordem["DATA_ORCAMENTO"].texto(), cpi12);
    if (entregue) recibo.escreve("DATA DA ENTREGA: " + ordem["DATA_FECHAMENTO"].texto(), cpi12);
    recibo.pula();
    recibo.escreve("DADOS CLIENTE", cpi12);
    recibo.traco();
    recibo.escreve(cliente["NOME_CLI"].texto() + " - " + cliente["COD_CLI"].texto(), cpi12);
    recibo.endereco(cliente);
    recibo.escreve("Telefone : " + ordem["TELEFONE"].texto(), cpi12);
    recibo.titulosDosItens(QString("Qte Descricao dos Produtos        UN %1 Sub-Total").arg(entregue ? "UnitArio" : "Unitario"));

    Currency total;
    for (const Linha& item : itensDaOrdem(ordem["COD"].inteiro())) {
        const Currency valor =
            item["COBRAR"].sim() ? item["VALOR_TOTAL"].moeda() : 0;  // listed all the same: the customer fetches it with this
        recibo.item(item["QUANT"].moeda(), item["DESCRICAO"].texto(), item["UNID"].texto(), item["VALOR_UNID"].moeda(), valor);
        // Adds the printed value, not VALOR_TOTAL: a charged item of 50 and an uncharged one of 30
        // are both listed, and the total is 50.
        total += valor;
    }
    recibo.pula();
    recibo.traco();
    recibo.valor("Total Geral ", total);
    if (const Currency desconto = ordem["DESCONTO"].moeda(); desconto > 0) {
        recibo.valor("(-) Desconto ", desconto);
        recibo.valor("Valor a Pagar ", total - desconto);
    }
    recibo.traco();
    // Instalments are written by entregaOrdem, at delivery, so the entry receipt leaves this part
    // out.
    if (entregue) {
        poePagamentos(recibo, parcelasDaOrdem(ordem));
        recibo.traco();
    }
    recibo.centro("COMPROVANTE DE SERVIÇOS", cpi12);
    recibo.centro(entregue ? "ENTREGUES" : "SOLICITADOS", cpi12);
    if (entregue) recibo.centro("Obrigado(a). Volte Sempre!", cpi12);
    recibo.traco();
    recibo.encerra();
    return recibo;
}

}  // namespace vendas
