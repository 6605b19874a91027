#include "core/forms/ficha.h"

struct TFrmCadModelo : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Modelo", "MODELOS", "C029", {.erro = "Erro ao Gravar o Modelo"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome do Modelo"}};
};

static Tela tela = Tela::de<TFrmCadModelo>();
