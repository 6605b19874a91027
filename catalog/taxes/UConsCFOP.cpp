/*
 * Declares the lookup of CFOP rows by code or name, without a class.
 */
#include "core/forms/ficha.h"

static Tela tela{"TFrmConsCFOP",
    {"Consulta de CFOP", "CFOP", "COD_CFO", "NOME_CFO",
        {.naoCadastrado = "CFOP não Cadastrado", .cadastro = "TFrmCadCFOP", .colunas = {{"COD.", "COD_CFO"}, {"DESCRIÇÃO", "NOME_CFO"}}}}};
