#include "core/forms/ficha.h"
#include "regras_da_administracao.h"

struct TFrmCadGrupoUsuario : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Grupo de Usuário", "GRUPO_USUARIO", "B002", {.erro = "Erro ao Gravar o Grupo de Usuário"}};
    TAlignEdit Cod_grupo{this, "Código", "COD_GRUPO"};
    TEdit EdtNome{this, "Descrição", "NOME_GRUPO", {.falta = "Digite o Nome do Grupo"}};
    TCheckBox CheckSuperGrupo{this, "Super Grupo", "SUPER_GRUPO", {.novaLinha = true, .dica = "Tem acesso total ao sistema"}};

    void exigePermissao(char) override { exigeSuperGrupo(); }
    void grava(Transacao& t) override { exigeUmAdministrador(t); }
};

static Tela telas[] = {Tela::de<TFrmCadGrupoUsuario>(),
    {"TFrmConsGrupoUsuario", {"Consulta de Grupo de Usuários", "GRUPO_USUARIO", "COD_GRUPO", "NOME_GRUPO",
                                 {.naoCadastrado = "Grupo de Usuário não Cadastrado",
                                     .cadastro = "TFrmCadGrupoUsuario",
                                     .colunas = {{"CÓD.", "COD_GRUPO"}, {"DESCRIÇÃO", "NOME_GRUPO"}, {"SUPER GRUPO", "SUPER_GRUPO"}}}}}};
