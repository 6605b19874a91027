/*
 * Shows an account's statement for a period, with opening and closing balances, and lets the user
 * reconcile entries by double click. The opening balance comes from saldoDaConta, and movimentoDe
 * sums the rows in the grid to reach the closing one, so the grid must be loaded before
 * mostraSaldos runs. The flag concilia, read from the company parameters on opening, governs the
 * reconciled column, the colours, the reconciled balances and the double click.
 */
#include "core/forms/leitura_filtrada.h"
#include "lancamentos.h"

namespace {

bool pendente(const Linha& lancamento) { return lancamento["CONCILIADO_LAN"] != int(LancamentoNaConta::Conciliado); }

struct Movimento {
    Currency creditos, debitos, conciliado;
};

// Credits and debits are gross sums, whereas conciliado is a signed net of the reconciled entries
// alone. A reconciled debit of 12,90 and a pending one of 250,00 give debitos 262,90 and
// conciliado -12,90.
Movimento movimentoDe(const Tabela& lancamentos) {
    Movimento soma;
    for (const Linha& lancamento : lancamentos) {
        const bool credito = lancamento["DC_LAN"] == int(LancamentoNaConta::Credito);
        const Currency valor = lancamento["VALOR_LAN"].moeda();
        (credito ? soma.creditos : soma.debitos) += valor;
        if (!pendente(lancamento)) soma.conciliado += credito ? valor : -valor;
    }
    return soma;
}

}  // namespace

struct TFrmExtratoCC : TForm {
    Janela janela{this, "Extrato Contas Corrente", 12};
    Filtros filtros{this};
    TUmOuTodos EdtCodConta{&filtros, "Conta", "TFrmConsConta", "L.COD_CONTA", {},
        {.falta = pagar::contaNaoAchada, .colunas = 6, .naoCadastrado = pagar::contaNaoAchada}};
    TPeriodo Periodo{&filtros, "Período", "L.DATAVENC_LAN"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { lista(); }};
    TCurrencyEdit Anterior{this, "Saldo Anterior:", "", {.soLeitura = true, .colunas = 3}};
    TCurrencyEdit AnteriorConciliado{this, "Saldo Anterior Conciliado:", "", {.soLeitura = true, .colunas = 3}};
    TCurrencyEdit Atual{this, "Saldo Atual:", "", {.soLeitura = true, .colunas = 3}};
    TCurrencyEdit AtualConciliado{this, "Saldo Atual Conciliado:", "", {.soLeitura = true, .colunas = 3}};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_LAN"}, {"CONC.", "CALC_CONCILIADO"}, {"EMISSÃO", "DATAEMI_LAN"}, {"VENCTO", "DATAVENC_LAN"}, {"VALOR", "VALOR_LAN"},
            {"D/C", "CALC_DC"}, {"CHEQUE", "NUM_CHEQUE_LAN"}, {"HISTÓRICO", "HISTORICO_LAN"}, {"TIPO DE DOCUMENTO", "NOME_DOC"},
            {"DOCUMENTO", "DOCUMENTO_LAN"}},
        {.linhas = 11}};
    TFigura Creditos{this, "Total dos Créditos"};
    TFigura Debitos{this, "Total dos Débitos"};
    TSair BtnSair{this};
    // Hides the function of the same name inside this form, which is why the write below is
    // spelled pagar::concilia.
    bool concilia = false;

    TFrmExtratoCC() {
        // No balance stands under another account's name.
        EdtCodConta.aoMudar([this] {
            // Must come before mostraSaldos, which sums whatever the grid still holds.
            DBGrid.esvazia();
            mostraSaldos({});
        });
        DBGrid.corDoTexto = [this](const Linha& lancamento) { return concilia && pendente(lancamento) ? vermelho : tinta; };
        connect(&DBGrid, &QAbstractItemView::doubleClicked, this, [this] { acao([this] { alternaConciliacao(); }); });
    }

    void abre(const Linha&) override {
        concilia = parametrosDaEmpresa()["SALDO_CONCILIADO_CC"].sim();
        DBGrid.ocultaColuna("CALC_CONCILIADO", !concilia);
        if (concilia) anuncia("Uses o duplo click para Conciliar os Lançamentos");
    }

    void lista() {
        // Both reads finish before the grid is touched, so if one of them throws, the old rows
        // stay together with their old balances.
        Tabela lancamentos = leFiltrada(*this, QString(pagar::sqlDosLancamentos) + " WHERE {ONDE} ORDER BY L.DATAVENC_LAN, L.COD_LAN");
        const SaldoDaConta anterior = saldoDaConta(EdtCodConta.codigo(), Periodo.inicio.data());
        DBGrid.carrega(std::move(lancamentos));
        mostraSaldos(anterior);
    }

    void mostraSaldos(const SaldoDaConta& anterior) {
        const Movimento periodo = movimentoDe(DBGrid.linhas());
        Anterior = anterior.total;
        // An opening balance of 400,00 with debits of 262,90 closes at 137,10. If only 12,90 of
        // them is reconciled, the reconciled balance closes at 387,10.
        Atual = anterior.total + periodo.creditos - periodo.debitos;
        AnteriorConciliado = concilia ? anterior.conciliado : Currency();
        AtualConciliado = concilia ? Currency(anterior.conciliado + periodo.conciliado) : Currency();
        Creditos = periodo.creditos;
        Debitos = periodo.debitos;
    }

    void alternaConciliacao() {
        // A copy, because lista replaces the grid's rows and COD_LAN is still needed afterwards to
        // put the selection back on the same entry.
        const Linha lancamento = DBGrid.atual();
        if (!concilia || lancamento.vazia()) return;
        // Toggles the state: a pending entry becomes reconciled, and a reconciled one goes back to
        // pending.
        acao([&] { pagar::concilia(lancamento, pendente(lancamento) ? LancamentoNaConta::Conciliado : LancamentoNaConta::Pendente); });
        lista();
        DBGrid.posiciona({{"COD_LAN", lancamento["COD_LAN"]}});
    }

    void demonstra() override {
        EdtCodConta = 2;
        Periodo.inicio = QDate::currentDate().addDays(-30);
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmExtratoCC>();
