#include "core/forms/ficha.h"

struct TFrmCadClassifContasReceber : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Classificação de Contas a Receber", "CLASSIFICACAO_CONTAS_RECEBER", "C036",
        {.erro = "Erro ao Gravar a Classificação"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Classificação"}};

    Linha calculadas() override { return {{"DESCRICAO", EdtNome.texto().trimmed()}}; }
};

static Tela tela = Tela::de<TFrmCadClassifContasReceber>();
