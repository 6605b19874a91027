/*
 * Registers the lookup of collection types, with COD_COB as code and NOME_COB as name.
 */
#include "core/forms/telas.h"

static Tela tela{"TFrmConsTipoCobranca", {"Consulta de Tipo de Cobrança", "TIPO_COBRANCA", "COD_COB", "NOME_COB",
                                             {.naoCadastrado = "Tipo de Cobrança não Cadastrada", .cadastro = "TFrmCadTipoCobranca"}}};
