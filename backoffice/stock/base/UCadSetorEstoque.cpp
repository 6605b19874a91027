#include "core/forms/ficha.h"

struct TFrmCadSetorEstoque : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Setores de Estoque", "SETORES_ESTOQUE", "C036", {.erro = "Erro ao Gravar o Setor do Estoque"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Classificação"}};
    TCodigo EdtCodUsu{this, "Usuário", "COD_USU", "TFrmConsUsu",
        {.falta = "Informe o código do usuário", .colunas = 4, .naoCadastrado = "Usuário não cadastrado"}};
    TDateEdit EdtDataInicioEstoque{this, "Data Início Estoque", "DATA_INICIO_ESTOQUE",
        {.inicial = QDate::currentDate(), .dica = "O recálculo do estoque conta os movimentos a partir deste dia"}};

    Linha calculadas() override { return {{"DESCRICAO", EdtNome.texto().trimmed()}}; }
};

static Tela tela = Tela::de<TFrmCadSetorEstoque>();
