#include "core/forms/leitura_filtrada.h"

struct TFrmConsEntradasProduto : TForm {
    Janela janela{this, "Consulta de Produtos por Entrada", 12};
    Filtros filtros{this};
    TCodigo EdtCodPro{&filtros, "Produto", "", "TFrmConsProd", {.falta = "Digite o Código do Produto"}};
    TPeriodo Periodo{&filtros, "Período", "E.DATAENT_ENT", {.inicial = QDate::currentDate().addDays(-30)}};
    TEmpresas CheckEmp{&filtros, "I.COD_EMP"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_ENT"}, {"DATA ENT.", "DATAENT_ENT"}, {"FORNECEDOR", "RAZAO_FOR"}, {"QUANT.", "QTD_PRO"},
            {"VALOR UNIT.", "VALOR_UNIT_PRO"}, {"CUSTO", "CUSTO"}, {"% ICMS", "PERC_ICMS"}, {"% IPI", "PERC_IPI"}, {"% DESC.", "PERC_DESC"},
            {"% ACRES.", "PERC_ACRES"}, {"EMP", "COD_EMP"}},
        {.linhas = 12}};
    TRotulo LEntradas{this, "", {.colunas = 2}};
    TRotulo LComprados{this, "", {.colunas = 4}};
    TSair BtnSair{this};

    void busca() {
        const Tabela compras = leFiltrada(*this,
            "SELECT I.*, E.DATAENT_ENT, F.RAZAO_FOR FROM ITENS_ENTRADA I LEFT JOIN ENTRADAS E ON E.COD_ENT = I.COD_ENT "
            "LEFT JOIN FORNECEDOR F ON F.COD_FOR = E.COD_FOR WHERE I.COD_PRO = :PRODUTO AND {ONDE} "
            "ORDER BY E.DATAENT_ENT, I.COD_ENT, I.ORDEM",
            {{"PRODUTO", EdtCodPro}});
        DBGrid.carrega(compras);
        LEntradas.escreve(QString::number(compras.tamanho()) + " Entrada(s)");
        LComprados.escreve(compras.soma("QTD_PRO").formata() + ' ' + EdtCodPro["UND_SAIDA"].texto().trimmed() + " Comprados(as)");
    }

    void demonstra() override {
        EdtCodPro = 1;
        Periodo.inicio = QDate::currentDate().addDays(-60);
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmConsEntradasProduto>();
