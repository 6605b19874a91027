/*
 * Keeps the current accounts by code and required name, and declares their lookup over the same
 * table. The lookup finds its registration form through the string "TFrmCadConta", so the type and
 * that string have to change together.
 */
#include "core/forms/ficha.h"

struct TFrmCadConta : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Contas Contas Corrente", "CONTAS_CORRENTE", "C236", {.erro = "Erro ao Gravar a Conta"}};
    TAlignEdit cod_conta{this, "Código", "COD_CONTA"};
    TEdit EdtNome{this, "Descrição", "NOME_CONTA", {.falta = "Digite o Nome da Conta"}};
};

static Tela telas[] = {
    Tela::de<TFrmCadConta>(), {"TFrmConsConta", {"Consulta de Contas Corrente", "CONTAS_CORRENTE", "COD_CONTA", "NOME_CONTA",
                                                    {.naoCadastrado = "Conta Corrente não Cadastrada",
                                                        .cadastro = "TFrmCadConta",
                                                        .colunas = {{"COD.", "COD_CONTA"}, {"DESCRIÇÃO", "NOME_CONTA"}}}}}};
