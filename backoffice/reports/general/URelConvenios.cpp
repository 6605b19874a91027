/*
 * Defines a closing report for one agreement over a period, and a list of customers for a range of
 * agreements. In the first, finding the agreement fills in the period from its reference day, and
 * the chosen type then decides the layout file and whether a detail query goes with the summary.
 * The second describes its columns in code and leaves {ONDE} in the query for the condition on the
 * range.
 */
#include "core/reports/relatorio.h"
#include "periodo_do_convenio.h"

struct TFrmRelConv : TFrmRelatorio {
    Janela janela{this, "Relatório Convenio"};
    TUmOuTodos cod_con{this, "Convênio", "TFrmConsConvenio", ":CODCON", {},
        {.falta = "Digite o Código do Convênio", .naoCadastrado = "Convênio não cadastrado"}};
    TRadioGroup RDG{this, "Tipo", "", {{"Detalhado"}, {"Resumido"}}};
    TPeriodo Periodo{this, "Período", "", {.novaLinha = true}};
    TEmpresas CheckEmp{this, ":CODEMP"};

    TFrmRelConv() {
        CheckEmp.todosComoNulo();
        // Each agreement found overwrites both dates. Reference day 15, seen on 3 March 2025,
        // gives 13 February to 15 March.
        cod_con.aoAchar([this](const Linha& convenio) {
            const auto [inicio, fim] = relatorios::periodoDoConvenio(convenio["DIA_REFERENCIA_CON"].inteiro(), QDate::currentDate());
            Periodo.inicio = inicio;
            Periodo.fim = fim;
        });
    }

    void demonstra() override { cod_con = 2; }

    // The caption of the chosen type is part of the layout's file name, as in
    // RelConvenioDetalhado.fr3, so renaming a choice means renaming its file.
    ListaImpressa lista() const override {
        ListaImpressa lista{.titulo = "Relatório de Fechamento de Convênio",
            .sql = "SELECT * FROM REL_CONVENIO_RESUMIDO(:CODCON, :CODEMP, :DATAINI, :DATAFIN) ORDER BY NOMECLI, CODCLI",
            .variaveis = {{"DATAINI", Periodo.inicio.texto()}, {"DATAFIM", Periodo.fim.texto()}, {"CONVENIO", cod_con.nome()}},
            .modelo = "Report\\RelConvenio" + RDG.currentText() + ".fr3",
            .nome = "CONVENIORES"};
        // The summary query runs for both types; the detailed one adds the accounts, tied to each
        // customer by CODCLI.
        if (RDG.indice() == 0)
            lista.detalhes = {{.sql = "SELECT * FROM REL_CONVENIO_DETALHADO(:CODCON, :CODEMP, :DATAINI, :DATAFIN) ORDER BY DATACTR, CODCTR",
                .chave = "CODCLI",
                .nome = "CONVENIODET"}};
        return lista;
    }
};

struct TFrmRelCliConv : TFrmRelatorio {
    Janela janela{this, "Relatório de Cliente por Convênio"};
    TFaixa Convenios{this, "Convênio", "TFrmConsConvenio", "C.COD_CON", {}, "O convênio final não pode ser menor que o convênio inicial"};

    void demonstra() override {
        Convenios.inicio = 1;
        Convenios.fim = 2;
    }

    ListaImpressa lista() const override {
        return {.titulo = "Relatório de Cliente - Por Convênio",
            .papel = ListaImpressa::A4,
            .sql =
                "SELECT C.COD_CLI, C.NOME_CLI, C.TELRES_CLI, C.TELCOM_CLI, C.CELULAR_CLI, C.COD_CON, V.NOME_CON FROM CLIENTE C "
                "JOIN CONVENIO V ON V.COD_CON = C.COD_CON WHERE {ONDE} ORDER BY C.COD_CON, C.NOME_CLI",
            .grupos = {{"COD_CON", "[COD_CON] - [NOME_CON]"}},
            .colunas = {{"Cód.", "COD_CLI"}, {"Descrição", "NOME_CLI"}, {"Telefone", "TELRES_CLI"}, {"Tel.Comercial", "TELCOM_CLI"},
                {"Celular", "CELULAR_CLI"}}};
    }
};

static Tela telas[] = {Tela::de<TFrmRelConv>(), Tela::de<TFrmRelCliConv>()};
