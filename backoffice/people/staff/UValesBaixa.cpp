/*
 * Settles open vouchers of one employee, several at a time, by giving them today's date as payment
 * date. The list is read without locks, so the rows chosen on the screen are checked again one by
 * one when they are written. All of them go in one transaction: if one was paid or changed
 * elsewhere, none is settled. The list is then read again, whatever the outcome.
 */
#include "core/common/money/como_listado.h"
#include "core/common/money/confirmacao.h"
#include "core/forms/conferencias.h"
#include "core/forms/telas.h"
#include "core/forms/tenta_escrever.h"
#include "vales.h"

using namespace pessoas;

struct TFrmValesBaixa : TForm {
    Janela janela{this, "Vales [Baixa]", 9};
    Filtros filtros{this};
    TCodigo EdtCodFun{&filtros, "Cod.Func.", "", "TFrmConsFunc", {.falta = "Digite o código do funcionário", .colunas = 6}};
    TBotao BtnOK{&filtros, "&OK", "", [this] {
                     // Has to come first: it stops on a missing employee code, before the list is
                     // read.
                     confereCampos();
                     lista();
                 }};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_VALE"}, {"DATA", "DATA_VALE"}, {"DT.PAGTO.", "DATA_PAGTO"}, {"VALOR", "VALOR_VALE"},
            {"AUTORIZADO", "AUTORIZADO_VALE"}},
        {.linhas = 10, .varias = true}};
    TFigura Total{this, "Total >>>", TFigura::Escura};
    TBotao BtnBaixar{this, "&Baixar", "", [this] { baixa(); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmValesBaixa() {
        EdtCodFun.aoMudar([this] { DBGrid.esvazia(); });  // nobody settles one employee's vouchers under another's name
        enterNaoPassaVazio(EdtCodFun, "Funcionário não cadastrado");
        DBGrid.setStatusTip("Shift, Ctrl e Ctrl+A selecionam vários vales");
    }
    void acerta() override { Total = DBGrid.linhas().soma("VALOR_VALE"); }

    void lista() {
        DBGrid.esvazia();  // no selection passes on to other vouchers
        DBGrid.carrega(leTabela(
            "SELECT * FROM VALES_FUNCIONARIO WHERE COD_FUN = :F AND DATA_PAGTO IS NULL ORDER BY DATA_VALE, COD_VALE", {{"F", EdtCodFun}}));
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }

    void baixa() {
        // A copy of the rows as they were listed. Their values are needed later, to be compared
        // with what is stored.
        const std::vector<Linha> vales = DBGrid.selecionadas();
        exige(!vales.empty(), "Selecione o(s) Vale(s)");
        Currency valor;  // the total on the screen is of all that are listed
        for (const Linha& vale : vales) valor += vale["VALOR_VALE"].moeda();
        if (pergunta(confirmacaoDoValor(QString("a Baixa de %1 vale(s),").arg(vales.size()), valor), "Baixa de Vale(s)"))
            tentaEscrever(*this, "Erro ao baixar os vales", [&](Transacao& t) { baixaVales(t, vales); });
        lista();  // also after a failure, which may come of another station's work
    }

    static void baixaVales(Transacao& t, const std::vector<Linha>& vales) {
        for (const Linha& vale : vales) {
            // The lock comes before the comparison, so the row cannot change between the check and
            // the update.
            travaValeEmAberto(t, vale["COD_VALE"]);
            // Employee and value must still be those the user saw. A voucher listed at 80,50 and
            // since changed to 99,00 is not settled on the strength of the old total.
            alteraSeComoListado(t, "VALES_FUNCIONARIO", {{"COD_VALE", vale["COD_VALE"]}},
                {{"COD_FUN", vale["COD_FUN"]}, {"VALOR_VALE", vale["VALOR_VALE"]}}, {{"DATA_PAGTO", QDate::currentDate()}});
        }
    }

    void demonstra() override {
        EdtCodFun = 1;
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmValesBaixa>();
