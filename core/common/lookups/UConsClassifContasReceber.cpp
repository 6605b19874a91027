/*
 * Registers the lookup of receivable classes by CODIGO and DESCRICAO, and names the form that
 * registers them.
 */
#include "core/forms/telas.h"

static Tela tela{
    "TFrmConsClassifContasReceber", {"Consulta de Classificação de Contas a Receber", "CLASSIFICACAO_CONTAS_RECEBER", "CODIGO", "DESCRICAO",
                                        {.naoCadastrado = "Classificação não Cadastrada", .cadastro = "TFrmCadClassifContasReceber"}}};
