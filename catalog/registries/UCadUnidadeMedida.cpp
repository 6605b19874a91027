#include "core/forms/ficha.h"

struct TFrmCadUnidadeMedida : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Unidade de Medida", "UNIDADE_MEDIDA", "C027", {.erro = "Erro ao Gravar a Unidade"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Unidade"}};
};

static Tela telas[] = {Tela::de<TFrmCadUnidadeMedida>(),
    {"TFrmConsUnidadeMedida", {"Consulta Unidade de Medida", "UNIDADE_MEDIDA", "CODIGO", "DESCRICAO",
                                  {.naoCadastrado = "Unidade não Cadastrada", .cadastro = "TFrmCadUnidadeMedida"}}}};
