/*
 * Registers the lookup of stock locations, with CODIGO as code and DESCRICAO as name.
 */
#include "core/forms/telas.h"

static Tela tela{"TFrmConsLocaisEstoque", {"Consulta de Locais de Estoque", "LOCAIS_ESTOQUE", "CODIGO", "DESCRICAO",
                                              {.naoCadastrado = "Local de Estoque não Cadastrado", .cadastro = "TFrmCadLocaisEstoque"}}};
