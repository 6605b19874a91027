#include "core/forms/ficha.h"

struct TFrmCadReceitas : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Receitas", "RECEITAS", "C034", {.erro = "Erro ao Gravar a Receita"}};
    TAlignEdit cod_receita{this, "Código", "COD_RECEITA"};
    TMemo MemoIngredientes{this, "Ingredientes", "INGREDIENTES", {.falta = "Digite a Receita", .linhas = 5}};
};

static Tela telas[] = {
    Tela::de<TFrmCadReceitas>(), {"TFrmConsReceitas", {"Consulta de Receitas", "RECEITAS", "COD_RECEITA", "INGREDIENTES",
                                                          {.naoCadastrado = "Receita não Cadastrada", .cadastro = "TFrmCadReceitas"}}}};
