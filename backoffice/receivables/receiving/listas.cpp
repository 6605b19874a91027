#include "listas.h"

#include "core/common/money/juros.h"

namespace receber {
namespace {

// The outer joins make the search begin at the instalments.
QString sqlDasParcelas(const QString& outraColuna, const FiltrosDaLista& filtros, const QString& ordem) {
    return "SELECT R.*, C.NOME_CLI, L.DESCRICAO, V.DESC_PESSOA_AUTORIZADA, T.NOME_TPV, " + outraColuna +
           " FROM PARCELAS_A_RECEBER R LEFT JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI "
           "LEFT JOIN CLASSIFICACAO_CONTAS_RECEBER L ON L.CODIGO = R.CODIGO_CLASSIFICACAO "
           "LEFT JOIN VENDAS V ON V.COD_VEN = R.COD_VENDA LEFT JOIN TIPO_VENDA T ON T.COD_TPV = V.COD_TPV" +
           clausulaOnde(filtros) + " ORDER BY " + ordem + ", R.COD_CTR, R.SEQUENCIA_CTR";
}

}  // namespace

FiltrosDaLista filtrosDe(const TForm& janela) {
    FiltrosDaLista filtros;
    for (Restricao* filtro : janela.membros<Restricao>()) filtro->restringe(filtros.onde, filtros.valores);
    return filtros;
}

QString clausulaOnde(const FiltrosDaLista& filtros) { return " WHERE (" + filtros.onde.join(") AND (") + ')'; }

// "+ 0" keeps it off the index of the payment date, where the open ones of all customers stand together.
QString sqlDasAbertas(FiltrosDaLista filtros) {
    filtros.onde << "R.DTPAGTO_CTR + 0 IS NULL";
    return sqlDasParcelas("CURRENT_DATE - R.VENCTO_CTR DIAS_ATRASO", filtros, "R.VENCTO_CTR");
}

Tabela parcelasAbertas(const FiltrosDaLista& filtros, QDate referencia, bool calculaJuros) {
    Tabela abertas = leTabela(sqlDasAbertas(filtros), filtros.valores);
    if (!calculaJuros) abertas.calcula("JUROS_ATRASO", [](const Linha&) { return 0; });
    comJuros(abertas, referencia);
    return abertas;
}

Tabela parcelasRecebidas(const FiltrosDaLista& filtros) {
    return leTabela(sqlDasParcelas(colunaQtdParc, filtros, "R.DTPAGTO_CTR"), filtros.valores);
}

Totais totaisDasAbertas(const Tabela& abertas) {
    if (abertas.vazia()) return {};
    return {abertas.soma("VALOR_CTR"), abertas.soma("ACRESCIMO"), 0, abertas.soma("DEVOLUCAO_CTR"), abertas.soma("TOTAL")};
}

Totais totaisDasRecebidas(const Tabela& recebidas) {
    if (recebidas.vazia()) return {};
    return {recebidas.soma("VALOR_CTR"), recebidas.soma("ACRESCIMO_RECEBIDO_CTR"), recebidas.soma("DESCONTO_CONCEDIDO_CTR"),
        recebidas.soma("DEVOLUCAO_CTR"), recebidas.soma("VLRPAGO_CTR")};
}

Tabela itensDaVenda(const Valor& venda) {
    return leTabela(
        "SELECT I.*, P.NOME_PRO, V.DATA_VEN, V.COD_CAI CAIXA, V.DATA_HORA_VEN, V.DESCONTO_VEN, I.QUANT * I.VALOR TOTAL, "
        "I.QUANT * I.VALOR - COALESCE(I.DESCONTO, 0) CALC_TOTAL FROM VENDAS V JOIN ITENS_VENDA I ON I.COD_VEN = V.COD_VEN "
        "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE V.COD_VEN = :VENDA ORDER BY I.ORDEM",
        {{"VENDA", venda}});
}

QColor corDoItem(const Linha& item) { return item["CANCELADO"].sim() ? vermelho : tinta; }

}  // namespace receber
