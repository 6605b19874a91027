#include "listas.h"

#include "core/common/money/juros.h"
#include "core/forms/leitura_filtrada.h"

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

QString clausulaOnde(const FiltrosDaLista& filtros) { return " WHERE (" + filtros.onde.join(") AND (") + ')'; }

// "+ 0" keeps it off the index of the payment date, where the open ones of all customers stand together.
QString sqlDasAbertas(FiltrosDaLista filtros) {
    filtros.onde << "R.DTPAGTO_CTR + 0 IS NULL";
    return sqlDasParcelas("CURRENT_DATE - R.VENCTO_CTR DIAS_ATRASO", filtros, "R.VENCTO_CTR");
}

Tabela parcelasAbertas(const FiltrosDaLista& filtros, QDate referencia, bool calculaJuros) {
    Tabela abertas = leParaALista(sqlDasAbertas(filtros), filtros.valores);
    if (!calculaJuros) abertas.calcula("JUROS_ATRASO", [](const Linha&) { return 0; });
    comJuros(abertas, referencia);
    return abertas;
}

Tabela parcelasRecebidas(const FiltrosDaLista& filtros) {
    return leParaALista(sqlDasParcelas(colunaQtdParc, filtros, "R.DTPAGTO_CTR"), filtros.valores);
}

Totais totaisDasAbertas(const Tabela& abertas) {
    return {abertas.soma("VALOR_CTR"), abertas.soma("ACRESCIMO"), 0, abertas.soma("DEVOLUCAO_CTR"), abertas.soma("TOTAL")};
}

Totais totaisDasRecebidas(const Tabela& recebidas) {
    return {recebidas.soma("VALOR_CTR"), recebidas.soma("ACRESCIMO_RECEBIDO_CTR"), recebidas.soma("DESCONTO_CONCEDIDO_CTR"),
        recebidas.soma("DEVOLUCAO_CTR"), recebidas.soma("VLRPAGO_CTR")};
}

QColor corDoItem(const Linha& item) { return item["CANCELADO"].sim() ? vermelho : tinta; }

}  // namespace receber
