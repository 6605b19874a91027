/*
 * Registers the brand lookup over MARCAS, by CODIGO and DESCRICAO.
 */
#include "core/forms/telas.h"

static Tela tela{"TFrmConsMarcas",
    {"Consulta de Marcas", "MARCAS", "CODIGO", "DESCRICAO", {.naoCadastrado = "Marca não Cadastrada", .cadastro = "TFrmCadMarcas"}}};
