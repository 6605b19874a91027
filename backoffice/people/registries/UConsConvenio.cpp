#include "core/forms/telas.h"

static Tela tela{
    "TFrmConsConvenio", {"Consulta de Convênio", "CONVENIO", "COD_CON", "NOME_CON",
                            {.naoCadastrado = "Convênio não Cadastrado",
                                .cadastro = "TFrmCadConvenio",
                                .colunas = {{"CÓD.", "COD_CON"}, {"DESCRIÇÃO", "NOME_CON"}, {"TELEFONE", "TEL_CON"}, {"FAX", "FAX_CON"},
                                    {"RESPONSÁVEL", "RESPONSAVEL_CON"}, {"DIA REF.", "DIA_REFERENCIA_CON"}}}}};
