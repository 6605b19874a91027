/*
 * Lists pending debits, for one account or for all, and marks the selected one as reconciled. The
 * filters supply the {ONDE} condition in lista, whose rows fill the grid, and acerta derives the
 * total and the state of the settle button from that grid. After writing, baixa lists again, so
 * the settled entry drops out and the total falls.
 */
#include "core/forms/leitura_filtrada.h"
#include "lancamentos.h"

struct TFrmConsCCChequesAberto : TForm {
    Janela janela{this, "Consulta de Cheque em Aberto [Contas Corrente]", 9};
    Filtros filtros{this};
    TUmOuTodos cod_conta{&filtros, "Conta", "TFrmConsConta", "L.COD_CONTA", {},
        {.falta = pagar::contaNaoAchada, .colunas = 5, .naoCadastrado = pagar::contaNaoAchada}};
    TPeriodo Periodo{&filtros, "Vencimento", "L.DATAVENC_LAN"};
    TCheckBox CheckTodos{&filtros, "Todos"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { lista(); }};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_LAN"}, {"EMISSÃO", "DATAEMI_LAN"}, {"VENCTO.", "DATAVENC_LAN"}, {"CHEQUE", "NUM_CHEQUE_LAN"}, {"VALOR", "VALOR_LAN"},
            {"HISTÓRICO", "HISTORICO_LAN"}, {"DOCUMENTO", "DOCUMENTO_LAN"}, {"TIPO DOCUMENTO", "NOME_DOC"}},
        {.linhas = 10}};
    TFigura Total{this, "Total", TFigura::Escura};
    TBotao BtnBaixar{this, "&Baixar", "", [this] { baixa(); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmConsCCChequesAberto() {
        // Empties the grid so that a row listed for the previous account can't be settled under
        // the new one.
        cod_conta.aoMudar([this] { DBGrid.esvazia(); });
    }

    void acerta() override {
        Periodo.libera(!CheckTodos);
        BtnBaixar.libera(DBGrid.indice() >= 0);
        Total = DBGrid.linhas().soma("VALOR_LAN");
    }

    void lista() {
        DBGrid.carrega(leFiltrada(*this,
            QString(pagar::sqlDosLancamentos) + " WHERE {ONDE} AND " + pagar::chequeEmAberto + " ORDER BY L.DATAVENC_LAN, L.COD_LAN"));
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }

    void baixa() {
        if (!pergunta("Confirma a Baixa do Cheque?", "Atenção")) return;
        acao([this] { comErro("Erro ao baixar o cheque", [this] { pagar::concilia(DBGrid.atual(), LancamentoNaConta::Conciliado); }); });
        lista();
    }

    void demonstra() override {
        cod_conta = 2;
        CheckTodos = "S";
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmConsCCChequesAberto>();
