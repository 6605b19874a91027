#include "core/reports/relatorio.h"

namespace {

constexpr char recebidas[] = " FROM PARCELAS_RECEBIDAS R LEFT JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI WHERE {ONDE} ";

void detalha(ListaImpressa& lista, bool alfabetica) {
    lista.sql = QString(
                    "SELECT R.COD_CTR, R.SEQUENCIA_CTR, C.NOME_CLI, R.VENCTO_CTR, R.DTPAGTO_CTR, R.VALOR_CTR, R.DEVOLUCAO_CTR, "
                    "R.ACRESCIMO_RECEBIDO_CTR, R.DESCONTO_CONCEDIDO_CTR, R.VLRPAGO_CTR") +
                recebidas + (alfabetica ? "ORDER BY 3, 5, 1, 2" : "ORDER BY 5, 1, 2");
    lista.colunas = {{"Cod.", "COD_CTR"}, {"Seq.", "SEQUENCIA_CTR"}, {"Descrição do Cliente", "NOME_CLI"}, {"Vencto.", "VENCTO_CTR"},
        {"Pagamento", "DTPAGTO_CTR"}};
}

void resume(ListaImpressa& lista, bool alfabetica) {
    lista.sql = QString(
                    "SELECT R.COD_CLI, C.NOME_CLI, SUM(R.VALOR_CTR) VALOR_CTR, SUM(R.DEVOLUCAO_CTR) DEVOLUCAO_CTR, "
                    "SUM(R.ACRESCIMO_RECEBIDO_CTR) ACRESCIMO_RECEBIDO_CTR, SUM(R.DESCONTO_CONCEDIDO_CTR) DESCONTO_CONCEDIDO_CTR, "
                    "SUM(R.VLRPAGO_CTR) VLRPAGO_CTR") +
                recebidas + "GROUP BY 1, 2 " + (alfabetica ? "ORDER BY 2, 1" : "ORDER BY 1");
    lista.colunas = {{"Cliente", "COD_CLI"}, {"Descrição do Cliente", "NOME_CLI"}};
}

}  // namespace

struct TFrmRelRecebimento : TFrmRelatorio {
    Janela janela{this, "Relatorio de Recebimento"};
    TPeriodo Periodo{this, "Período", "R.DTPAGTO_CTR"};
    TListaDeCodigos ComboCaixa{this, "Caixa", "R.CAIXA",
        "SELECT COD_CAI, COD_CAI || '-' || COALESCE(DESC_CAI, '') FROM CAIXA ORDER BY COD_CAI, COD_EMP", "TODOS", {.colunas = 2}};
    TEmpresas CheckEmp{this, "R.COD_EMP + 0", {.inicial = "S"}};
    TUmOuTodos Convenio{this, "Convênio", "TFrmConsConvenio", "C.COD_CON", "Todos os Convênios"};
    TRadioGroup RdgTipo{this, "Tipo", "", {{"Detalhada"}, {"Resumida"}}, {.inicial = "Resumida", .colunas = 3}};
    TComboBox RdgOrdem{this, "Ordem para Impressão", "", ordens(false), {.colunas = 2}};

    TFrmRelRecebimento() {
        RdgTipo.aoMudar([this] { RdgOrdem.itens(ordens(detalhada())); });
    }

    bool detalhada() const { return RdgTipo.indice() == 0; }
    static TComboBox::Itens ordens(bool detalhada) { return {{"Alfabética", 0}, {detalhada ? "Data Pagamento" : "Código", 1}}; }

    ListaImpressa lista() const override {
        ListaImpressa relacao{.titulo = "Relatório de Contas Recebidas no Período: " + Periodo.texto().replace(" a ", " à "),
            .filtros = {CheckEmp.legenda(), ComboCaixa.legenda(), Convenio.legenda()},
            .total = "TOTAL"};
        (detalhada() ? detalha : resume)(relacao, RdgOrdem.indice() == 0);
        relacao.colunas.insert(relacao.colunas.end(),
            {{"Valor Bruto", "VALOR_CTR", dinheiro, somada}, {"Devol.", "DEVOLUCAO_CTR", dinheiro, somada},
                {"Juros Rec.", "ACRESCIMO_RECEBIDO_CTR", dinheiro, somada}, {"Desc.", "DESCONTO_CONCEDIDO_CTR", dinheiro, somada},
                {"Valor Rec.", "VLRPAGO_CTR", dinheiro, somada}});
        return relacao;
    }
};

static Tela tela = Tela::de<TFrmRelRecebimento>();
