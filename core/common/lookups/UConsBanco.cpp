/*
 * Registers the bank lookup, with COD_BAN as code and NOME_BAN as name.
 */
#include "core/forms/telas.h"

static Tela tela{"TFrmConsBanco",
    {"Consulta de Banco", "BANCO", "COD_BAN", "NOME_BAN", {.naoCadastrado = "Banco não Cadastrado", .cadastro = "TFrmCadBanco"}}};
