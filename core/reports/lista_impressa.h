#pragma once

#include "platform/report/impresso.h"

struct Restricao;

// Of a column; any other mask will do as well. Without one, a field is written as its type asks.
inline namespace formatos {
inline constexpr char dinheiro[] = ",#0.00", quantidade[] = ",#0.000", custo[] = ",#0.0000", percentual[] = ",#0.00", inteiro[] = ",#0";
inline constexpr char somada[] = "sim";  // the total of a column that is its sum
}  // namespace formatos

// What was read for a list, in the order of its declaration.
struct DadosDaLista {
    Tabela linhas;
    std::vector<Tabela> detalhes = {}, resumos = {};
    Linha variaveis = {};
};

// A printed list, as a value: docs/screens.md has examples, platform/report/README.md the expressions.
// A "phrase" is a text with "[expression]" or "[expression:dinheiro]" in it. It comes from the code: what a user typed goes into
// `titulo`, `filtros` or `variaveis`, which are printed as they are.
struct ListaImpressa {
    enum Papel { Carta, A4, CartaDeitada, A4Deitada };  // a list that does not fit is turned anyway
    enum Destino { NaTela, NaImpressora };

    struct Coluna {
        QString titulo;
        QString campo;  // or an expression
        QString formato = {};
        QString total = {};  // `somada`, or its own expression: "soma(LUCRO) * 100 / soma(CUSTO)"
        QString cor = {};    // an expression
        bool mostra = true;
    };
    struct Grupo {
        QString chave;       // a column of the query, "P.COD_SEC" or "COD_SEC"; empty switches the group off
        QString titulo;      // a phrase of one or more lines
        QString ordem = {};  // in {ORDEM}, where that is not the key: "RAZAO_FOR, COD_FOR"
        bool novaPagina = false;
    };
    struct Fecho {
        QString legenda;  // a phrase
        QString expressao = {};
        QString formato = dinheiro;
    };
    // One more query with the same filters. A detail is printed under each row that has its key, a summary after the list.
    struct Parte {
        QString sql = {};
        QString chave = {};   // of a detail: "COD_VEN", or "TIPO, COD_VEN"
        QString titulo = {};  // a phrase
        std::vector<Coluna> colunas = {};
        QString cor = {};
        QString total = "Total";
        QString nome = {};  // for a template, and for "soma(ITENS.VALOR)"
    };

    QString titulo = {};
    QStringList filtros = {};  // labels, as `legenda()` gives them; empty ones are passed over
    Papel papel = Carta;

    // {ONDE} stands for the filters' conditions, {ORDEM} for the keys of the groups and then the chosen TOrdem. A query that lacks the
    // first gets a WHERE at its end, and one without an order of its own an ORDER BY. In all other queries only the marks count.
    QString sql = {};
    Linha parametros = {};                             // besides the filters' and :CODEMP
    std::vector<const Restricao*> ignora = {};         // filters of the window that add no condition to this list
    QString sqlDasVariaveis = {};                      // each column of its one row is a variable
    Linha variaveis = {};                              // for expressions, phrases and a template
    std::function<void(Tabela&)> calcula = {};         // adds columns to the rows, with the business's own functions
    std::function<void(DadosDaLista&)> completa = {};  // after it, with all that was read

    std::vector<Fecho> abertura = {};  // above the first row: "Saldo Anterior"
    std::vector<Grupo> grupos = {};    // the outermost first
    std::vector<Coluna> colunas = {};
    QString modelo = {};     // in place of the columns and of all else that is drawn: a file that a shop may replace
    QString nome = "DADOS";  // of the rows, for a template
    std::vector<Parte> detalhes = {};
    std::vector<Fecho> fecho = {};  // under the total
    std::vector<Parte> resumos = {};

    QString cor = {};  // of a row, an expression: "se(CANCELADA; 'red')"
    bool zebrada = false;
    QString subtotal = "Sub Total", total = "Total";  // phrases; an empty one leaves that row out
};

Relatorio relatorioDe(const ListaImpressa& lista, DadosDaLista dados);

// The preview, or the printer dialog and then paper; both begin at the workstation's printer for reports.
void imprimeRelatorio(const Relatorio& relatorio, ListaImpressa::Destino destino);

// Prints rows that a screen already holds.
void emLista(const ListaImpressa& lista, Tabela linhas, ListaImpressa::Destino destino = ListaImpressa::NaTela);

// For prova(): fails on a field that the rows lack, also when there is no row. With a name and PASTA_PROVAS it leaves a PDF there.
void provaLista(const QString& nome, const ListaImpressa& lista, DadosDaLista dados);
