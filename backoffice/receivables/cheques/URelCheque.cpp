#include "cheques.h"
#include "core/reports/relatorio.h"
#include "lista_de_cheques.h"
#include "platform/base/datas.h"

using namespace receber;

struct TFrmRelCheque : TFrmRelatorio {
    enum Tipo { Abertos, Devolvidos, Pagos, Depositados, Todos };

    Janela janela{this, "Relatório de Cheques"};
    TPeriodo Periodo{this, "Período", ""};
    TEmpresas CheckEmp{this, "C.COD_EMP"};
    TFiltro Rdg{this, "Tipo",
        {{"Em Aberto", abertosNoPeriodo}, {"Devolvidos", devolvidosNoPeriodo}, {"Pagos", pagosNoPeriodo},
            {"Depositados", depositadosNoPeriodo}, {"Todos"}},
        {.colunas = 2}};
    TUmOuTodos EdtCodCli{this, "Cliente", "TFrmConsCli", ":CLIENTE", "Todos os Clientes"};

    void acerta() override { Periodo.libera(Rdg.indice() != Todos); }

    QString titulo() const {
        if (Rdg.indice() == Todos) return "Relatório de Cheques do Cliente: " + (EdtCodCli.todos() ? "Todos" : EdtCodCli.nome());
        return "Relatório de Cheques " + (Rdg.indice() == Abertos ? "em Aberto" : Rdg.currentText()) +
               " no Período: " + formataData(Periodo.inicio.data()) + " à " + formataData(Periodo.fim.data());
    }

    ListaImpressa lista() const override {
        const QString ordem = Rdg.indice() == Abertos ? "C.VENCTO_CHE" : Rdg.indice() == Pagos ? "C.PAGTODEV_CHE" : "C.EMISSAO_CHE";
        const QString cheques = chequesOnde(EdtCodCli.todos() ? "TRUE" : doClienteOuEmitente, ordem + ", C.COD_CHE");
        ListaImpressa lista{.titulo = titulo(),
            .filtros = {Rdg.indice() == Todos ? "" : EdtCodCli.legenda()},
            .sql = cheques,
            .colunas = colunasDosCheques(),
            .total = "Total:"};
        if (Rdg.indice() != Abertos)
            lista.detalhes = {{.sql = cheques,
                .chave = "COD_CHE",
                .colunas = {{"1º Dep.:", "PRIDEP_CHE"}, {"1º Dev.:", "PRIDEV_CHE"}, {"2º Dep.:", "SEGDEP_CHE"}, {"2º Dev.:", "SEGDEV_CHE"},
                    {"Pagto.:", "PAGTODEV_CHE"}},
                .total = ""}};
        return lista;
    }

    void demonstra() override { Periodo.fim = QDate::currentDate().addDays(30); }
};

static Tela tela = Tela::de<TFrmRelCheque>();
