#include "core/common/money/juros.h"
#include "core/reports/relatorio.h"

namespace {

// An open row runs until today; a paid one keeps what was worked out at its receipt.
void comDiasEJuros(Tabela& parcelas) {
    const QDate hoje = QDate::currentDate();
    parcelas.calcula("DIAS", [&](const Linha& p) { return p["VENCTOCTR"].data().daysTo(p["PAGA"].sim() ? p["DTPAGTOCTR"].data() : hoje); });
    parcelas.calcula("JUROS", [&](const Linha& p) {
        if (p["PAGA"].sim()) return p["ACRESCIMOCTR"].moeda();
        return jurosDeAtraso(p["VALORCTR"].moeda() - p["DEVOLUCAO"].moeda(), p["VENCTOCTR"].data(), hoje, p["JUROS_ATRASO"].moeda(),
            p["DIAS_CARENCIA"].inteiro());
    });
}

ListaImpressa::Fecho linhaDeTotais(
    const QString& rotulo, const QString& linhas, const QString& acrescimo, const QString& desconto, const QString& liquido) {
    const auto soma = [&](const QString& expressao) { return "[soma(" + expressao + "; " + linhas + "):dinheiro]"; };
    return {rotulo + "   Bruto: " + soma("VALORCTR") + "   Devol.: " + soma("DEVOLUCAO") + "   Acresc.: " + soma(acrescimo) +
            "   Desc.: " + soma(desconto) + "   Líquido: " + soma(liquido)};
}

}  // namespace

struct TFrmRelExtratoCliente : TFrmRelatorio {
    Janela janela{this, "Relatório de Extrato de Cliente"};
    TUmOuTodos EdtCod{this, "Cliente", "TFrmConsCli", ":CODCLI", {}, {.falta = "Digite o código do cliente", .colunas = 4}};
    TPeriodo Periodo{this, "Período", ""};

    void demonstra() override { EdtCod = 2; }

    ListaImpressa lista() const override {
        return {.titulo = "Relatório de Extrato de Cliente no Período: " + Periodo.texto(),
            .filtros = {EdtCod.legenda()},
            .sql = "SELECT E.*, IIF(DTPAGTOCTR IS NULL, 0, 1) PAGA FROM REL_EXTRATO_CLIENTE(:CODCLI, :DATAINI, :DATAFIN) E",
            .calcula = comDiasEJuros,
            .colunas = {{"Cod.", "CODCTR"}, {"Seq.", "SEQCTR"}, {"Emissão", "DATACTR"}, {"Vencto.", "VENCTOCTR"}, {"Pagto.", "DTPAGTOCTR"},
                {"Dias", "DIAS"}, {"Valor Bruto", "VALORCTR", dinheiro}, {"Devol.", "DEVOLUCAO", dinheiro}, {"Acresc.", "JUROS", dinheiro},
                {"Acresc.Rec.", "ACRESRECCTR", dinheiro}, {"Desconto", "DESCCONCEDIDO", dinheiro},
                {"Vlr.Recebido", "VLRPAGOCTR", dinheiro}},
            .fecho = {linhaDeTotais("Total a Receber =>", "nao PAGA", "JUROS", "0", "VALORCTR - DEVOLUCAO + JUROS"),
                linhaDeTotais("Total Recebido  =>", "PAGA", "ACRESRECCTR", "DESCCONCEDIDO", "VLRPAGOCTR")}};
    }
};

static Tela tela = Tela::de<TFrmRelExtratoCliente>();
