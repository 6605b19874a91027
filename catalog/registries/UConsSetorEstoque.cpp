#include "core/forms/ficha.h"

static Tela tela{
    "TFrmConsSetorEstoque", {"Consulta de Setor", "SETORES_ESTOQUE", "CODIGO", "DESCRICAO", {.naoCadastrado = "Setor não Cadastrado"}}};
