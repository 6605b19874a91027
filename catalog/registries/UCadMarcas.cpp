#include "core/forms/ficha.h"

struct TFrmCadMarcas : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Marcas", "MARCAS", "C028", {.erro = "Erro ao Gravar a Marca"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Marca"}};
};

static Tela tela = Tela::de<TFrmCadMarcas>();
