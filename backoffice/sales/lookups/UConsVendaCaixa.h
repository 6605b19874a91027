#pragma once

#include "UListaDeVendas.h"
#include "movimento_do_caixa.h"

struct TFrmConsVendaCaixa : TFrmListaDeVendas {
    TFrmConsVendaCaixa();

    // A page with the rows behind one of the figures.
    struct Aba : Pagina {
        Aba(TFrmConsVendaCaixa* form, const QString& titulo, const QString& sql, std::vector<ColunaDaGrade> colunas);
        QString sql;
        TDBGrid DBGrid;
    };

    Janela janela{this, "Vendas/Caixa", 12};
    TPeriodoComHoras Periodo{&filtros, "Período", "V.DATA_VEN", "V.DATA_HORA_VEN"};
    TListaDeCodigos ComboCaixa{&filtros, "Caixa", ":CAIXA", vendas::listaDeCaixas, "TODOS", {.colunas = 2}};
    TListaDeCodigos ComboOperador{&filtros, "Operador", ":OPERADOR", vendas::listaDeOperadores, "TODOS", {.colunas = 2}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};

    Pagina Vendas{this, "Vendas"};
    TDBGrid DBGridFormas{&Vendas, {{"DESCRIÇÃO", "DESCRICAO"}, {"TOTAL", "TOTAL"}}, {.colunas = 3}};
    TDBGrid DBGridVendas{&Vendas, {}, {.colunas = 9}};
    Aba Recebimento, ComDesconto, Canceladas, ItensCancelados, Cheques;

    TCurrencyEdit EdtDescontosVendas{this, "SubTotal", "", {.soLeitura = true, .grupo = "Descontos Concedidos"}};
    TCurrencyEdit EdtDescontosItens{this, "Itens", "", {.soLeitura = true}};
    TCurrencyEdit EdtVendasCanceladas{this, "Vendas Canc.", "", {.soLeitura = true, .grupo = "Cancelamentos"}};
    TCurrencyEdit EdtItensCancelados{this, "Itens Canc.", "", {.soLeitura = true}};
    TCurrencyEdit EdtChequeVista{this, "Ch. A Vista", "", {.soLeitura = true, .grupo = "Cheques"}};
    TCurrencyEdit EdtChequePrazo{this, "Ch.A Prazo", "", {.soLeitura = true}};
    TCurrencyEdit EdtTotalCheque{this, "Total Cheques", "", {.soLeitura = true}};
    TFigura EdtTotalVendas{this, "Total das Vendas"};
    TFigura EdtRecebimento{this, "Recebimento"};
    TFigura EdtTotal{this, "Total", TFigura::Escura};

    TBotao BtnItens{this, "&Itens", "", "TFrmItensVenda", [this] { return linhaAtual(); }};
    TBotao BtnSegundaVia;
    TBotao BtnImp;
    TSair BtnSair{this};

    void prova() override;

private:
    void busca() override;
    void acerta() override;
    void listaVendasDaForma();
    void lista(Aba& aba);
    Linha linhaAtual() const;

    vendas::TotaisDoCaixa totais_;
    std::optional<vendas::Recibo> resumo_;  // of the totals that are shown, whatever was typed since
};
