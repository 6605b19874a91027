#include "core/forms/ficha.h"

struct TFrmCadClassifCliente : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Classificação de Cliente", "CLASSIF_CLIENTE", "C008", {.erro = "Erro ao Gravar a Classificação"}};
    TAlignEdit cod_cla{this, "Código", "COD_CLA"};
    TEdit EdtNome{this, "Descrição", "NOME_CLA", {.falta = "Digite o Nome da Classificação", .colunas = 5}};
};

static Tela tela = Tela::de<TFrmCadClassifCliente>();
