#include "core/forms/ficha.h"

struct TFrmCadSetor : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Setor de Balança", "SETOR_BALANCA", "C020", {.erro = "Erro ao Gravar o Setor"}};
    TAlignEdit cod_set{this, "Código", "COD_SET"};
    TEdit EdtNome{this, "Descrição", "NOME_SET", {.falta = "Digite o Nome do Setor"}};
};

static Tela telas[] = {
    Tela::de<TFrmCadSetor>(), {"TFrmConsSetor", {"Consulta de Setores de Balança", "SETOR_BALANCA", "COD_SET", "NOME_SET",
                                                    {.naoCadastrado = "Setor não Cadastrado", .cadastro = "TFrmCadSetor"}}}};
