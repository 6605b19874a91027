/*
 * Looks up fiscal document models by key word, by the start of the name or by code.
 */
#include "core/forms/telas.h"

// "1" finds "01". Some codes have a letter, so they are compared as text.
static const QString peloCodigo = "CODIGO IN ('' || :T, '0' || :T)";

// The code condition is used twice, in the "Código" mode and as `condicao`, so a change to how
// codes match reaches both.
static Tela tela{"TFrmConsModelo", {"Consulta de Modelo de Nota Fiscal", "CODIFICACAO_DOCUMENTOS", "CODIGO", "DESCRICAO",
                                       {.naoCadastrado = "Modelo de Nota Fiscal não Cadastrado",
                                           .modos = {{"Palavra Chave", "DESCRICAO LIKE '%' || :T || '%'", "DESCRICAO"},
                                               {"Nome", "DESCRICAO LIKE :T || '%'", "DESCRICAO"}, {"Código", peloCodigo, "CODIGO"}},
                                           .condicao = [](const QString&) { return peloCodigo; },
                                           .ini = "configlocal.ini",
                                           .caixa = 2}}};
