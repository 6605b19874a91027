/*
 * Declares the municipality lookup; BuscaDeEndereco::peloMunicipio reads the code, DESCRICAO and
 * UF of the chosen row, so those columns must stay.
 */
#include "core/forms/telas.h"

static Tela tela{"TFrmConsMunicipios", {"Consulta de Municipios", "MUNICIPIOS", "CODIGO_MUNICIPIO", "DESCRICAO",
                                           {.naoCadastrado = "Município não Cadastrado",
                                               .colunas = {{"COD.IBGE", "CODIGO_MUNICIPIO"}, {"DESCRIÇÃO", "DESCRICAO"}, {"UF", "UF"}},
                                               .caixa = 7}}};
