/*
 * Declares the country lookup, whose modes all match from the start of the column: BRA finds
 * BRASIL, but SIL does not.
 */
#include "core/forms/telas.h"

static Tela tela{
    "TfrmConsultaPais", {"Consulta Pais", "PAISES", "COD", "DESCRICAO",
                            {.naoCadastrado = "País não Cadastrado",
                                .colunas = {{"Código", "COD"}, {"Pais", "DESCRICAO"}},
                                .modos = {{"Palavra Chave", "DESCRICAO LIKE :T || '%'", "DESCRICAO"},
                                    {"Nome", "DESCRICAO LIKE :T || '%'", "DESCRICAO"}, {"Código", "COD LIKE :T || '%'", "COD"}}}}};
