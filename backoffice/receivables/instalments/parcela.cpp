#include "parcela.h"

#include "core/common/money/como_listado.h"
#include "core/common/money/titulos.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/controls/mensagem.h"

namespace receber {
namespace {

// The instalment to change, with its new VALOR_CTR; the empty row when they do add up.
Linha acertaParcelas(const Tabela& parcelas, Currency total) {
    const Currency sobra = parcelas.soma("VALOR_CTR") - total;
    if (sobra == 0) return {};
    const Tabela abertas = parcelas.filtra([](const Linha& parcela) { return parcela["DTPAGTO_CTR"].nulo(); });
    Linha acertada = abertas.vazia() ? Linha() : abertas[sobra > 0 ? abertas.tamanho() - 1 : 0];
    const Currency valor = acertada["VALOR_CTR"].moeda() - sobra;
    exige(!abertas.vazia() && valor > 0, "Nenhuma parcela em aberto pode absorver a diferença de " + sobra.abs().formata());
    return acertada.poe("VALOR_CTR", valor);
}

}  // namespace

Linha chaveDaParcela(const Linha& parcela) { return {{"COD_CTR", parcela["COD_CTR"]}, {"SEQUENCIA_CTR", parcela["SEQUENCIA_CTR"]}}; }

void exigeEmAberto(const Linha& parcela) {
    exige(parcela["DTPAGTO_CTR"].nulo(), "Esta parcela está paga,\nnão pode ser alterada ou excluida");
}

void alteraParcela(Transacao& t, const Linha& listada, const Linha& valores) {
    Linha comoListada;
    for (const char* coluna : {"COD_CLI", "DATA_CTR", "VENCTO_CTR", "VALOR_CTR", "DEVOLUCAO_CTR", "DTPAGTO_CTR", "VLRPAGO_CTR"})
        comoListada.poe(coluna, listada[coluna]);
    alteraSeComoListado(t, "CONTAS_RECEBER", chaveDaParcela(listada), comoListada, valores);
}

void conciliaParcelas(Transacao& t, int venda) {
    const Linha chave{{"V", venda}};
    const Tabela parcelas =
        t.consulta("SELECT * FROM CONTAS_RECEBER WHERE COD_VENDA = :V ORDER BY COD_CTR, SEQUENCIA_CTR WITH LOCK", chave);
    const Valor promissoria = t.valor("SELECT SUM(VALOR) FROM PAGAMENTOS_DE_VENDA WHERE COD_VEN = :V AND TIPO = 'PR'", chave);
    const Linha acertada = acertaParcelas(parcelas, promissoria.moeda());
    if (!acertada.vazia()) t.altera("CONTAS_RECEBER", {{"VALOR_CTR", acertada["VALOR_CTR"]}}, chaveDaParcela(acertada));
}

void avisaDosBoletos(const std::vector<Linha>& parcelas) {
    QStringList codigos;
    for (const Linha& parcela : parcelas) codigos << QString::number(parcela["COD_CTR"].inteiro());
    const QString condicao = "WHERE B.COD_CTR IN (" + codigos.join(", ") + ") AND B.DATA_PAGAMENTO IS NULL";
    const QString mudadas = sessao().banco->le([&](Transacao& t) { return parcelasMudadas(t, condicao, {}); });
    if (!mudadas.isEmpty()) informa(mudadas);
}

}  // namespace receber
