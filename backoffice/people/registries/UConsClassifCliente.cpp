#include "core/forms/telas.h"

static Tela tela{"TFrmConsClassifCliente", {"Consulta de Classificação de Cliente", "CLASSIF_CLIENTE", "COD_CLA", "NOME_CLA",
                                               {.naoCadastrado = "Classificação não Cadastrada", .cadastro = "TFrmCadClassifCliente"}}};
