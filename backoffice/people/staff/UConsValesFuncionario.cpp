/*
 * Lists vouchers by employee and situation, with their total, and hands the chosen one back to the
 * window that asked for it. Only an open voucher can be handed over.
 */
#include "core/forms/filtros.h"
#include "core/forms/leitura_filtrada.h"
#include "core/forms/telas.h"
#include "vales.h"

using namespace pessoas;

struct TFrmConsValesFuncionario : TForm {
    Janela janela{this, "Vales Funcionário [Consulta]", 9};
    Filtros filtros{this};
    TUmOuTodos EdtCodFun{
        &filtros, "Cod.Func.", "TFrmConsFunc", "V.COD_FUN", "Todos os Funcionários", {.falta = "Funcionário não cadastrado", .colunas = 6}};
    TRadioGroup RdgSituacao{&filtros, "Situação", "", {{"Em Abertos", "A"}, {"Pagos", "P"}, {"Todos", "T"}}, {.inicial = "T"}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { lista(); }};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_VALE"}, {"DATA", "DATA_VALE"}, {"DT.PAGTO.", "DATA_PAGTO"}, {"FUNCIONÁRIO", "NOME_FUN"}, {"VALOR", "VALOR_VALE"},
            {"AUTORIZADO", "AUTORIZADO_VALE"}},
        {.linhas = 12}};
    TFigura Total{this, "Total >>>", TFigura::Escura};
    TBotao BtnLocalizar{this, "&Localizar", "",
        [this] {
            // Must precede devolve: on a paid voucher it stops here, with the message, and the
            // list stays open.
            exigeValeEmAberto(DBGrid.atual());
            devolve(DBGrid.atual());
        },
        {.principal = true}};
    TSair BtnSair{this};

    TFrmConsValesFuncionario() {
        DBGrid.aoEscolher = [this] { BtnLocalizar.clica(); };
    }
    // The total is of the listed rows, so it follows the filters. Without a current row there is
    // nothing to hand back and the button is disabled.
    void acerta() override {
        Total = DBGrid.linhas().soma("VALOR_VALE");
        BtnLocalizar.libera(DBGrid.indice() >= 0);
    }
    void demonstra() override { BtnOK.clica(); }

    void lista() {
        // The employee filter takes the place of {ONDE}. The situation is compared with two
        // values: T matches every row, and otherwise the IIF gives A for a voucher without payment
        // date and P for one with it. So P keeps a paid voucher because 'P' is in ('T', 'P'), and
        // drops an open one because it is not in ('T', 'A').
        DBGrid.carrega(leFiltrada(*this,
            "SELECT V.*, F.NOME_FUN FROM VALES_FUNCIONARIO V JOIN FUNCIONARIO F ON F.COD_FUN = V.COD_FUN WHERE {ONDE} "
            "AND CAST(:SITUACAO AS CHAR(1)) IN ('T', IIF(V.DATA_PAGTO IS NULL, 'A', 'P')) ORDER BY V.DATA_VALE, V.COD_VALE",
            {{"SITUACAO", RdgSituacao}}));
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }
};

static Tela tela = Tela::de<TFrmConsValesFuncionario>();
