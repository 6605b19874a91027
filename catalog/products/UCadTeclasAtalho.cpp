#include "core/forms/ficha.h"

// A key of the counter that offers up to ten products.
struct TfrmCadTeclasAtalho : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Grupo de Teclas", "GRUPO_TECLAS", "C1031",
        {.erro = "Erro ao gravar o grupo de teclas", .erroExcluir = "Erro ao excluir grupo de tecla", .colunas = 9}};
    TEdit edtTecla{this, "Tecla :", "TECLA", {.obrigatorio = true}};
    TEdit edtDescricao{this, "Descrição :", "DESCRICAO", {.obrigatorio = true, .colunas = 5}};

    Detalhe Produtos{this, "Produtos", "GRUPO_TECLAS_DETALHES",
        {.colunas = {{"Número", "NUMERO"}, {"Cód. Produto", "COD_PRO"}, {"Descrição produto", "DESC_CUPOM"}},
            .sql = "SELECT D.*, P.DESC_CUPOM FROM GRUPO_TECLAS_DETALHES D JOIN PRODUTO P ON P.COD_PRO = D.COD_PRO",
            .erro = "Erro ao Gravar Tecla",
            .confirma = "",
            .edita = false,
            .linhas = 10}};
    TAlignEdit edtNumero{&Produtos, "Número :", "NUMERO", {.obrigatorio = true, .tamanho = 1, .chaveDigitada = true}};
    TCodigo edtCodPro{&Produtos, "Cod. Pro.:", "COD_PRO", "TFrmConsProd", {.obrigatorio = true}};

    bool confirmaExclusao() override { return true; }
};

static Tela telas[] = {Tela::de<TfrmCadTeclasAtalho>(),
    {"TfrmConsTeclasAtalho", {"Consulta Teclas Atalhos", "GRUPO_TECLAS", "TECLA", "DESCRICAO",
                                 {.cadastro = "TfrmCadTeclasAtalho", .colunas = {{"Tecla", "TECLA"}, {"Descrição", "DESCRICAO"}}}}}};
