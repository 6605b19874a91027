/*
 * Keeps the classifications of accounts payable, a code with a required description of up to 50
 * characters, and declares the lookup that other windows use to pick one. The lookup names the
 * form by a string, which must follow if the type is renamed.
 */
#include "core/forms/ficha.h"

struct TFrmCadClassifContasPagar : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Classificação do Contas a Pagar", "CLASSIFICACAO_CONTAS_PAGAR", "C036",
        {.erro = "Erro ao Gravar a Classificação"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Classificação", .tamanho = 50}};
};

static Tela telas[] = {Tela::de<TFrmCadClassifContasPagar>(),
    {"TFrmConsClassifContasPagar", {"Consulta Classif.Contas Pagar", "CLASSIFICACAO_CONTAS_PAGAR", "CODIGO", "DESCRICAO",
                                       {.naoCadastrado = "Classificação não Cadastrada",
                                           .cadastro = "TFrmCadClassifContasPagar",
                                           .colunas = {{"COD.", "CODIGO"}, {"DESCRIÇÃO", "DESCRICAO"}}}}}};
