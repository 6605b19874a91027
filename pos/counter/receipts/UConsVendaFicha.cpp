/*
 * Lets the operator reprint the order ticket of one of the register's last two paid sales. Loading
 * the sales also loads the items of the current one, and moving to another row loads them again.
 * The button and choosing a row lead to the same confirmation, after which DMRelatorios prints the
 * ticket.
 */
#include "core/forms/telas.h"
#include "dm_relatorios.h"
#include "pos/core/dm_pdv.h"

using namespace pos;

struct TfrmConsVendaFicha : TForm {
    Janela janela{this, "Reimpressão de Ficha - Últimas Vendas"};
    TDBGrid Vendas{this, {{"CÓDIGO", "COD_VEN"}, {"DATA/HORA VENDA", "DATA_HORA_VEN"}, {"TOTAL (R$)", "TOTAL_VEN"}}, {.linhas = 2}};
    TDBGrid Itens{this, {{"Produto", "COD_PRO"}, {"Descrição", "NOME_PRO"}, {"Qtde", "QUANT"}, {"Valor Unit. R$", "VALOR", 0, ",0.00"}},
        {.grupo = "Itens da Venda"}};
    TBotao BtnImprimir{this, "&Imprimir", "", [this] { imprime(); }, {.principal = true}};
    TSair BtnSair{this};

    TfrmConsVendaFicha() {
        Vendas.aoMudarLinha = [this] { mostraItens(); };
        Vendas.aoEscolher = [this] { imprime(); };
    }

    void abre(const Linha&) override {
        // On a register without tickets the grids stay empty, and ImprimeFicha would print nothing
        // there anyway.
        if (DM.terminal.bImprimeFicha) mostraVendas();
    }
    void acerta() override { BtnImprimir.libera(!Vendas.atual().vazia()); }
    void demonstra() override {
        mostraVendas();
        acertaTudo();
    }

    // The sale that is still open has no payments yet, and gets no ticket.
    void mostraVendas() {
        // Company and register are fixed by the WHERE, so the order comes down to COD_VEN, newest
        // first, before FIRST 2 cuts the list.
        Vendas.carrega(
            leTabela("SELECT FIRST 2 V.COD_VEN, V.DATA_HORA_VEN, V.TOTAL_VEN FROM VENDAS V "
                     "WHERE V.COD_EMP = :CODEMP AND V.COD_CAI = :CODCAI AND V.CANCELADA_VEN = 0 "
                     "AND EXISTS (SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO P WHERE P.COD_VENDA = V.COD_VEN) "
                     "ORDER BY V.COD_EMP DESC, V.COD_CAI DESC, V.COD_VEN DESC",
                doCaixa()));
        mostraItens();
    }

    void mostraItens() {
        // Cancelled items are left out, as on the ticket itself. The LEFT JOIN keeps an item whose
        // product is no longer registered.
        Itens.carrega(
            leTabela("SELECT I.COD_PRO, P.NOME_PRO, I.QUANT, I.VALOR FROM ITENS_VENDA I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
                     "WHERE I.COD_VEN = :COD_VEN AND I.CANCELADO = 0 ORDER BY I.ORDEM",
                {{"COD_VEN", Vendas.atual()["COD_VEN"]}}));
    }

    void imprime() {
        // Choosing a row gets here without passing the button, so the check for an empty grid is
        // repeated.
        if (Vendas.atual().vazia() || !pergunta("Deseja imprimir a ficha?", "Impressão de Ficha")) return;
        DMRelatorios.ImprimeFicha(Vendas.atual()["COD_VEN"].inteiro());
        conclui();
    }
};

static Tela tela = Tela::de<TfrmConsVendaFicha>();
