#include "backoffice/stock/base/UConsDocumento.h"
#include "backoffice/stock/base/UDocumentoDeEstoque.h"

// The items take the location from their head, in the database.
struct TFrmRegistroProducao : TFrmDocumentoDeEstoque {
    Cadastro cadastro{this, "Registro de Produção", "REGISTRO_PRODUCAO", "M012",
        {.erro = "Erro ao Gravar o Registro", .erroExcluir = "Erro ao Excluir o Registro", .confirma = "Confirma a Exclusão do Registro?"}};
    TAlignEdit EdtCodigo{this, "Código", "CODIGO"};
    TDateEdit EdtData{this, "Data", "DATA", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TCodigo EdtCodLocal{this, "Local de Estoque", "CODIGO_LOCAL_ESTOQUE", "TFrmConsLocaisEstoque",
        {.falta = "Erro ao Gravar o Registro\nInforme o Local de Estoque", .colunas = 4}};

    Detalhe Itens{this, "Itens", "ITENS_REGISTRO_PRODUCAO",
        {.colunas = {{"ORD", "ORDEM"}, {"COD.PROD.", "COD_PRO"}, {"DESCRIÇÃO DO PRODUTO", "NOME_PRO"}, {"QUANT.", "QUANT"}},
            .sql = "SELECT I.*, P.NOME_PRO FROM ITENS_REGISTRO_PRODUCAO I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO",
            .edita = false,
            .linhas = 8}};
    TCodigo EdtCodPro{&Itens, "Produto", "COD_PRO", "TFrmConsProd", {.falta = "Digite o código do produto"}};
    TCurrencyEdit EdtQuant{&Itens, "Quantidade", "QUANT", {.falta = "Digite a quantidade", .inicial = 1}};

    TFrmRegistroProducao() { Itens.numeroNoGravaVaiPara(EdtQuant); }

    void acerta() override { EdtCodLocal.libera(ficha.insere); }
};

struct TFrmConsRegistroProducao : TFrmConsDocumento {
    TFrmConsRegistroProducao() : TFrmConsDocumento("D.DATA", "Você está logado na empresa %1\nEste Registro pertence à empresa %2") {}

    void abre(const Linha& valores) override {
        TFrmConsDocumento::abre(valores);
        Periodo.inicio.focaliza();
    }
};

static Tela telas[] = {Tela::de<TFrmRegistroProducao>(),
    Tela::de<TFrmConsRegistroProducao>({"Consulta Registro de Produção", "REGISTRO_PRODUCAO", "D.CODIGO", "L.DESCRICAO",
        {.cadastro = "TFrmRegistroProducao",
            .colunas = {{"CÓDIGO", "CODIGO"}, {"DATA", "DATA"}, {"LOCAL DO ESTOQUE", "DESCRICAO"}},
            .sql = "SELECT D.*, L.DESCRICAO FROM REGISTRO_PRODUCAO D JOIN LOCAIS_ESTOQUE L ON L.CODIGO = D.CODIGO_LOCAL_ESTOQUE",
            .modos = {estoque::porPeriodo("DATA", "D.DATA, D.CODIGO")},
            .largura = 7}})};
