/*
 * Registers the lookup of document types, by COD_DOC and NOME_DOC.
 */
#include "core/forms/telas.h"

static Tela tela{"TFrmConsTipoDoc", {"Consulta de Tipo de Documento", "TIPO_DOCUMENTO", "COD_DOC", "NOME_DOC",
                                        {.naoCadastrado = "Tipo de Documento não Cadastrado", .cadastro = "TFrmCadTipoDoc"}}};
