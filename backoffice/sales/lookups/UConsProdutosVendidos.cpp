#include "UListaDeVendas.h"

namespace {

Linha exemploDoCliente() {
    return {{"COD_CLI", 3}, {"NOME_CLI", leValor("SELECT NOME_CLI FROM CLIENTE WHERE COD_CLI = 3")}, {"COD_PRO", 1},
        {"DATAINI", QDate::currentDate().addDays(-60)}, {"DATAFIN", QDate::currentDate()}};
}

}  // namespace

struct TFrmConsProdVenda : TFrmListaDeVendas {
    Janela janela{this, "Consulta de Produtos por Venda", 12};
    TUmOuTodos EdtCodPro{&filtros, "Produto", "TFrmConsProd", "I.COD_PRO", {}, {.falta = "Digite o Código do Produto", .colunas = 5}};
    TPeriodo Periodo{&filtros, "Período", "I.DATA_VEN", {.inicial = QDate::currentDate().addDays(-30)}};
    TListaDeCodigos ComboCaixa{&filtros, "Caixa", "I.COD_CAI + 0", vendas::listaDeCaixas, "TODOS", {.colunas = 2}};
    TEmpresas CheckEmp{&filtros, "I.COD_EMP"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"CLIENTE", "NOME_CLI"}, {"QUANT.", "QUANT"}, {"VALOR", "UNITARIO"},
            {"DESCONTO", "DESCONTO"}, {"UNID.", "UNIDADE"}, {"EMP", "COD_EMP"}, {"COO", "CUPOM_FISCAL_VEN"}, {"CCF", "R04_CCF"},
            {"NOTA FISCAL", "NUMERO_NOTA_FISCAL"}, {"USUÁRIO", "NOME_USU"}},
        {.linhas = 14, .busca = "NOME_CLI"}};
    TRotulo LblVendas{this, "", {.colunas = 2}};
    TRotulo LblQuantidade{this, "", {.colunas = 4}};
    TSair BtnSair{this};

    void busca() override {
        const FiltrosDaLista pedidos = filtrosPedidos();
        LblVendas.escreve("");
        LblQuantidade.escreve("");
        carrega(DBGrid,
            "SELECT I.COD_VEN, I.DATA_VEN, I.COD_EMP, I.QUANT, I.UNITARIO, I.DESCONTO, V.CUPOM_FISCAL_VEN, V.R04_CCF, "
            "V.NUMERO_NOTA_FISCAL, C.NOME_CLI, M.DESCRICAO UNIDADE, U.NOME_USU FROM ITENS_VENDIDOS_DO_PRODUTO I "
            "LEFT JOIN VENDAS V ON V.COD_VEN = I.COD_VEN LEFT JOIN CLIENTE C ON C.COD_CLI = I.COD_CLI "
            "LEFT JOIN USUARIO U ON U.COD_USU = I.COD_USU LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
            "LEFT JOIN UNIDADE_MEDIDA M ON M.CODIGO = P.CODIGO_UNIDADE_SAIDA "
            "WHERE {ONDE} AND M.CODIGO IS NOT NULL ORDER BY I.DATA_VEN, I.COD_VEN, I.ORDEM",
            pedidos);
        const Tabela& itens = DBGrid.linhas();
        LblVendas.escreve(QString::number(itens.tamanho()) + " Venda(s)", tinta);
        LblQuantidade.escreve(itens.soma("QUANT").formata() + ' ' + DBGrid.atual()["UNIDADE"].texto().trimmed() + " Vendidas(os)", tinta);
    }

    void demonstra() override {
        EdtCodPro = 12;
        TFrmListaDeVendas::demonstra();
    }
};

struct TFrmProdutoCliente : TFrmListaDeVendas {
    Janela janela{this, "Produtos Vendidos", 9};
    TUmOuTodos EdtCodCli{&filtros, "Cliente", "TFrmConsCli", "I.COD_CLI", {}, {.colunas = 4}};
    TPeriodo Periodo{&filtros, "Período", "I.DATA_VEN"};
    TEmpresas CheckEmp{&filtros, "I.COD_EMP"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{
        this, {{"COD", "COD_PRO"}, {"QUANT.", "QUANT"}, {"DESCRIÇÃO DO PRODUTO", "NOME_PRO"}}, {.linhas = 12, .busca = "NOME_PRO"}};
    TBotao BtnVendas{this, "&Vendas", "", "TFrmVendasProduto", [this] { return Linha(listado).junta(DBGrid.atual()); }};
    TSair BtnSair{this};
    Linha listado;  // the customer and the days of the list, whatever was typed since

    void acerta() override { BtnVendas.libera(DBGrid.indice() >= 0); }

    void busca() override {
        exige(!EdtCodCli.vazio(), "", EdtCodCli);
        const FiltrosDaLista pedidos = filtrosPedidos();
        carrega(DBGrid,
            "SELECT I.COD_PRO, P.NOME_PRO, SUM(I.QUANT) QUANT FROM ITENS_VENDIDOS I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
            "WHERE {ONDE} GROUP BY 1, 2 ORDER BY 2, 1",
            pedidos);
        listado = Linha(pedidos.valores).poe("COD_CLI", EdtCodCli);
    }

    void demonstra() override {
        EdtCodCli = 3;
        TFrmListaDeVendas::demonstra();
    }
};

// The sales of COD_PRO to COD_CLI from DATAINI to DATAFIN, in all companies.
struct TFrmVendasProduto : TForm {
    Janela janela{this, "Produto/Venda"};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"VALOR", "UNITARIO"}, {.titulo = "QUANT.", .campo = "QUANT", .mascara = dinheiro}}};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        DBGrid.carrega(
            leTabela("SELECT COD_VEN, DATA_VEN, UNITARIO, QUANT FROM ITENS_VENDIDOS WHERE COD_CLI = :COD_CLI AND COD_PRO = :COD_PRO "
                     "AND DATA_VEN BETWEEN :DATAINI AND :DATAFIN ORDER BY DATA_VEN, COD_VEN, ORDEM",
                valores));
    }
};

// Is given the customer's row.
struct TSelIntervaloProduto : TFrmRelatorio {
    Janela janela{this, "Relatório Produto X Cliente", 4};
    TPeriodo Periodo{this, "Data Inicio :", "I.DATA_VEN"};
    TBotao BtnVisualizar{this, "&Visualizar o relatório", "",
        [this] {
            imprime(lista());
            conclui();
        },
        {.principal = true}};
    Valor COD;
    QString Nome;

    void abre(const Linha& cliente) override {
        COD = cliente["COD_CLI"];
        Nome = cliente["NOME_CLI"].texto().trimmed();
        Periodo.fim.rotula("Data Final :");
        BtnVis.mostra(false);
        BtnImp.mostra(false);
    }

    ListaImpressa lista() const override {
        const QString emReais = "R$ ,#0.00";
        return {.titulo = "Relatório de Produtos X Clientes",
            .filtros = {"Nome do Cliente : " + Nome, "Intervalo das vendas : de " + Periodo.inicio.texto() + " à " + Periodo.fim.texto()},
            .papel = ListaImpressa::A4,
            .sql =
                "SELECT I.COD_VEN, I.DATA_VEN, I.COD_PRO, P.NOME_PRO, I.QUANT, I.QUANT * I.UNITARIO TOTAL FROM ITENS_VENDIDOS I "
                "LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE I.COD_CLI = :CODCLI AND {ONDE} "
                "ORDER BY I.DATA_VEN, I.COD_VEN, I.ORDEM",
            .parametros = {{"CODCLI", COD}},
            .colunas = {{"Cód. Ven.", "COD_VEN"}, {"Data Ven.", "DATA_VEN"}, {"Cod. Pro.", "COD_PRO"}, {"Produto", "NOME_PRO"},
                {"Quant.", "QUANT", quantidade}, {"Valor", "TOTAL", emReais}},
            .fecho = {{"Total dos produtos", "soma(TOTAL)", emReais}}};
    }
};

struct TFrmConsAcrescimos : TFrmListaDeVendas {
    Janela janela{this, "Consulta de Acréscimos nas Vendas"};
    TPeriodo Periodo{&filtros, "Período", "V.DATA_VEN"};
    TEmpresas CheckEmp{&filtros, "V.COD_EMP + 0"};
    TBotao BtnOK{&filtros, "&Ok", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"CLIENTE", "NOME_CLI"}, {"ACRÉSCIMO", "ACRESCIMO_VEN"}, {"VL.VENDA", "TOTAL_VEN"}},
        {.linhas = 12, .busca = "NOME_CLI"}};
    TFigura EdtTotal{this, "Total dos Acréscimos", TFigura::Escura};
    TSair BtnSair{this};

    void acerta() override { EdtTotal = DBGrid.linhas().soma("ACRESCIMO_VEN"); }

    void busca() override {
        carrega(DBGrid,
            "SELECT V.COD_VEN, V.DATA_VEN, V.ACRESCIMO_VEN, V.TOTAL_VEN, C.NOME_CLI FROM VENDAS V "
            "LEFT JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI WHERE {ONDE} AND V.ACRESCIMO_VEN > 0 AND V.CANCELADA_VEN = 0 "
            "ORDER BY V.DATA_VEN, V.COD_VEN",
            filtrosPedidos());
    }
};

static Tela telas[] = {Tela::de<TFrmConsProdVenda>(), Tela::de<TFrmProdutoCliente>(),
    Tela::de<TFrmVendasProduto>().exemplo(exemploDoCliente), Tela::de<TSelIntervaloProduto>().exemplo(exemploDoCliente),
    Tela::de<TFrmConsAcrescimos>()};
