/*
 * Lists the clients, or their children, whose birthday falls in a period, and prints what was
 * listed. The radio button picks the query, the grid and the printed columns together, through
 * quem and grade. busca fills the visible grid and notes the period it used; imprime prints those
 * same rows under that period, searching first if nothing was listed yet.
 */
#include "core/forms/conferencias.h"
#include "core/forms/leitura_filtrada.h"
#include "core/forms/telas.h"
#include "core/reports/lista_impressa.h"
#include "periodo_de_aniversario.h"

using namespace pessoas;

namespace {

// Whose birthdays.
struct Aniversariantes {
    // The query stops before WHERE, which busca adds. The name and birth columns are written as
    // the query needs them, with their alias where it has one.
    QString sql, nome, nascimento;
    std::vector<ListaImpressa::Coluna> noPapel;
};

Aniversariantes dosClientes() {
    return {"SELECT COD_CLI, NOME_CLI, NASCIMENTO_CLI, TELRES_CLI, TELCOM_CLI FROM CLIENTE C", "NOME_CLI", "NASCIMENTO_CLI",
        {{"Cód.", "COD_CLI"}, {"Cliente", "NOME_CLI"}, {"Nasc.", "NASCIMENTO_CLI"}, {"Tel.Res.", "TELRES_CLI"},
            {"Tel.Com.", "TELCOM_CLI"}}};
}

// The telephones are those of the client, as children have none of their own here.
Aniversariantes dosFilhos() {
    return {
        "SELECT F.NOME, F.DATA_NASCIMENTO, C.NOME_CLI, C.TELRES_CLI, C.TELCOM_CLI FROM FILHOS F JOIN CLIENTE C ON C.COD_CLI = F.COD_CLI",
        "F.NOME", "F.DATA_NASCIMENTO",
        {{"Filho", "NOME"}, {"Nasc.", "DATA_NASCIMENTO"}, {"Tel.Res.", "TELRES_CLI"}, {"Tel.Com.", "TELCOM_CLI"}, {"Cliente", "NOME_CLI"}}};
}

}  // namespace

struct TFrmConsAniversario : TForm {
    Janela janela{this, "Consulta de Aniversariantes", 9};
    Filtros filtros{this};
    TPeriodoDeAniversario Periodo{&filtros, "Período", ""};
    TComboBox ComboCons{&filtros, "Ordenado por", "", {{"NOME"}, {"CODIGO"}, {"DATA"}}, {.colunas = 2}};
    TRadioGroup RadioGroup1{&filtros, "Aniversário de", "", {{"Clientes"}, {"Filhos"}}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid GridClientes{this,
        {{"CÓD.", "COD_CLI"}, {"DESCRIÇÃO DO CLIENTE", "NOME_CLI"}, {"NASCIMENTO", "NASCIMENTO_CLI"}, {"TEL.RES.", "TELRES_CLI"},
            {"TEL.COM.", "TELCOM_CLI"}},
        {.linhas = 12}};
    TDBGrid GridFilhos{this,
        {{"FILHO", "NOME"}, {"NASCIMENTO", "DATA_NASCIMENTO"}, {"CLIENTE", "NOME_CLI"}, {"TEL. RES.", "TELRES_CLI"},
            {"TEL.COM.", "TELCOM_CLI"}},
        {.linhas = 12}};
    TBotao BtnImprimir{this, "&Imprimir", "", [this] { imprime(); }, {.principal = true}};
    TSair BtnSair{this};

    QString periodoListado;  // the dates may have been changed since; empty while nothing is listed

    TFrmConsAniversario() {
        // Runs with the new choice already made, so grade() is the grid about to be shown. Old
        // rows in it would belong to an earlier search.
        RadioGroup1.aoMudar([this] {
            grade().esvazia();
            periodoListado.clear();
        });
    }
    void acerta() override {
        GridClientes.mostra(!deFilhos());
        GridFilhos.mostra(deFilhos());
    }

    bool deFilhos() const { return RadioGroup1.indice() == 1; }
    Aniversariantes quem() const { return deFilhos() ? dosFilhos() : dosClientes(); }
    TDBGrid& grade() { return deFilhos() ? GridFilhos : GridClientes; }

    void busca() {
        confereCampos();
        // The starting date gets the focus when the period is out of order.
        exigeDatasEmOrdem(Periodo.inicio.data(), Periodo.fim.data(), Periodo.inicio);
        const Aniversariantes lista = quem();
        // The period is declared without a column, since that depends on the choice; it must be
        // told before leFiltrada turns the filters into the text for {ONDE}.
        Periodo.sobre(lista.nascimento);
        // In the order of the items of ComboCons. Both queries call CLIENTE C, so for children the
        // code is that of their client. DATA sorts by the full date of birth, the year coming
        // first.
        const QString ordens[] = {lista.nome, "C.COD_CLI", lista.nascimento};
        grade().carrega(leFiltrada(*this, lista.sql + " WHERE {ONDE} ORDER BY " + ordens[ComboCons.indice()]));
        // Noted only after the grid was loaded, so a search stopped by its checks leaves the text
        // as it was.
        periodoListado = Periodo.texto();
        exige(!grade().linhas().vazia(), "Nenhum aniversariante neste período !");
    }

    void imprime() {
        if (periodoListado.isEmpty()) acao([this] { busca(); });
        // Still empty when the search did not get as far as listing, for instance with a missing
        // or inverted date; there is nothing to print then.
        if (periodoListado.isEmpty()) return;
        const QString titulo =
            QString("Relatorio de %1 [Aniversariantes] no Período %2").arg(deFilhos() ? "Filhos" : "Cliente", periodoListado);
        // The rows come from the grid and not from a new query, so the paper agrees with the
        // screen even if the filters were touched since.
        emLista({.titulo = titulo, .papel = ListaImpressa::A4, .colunas = quem().noPapel}, grade().linhas());
    }

    void demonstra() override { BtnOK.clica(); }
};

static Tela tela = Tela::de<TFrmConsAniversario>();
