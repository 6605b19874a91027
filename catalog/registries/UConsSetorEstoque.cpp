#include "core/forms/telas.h"

static Tela tela{
    "TFrmConsSetorEstoque", {"Consulta de Setores de Estoque", "SETORES_ESTOQUE", "S.CODIGO", "S.DESCRICAO",
                                {.naoCadastrado = "Setor não Cadastrado",
                                    .cadastro = "TFrmCadSetorEstoque",
                                    .colunas = {{"COD.", "CODIGO"}, {"DESCRIÇÃO", "DESCRICAO"}, {"USUÁRIO", "NOME_USU"},
                                        {"DATA INICIO ESTOQUE", "DATA_INICIO_ESTOQUE"}},
                                    .sql = "SELECT S.*, U.NOME_USU FROM SETORES_ESTOQUE S JOIN USUARIO U ON U.COD_USU = S.COD_USU",
                                    .largura = 6}}};
