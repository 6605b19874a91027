/*
 * Registers the model lookup over MODELOS, by CODIGO and DESCRICAO.
 */
#include "core/forms/telas.h"

static Tela tela{"TFrmConsModelos",
    {"Consulta de Modelo", "MODELOS", "CODIGO", "DESCRICAO", {.naoCadastrado = "Modelo não Cadastrado", .cadastro = "TFrmCadModelo"}}};
