#include "core/forms/ficha.h"

struct TFrmCadLab : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Fabricante", "LABORATORIO", "C004"};
    TAlignEdit cod_lab{this, "Código", "COD_LAB"};
    TEdit EdtNome{this, "Descrição", "NOME_LAB", {.falta = "Digite a Descrição"}};
};

static Tela telas[] = {
    Tela::de<TFrmCadLab>(), {"TFrmConsLab", {"Consulta de Fabricante", "LABORATORIO", "COD_LAB", "NOME_LAB",
                                                {.naoCadastrado = "Fabricante não Cadastrado", .cadastro = "TFrmCadLab"}}}};
