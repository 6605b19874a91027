/*
 * Prints two bank account reports: the pending debits grouped by due date, and an account
 * statement with a running balance. Each form holds the filters that fill {ONDE}, and its lista
 * describes title, SQL, columns and totals for the report base to print. The statement also reads
 * an opening balance first, because the balance column starts from it.
 */
#include "core/reports/relatorio.h"
#include "lancamentos.h"

static QString deAte(const TPeriodo& periodo) { return periodo.inicio.texto() + " à " + periodo.fim.texto(); }

struct TFrmRelCCAberto : TFrmRelatorio {
    Janela janela{this, "Relatório de Cheques em Aberto"};
    TUmOuTodos EdtCodCC{
        this, "Conta Corrente", "TFrmConsConta", "L.COD_CONTA", "Todas as Contas", {.falta = "Conta Corrente não Cadastrada"}};
    TCheckBox CheckPeriodo{this, "Usar Período"};
    TPeriodo Periodo{this, "Período", "L.DATAVENC_LAN"};
    TEmpresas CheckEmp{this, "L.COD_EMP"};

    // Starts with the all-accounts box unticked and the focus on the account, so a code can be
    // typed at once.
    void abre(const Linha&) override {
        *EdtCodCC.caixa = "N";
        EdtCodCC.focaliza();
    }
    // Unless the box is ticked, the period is locked and doesn't restrict the report; the title
    // then leaves it out as well.
    void acerta() override { Periodo.libera(bool(CheckPeriodo)); }

    ListaImpressa lista() const override {
        return {.titulo = "Relatório de Cheques em Aberto" + (CheckPeriodo ? " no Período: " + deAte(Periodo) : QString()),
            .sql = QString(pagar::sqlDosLancamentos) + " WHERE {ONDE} AND " + pagar::chequeEmAberto + " ORDER BY {ORDEM}, L.NUM_CHEQUE_LAN",
            .grupos = {{"L.DATAVENC_LAN", "Vencimento: [DATAVENC_LAN]"}},
            .colunas = {{"Cód.", "COD_LAN"}, {"Descrição da Conta", "NOME_CONTA"}, {"Cheque", "NUM_CHEQUE_LAN"}, {"Emissão", "DATAEMI_LAN"},
                {"Valor", "VALOR_LAN", dinheiro, somada}, {"Histórico", "HISTORICO_LAN"}},
            .subtotal = "Sub Total:",
            .total = "Total Geral:"};
    }

    void demonstra() override { EdtCodCC = 2; }
};

struct TFrmRelExtratoCC : TFrmRelatorio {
    Janela janela{this, "Relatório de Extrato do Contas Corrente"};
    TUmOuTodos cod_conta{this, "Conta", "TFrmConsConta", "COD_CONTA", {},
        {.falta = pagar::contaNaoAchada, .colunas = 6, .naoCadastrado = pagar::contaNaoAchada}};
    TPeriodo Periodo{this, "Período", "DATAVENC_LAN"};
    TEmpresas CheckEmp{this, "COD_EMP"};

    ListaImpressa lista() const override {
        Currency anterior;
        // The opening balance has to cover the same companies as the rows. With CheckEmp unticked
        // it is limited to the session's company, so another company's earlier credit of 1000,00
        // doesn't raise it.
        comErro("Erro ao Buscar o Saldo Anterior",
            [&] { anterior = saldoDaConta(cod_conta.codigo(), Periodo.inicio.data(), CheckEmp ? 0 : sessao().iEmp).total; });
        // VALOR is the signed amount, negative for debits, so that the balance column can add it
        // up row by row: an opening 400,00 followed by a debit of 12,90 shows 387,10. The order by
        // due date and code therefore decides each intermediate balance.
        return {.titulo = "Relatório de Extrato da Conta: " + cod_conta.nome(),
            .filtros = {"Período: " + deAte(Periodo), CheckEmp.legenda()},
            .sql =
                "SELECT L.*, IIF(DC_LAN = 1, VALOR_LAN, -VALOR_LAN) VALOR FROM LANCAMENTOS_CONTAS_CORRENTE L WHERE {ONDE} ORDER BY "
                "DATAVENC_LAN, COD_LAN",
            .variaveis = {{"ANTERIOR", anterior}},
            .abertura = {{"Saldo Anterior", "ANTERIOR"}},
            .colunas = {{"Cód.", "COD_LAN"}, {"Emissão", "DATAEMI_LAN"}, {"Venc.", "DATAVENC_LAN"}, {"Documento", "DOCUMENTO_LAN"},
                {"Histórico", "HISTORICO_LAN"}, {"Valor", "VALOR", dinheiro}, {"Saldo", "ANTERIOR + soma(VALOR)", dinheiro}}};
    }

    void demonstra() override { cod_conta = 2; }
};

static Tela telas[] = {Tela::de<TFrmRelCCAberto>(), Tela::de<TFrmRelExtratoCC>()};
