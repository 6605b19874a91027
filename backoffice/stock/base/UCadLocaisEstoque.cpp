#include "core/forms/ficha.h"

struct TFrmCadLocaisEstoque : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Locais de Estoque", "LOCAIS_ESTOQUE", "C036", {.erro = "Erro ao Gravar o Local de Estoque"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Classificação"}};

    Linha calculadas() override { return {{"DESCRICAO", EdtNome.texto().trimmed()}}; }
};

static Tela tela = Tela::de<TFrmCadLocaisEstoque>();
