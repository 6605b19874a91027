#include "core/forms/leitura_filtrada.h"
#include "core/reports/lista_impressa.h"
#include "fluxo.h"

namespace {

// An account's total has no sign, whichever way it points.
DadosDaLista porConta(const Tabela& movimentos) {
    std::map<QString, Currency> saldos;
    for (const Linha& movimento : movimentos) {
        const Currency valor = movimento["VALOR_MOVIMENTO"].moeda();
        saldos[movimento["CENTROCUSTO"].texto()] += movimento["DC"] == "D" ? -valor : valor;
    }
    Tabela contas(std::vector<Coluna>{{"CENTROCUSTO"}, {"VALOR", Valor::Numero}});
    for (const auto& [conta, saldo] : saldos) contas.acrescentaValores({conta, saldo.abs()});
    return {contas, {movimentos}};
}

}  // namespace

struct TFrmConsLancCaixa : TForm {
    Janela janela{this, "Consulta de Lançamento do Caixa", 11};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", "F.DATA_MOVIMENTO"};
    TUmOuTodos edtCodCentroCusto{&filtros, "Centro de Custo", "TFrmConsCentroCustoNivel3", "F.COD_CENTROCUSTO", {}, {.colunas = 4}};
    TEdit edtMotivo{&filtros, "Motivo", "", {.tamanho = 50, .colunas = 3}};
    TBotao BtnOK{&filtros, "&Consultar", "", [this] { DBGrid.carrega(movimentos()); }};
    TDBGrid DBGrid{this,
        {{"Data", "DATA_MOVIMENTO"}, {"Centro de Custo", "CENTROCUSTO"}, {"Motivo", "MOTIVO"}, {"D/C", "DC"},
            {"Valor R$", "VALOR_MOVIMENTO"}},
        {.linhas = 14}};
    pagar::CoresDoFluxo cores{DBGrid};
    TBotao btnRelatorio{this, "&Relatório", "", [this] { imprime(); }};
    TSair BtnSair{this};

    TFrmConsLancCaixa() {
        edtCodCentroCusto.aceitaEscolha([](const Linha& conta) { return conta["TIPO"] == "A" ? "" : "Conta Sintética"; });
    }

    Tabela movimentos() {
        return leFiltrada(*this,
            QString(pagar::sqlDoFluxo) + " WHERE {ONDE} AND F.COD_EMP = :CODEMP AND C.CODIGO IS NOT NULL" +
                (edtMotivo.vazio() ? "" : " AND F.MOTIVO CONTAINING :MOTIVO") + " ORDER BY F.DATA_MOVIMENTO, C.CONTA, F.COD",
            {{"MOTIVO", edtMotivo}});
    }

    ListaImpressa lista() const {
        return {.variaveis = {{"DATAINI", Periodo.inicio.texto()}, {"DATAFIM", Periodo.fim.texto()}},
            .modelo = "Report\\LancamentoCaixa.fr3",
            .nome = "CENTROCUSTO",
            .detalhes = {{.chave = "CENTROCUSTO", .nome = "LANCAMENTO"}}};
    }

    void imprime() { imprimeRelatorio(relatorioDe(lista(), porConta(movimentos())), ListaImpressa::NaTela); }
    void prova() override {
        demonstra();
        TForm::prova();
        provaLista(classe(), lista(), porConta(movimentos()));
    }

    void demonstra() override {
        Periodo.inicio = QDate::currentDate().addDays(-30);
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmConsLancCaixa>();
