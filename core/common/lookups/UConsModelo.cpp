#include "core/forms/telas.h"

static Tela tela{"TFrmConsModelo", {"Consulta de Modelo de Documento", "CODIFICACAO_DOCUMENTOS", "CODIGO", "DESCRICAO",
                                       {.naoCadastrado = "Modelo de Nota Fiscal não Cadastrado", .caixa = 2}}};
