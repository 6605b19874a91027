#pragma once

#include "backoffice/stock/base/UDocumentoDeEstoque.h"
#include "itens_da_entrada.h"
#include "nota_repetida.h"

// A supplier's invoice: the head, then the items one by one, and last the fiscal book and the bills.
struct TFrmEntradas : TFrmDocumentoDeEstoque {
    Cadastro cadastro{this, "Entradas", "ENTRADAS", "M001",
        {.erro = "Erro ao Gravar a Entrada",
            .erroExcluir = "Erro ao Excluir a Entrada",
            .confirma = "Confirma a Exclusão da Entrada?",
            .colunas = 12}};
    TBotao BtnFinalizar{this, "Finalizar", "F12", [this] { finaliza(); }, {.desiste = true}};
    TBotao Importar{this, "Importar XML", "", [this] { importa(); }, {.desiste = true}};

    TAlignEdit EdtCod{this, "Código", "COD_ENT"};
    TCodigo EdtCodTipo{this, "Tipo de Entradas", "CODIGO_ES", "TFrmConsTipoES"};
    TDateEdit EdtEmissao{this, "Emissão", "DATAEMI_ENT", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TDateEdit EdtEnt{this, "Entrada", "DATAENT_ENT", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TEdit EdtNumNF{this, "Nota Fiscal", "NUMNF_ENT", {.tamanho = 9}};
    TCodigo EdtCodModelo{this, "Modelo", "CODIFICACAO_FISCAL", "TFrmConsModelo", {.tamanho = 2, .colunas = 2}};
    TEdit EdtSerie{this, "Serie", "SERIE_ENT"};
    TComboBox ComboTipo{this, "A Vista/Prazo", "TIPO_ENT", {{"A PRAZO", "P"}, {"A VISTA", "V"}}, {.inicial = "P", .colunas = 2}};
    TCodigo EdtCodFor{this, "Fornecedor", "COD_FOR", "TFrmConsFor", {.colunas = 4, .novaLinha = true}};
    TEdit EdtInscricao{this, "Insc. Estadual", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtTotalProdutos{this, "Total Produtos", "TOTAL_PRODUTOS", {.semNegativo = true}};
    TCurrencyEdit EdtTotalNF{this, "Total da NF", "TOTAL_ENT", {.semNegativo = true}};
    TCurrencyEdit EdtAcres{this, "Acréscimo", "ACRES_ENT", {.semNegativo = true}};
    TCurrencyEdit EdtDesc{this, "Desconto", "DESC_ENT", {.semNegativo = true}};
    TCurrencyEdit EdtFrete{this, "Frete", "FRETE_ENT", {.semNegativo = true}};
    TCurrencyEdit EdtICMSFrete{this, "ICMS Frete", "ICMSFRETE_ENT", {.semNegativo = true}};
    TCurrencyEdit EdtBaseSub{this, "Base S.Trib.", "BASE_SUB_TRIB", {.semNegativo = true}};
    TCurrencyEdit EdtICMSSub{this, "ICMS S.Trib.", "VALOR_ICMS_SUB", {.semNegativo = true}};
    TCheckBox CheckFrete{this, "&Frete Incluso", "FRETE_INCLUSO"};
    TCheckBox CheckSub{this, "ICMS &Sub.Trib.Incluso", "ICMS_SUB_INCLUSO"};
    TCheckBox CheckCustoSemDesconto{this, "&Custo sem Desconto", "CUSTO_SEM_DESCONTO"};

    estoque::ItensDaEntrada Itens{this};
    TBotao BtnItens{this, "&Itens", "", [this] { vaiParaALista(); }, {.desiste = true, .naFolha = true}};
    TBotao BtnRecalcular{this, "&Recalcular Custo", "", [this] { Itens.recalcula(); }, {.desiste = true, .naFolha = true}};

    TFrmEntradas();

private:
    void limpo() override;
    void alterando() override {
        TFrmDocumentoDeEstoque::alterando();
        EdtEmissao.focaliza();
    }
    void mostrado() override;
    void acerta() override;
    void confere() override;
    Linha calculadas() override;
    bool tecla(QKeyEvent& evento) override;

    void confereAcrescimo();
    void vaiParaALista();
    void finaliza();
    void passaAoLivro();
    void importa();

    estoque::NotaRepetida repetida_;
};
