#include "core/forms/ficha.h"
#include "platform/base/segredos.h"

struct TFrmAlterarSenha : TFrmDialogo {
    Janela janela{this, "Alterar Senha", 4};
    TEdit EdtUsuario{this, "Usuário", "", {.falta = "Digite o Nome do Usuário", .colunas = 2}};
    TEdit EdtSenhaAtual{this, "Senha Atual", "", {.letras = Op::ComoDigitado, .colunas = 2, .senha = true}};
    TEdit EdtNovaSenha{this, "Nova Senha", "", {.letras = Op::ComoDigitado, .colunas = 2, .senha = true}};
    TEdit EdtNovaSenha1{this, "Repetir Nova Senha", "", {.letras = Op::ComoDigitado, .colunas = 2, .senha = true}};

    void confere() override {
        exige(!EdtNovaSenha.vazio() && !EdtNovaSenha1.vazio(), "Digite a Nova Senha", EdtNovaSenha);
        exige(EdtNovaSenha.texto().trimmed() == EdtNovaSenha1.texto().trimmed(), "Nova Senha não Confere", EdtNovaSenha);
    }

    Linha confirma() override {
        Linha usuario;
        comErro("Erro ao buscar os dados do usuário", [&] {
            usuario = leLinha("SELECT COD_USU, SENHA_USU FROM USUARIO WHERE NOME_USU = :U", {{"U", EdtUsuario.texto().trimmed()}});
        });
        if (usuario.vazia()) ficha.limpa();
        exige(!usuario.vazia(), "Usuário não Cadastrado", EdtUsuario);
        exige(senhaConfere(EdtSenhaAtual.texto().trimmed(), usuario["SENHA_USU"].texto().trimmed()), "Senha atual não confere",
            EdtSenhaAtual);

        const Linha nova{{"SENHA_USU", resumoDaSenha(EdtNovaSenha.texto().trimmed())}}, chave{{"COD_USU", usuario["COD_USU"]}};
        comErro("Erro ao atualizar a senha", [&] { escreve([&](Transacao& t) { t.altera("USUARIO", nova, chave); }); });
        informa("Senha Atualizada com sucesso");
        return chave;
    }
};

static Tela tela = Tela::de<TFrmAlterarSenha>();
