#pragma once

#include "core/forms/telas.h"
#include "painel_da_marca.h"

// Gives back COD_USU, or nothing when the user leaves. Programs open it through `pedeLogin`.
class TFrmSenha : public TForm {
public:
    explicit TFrmSenha(Acao menuFiscal = {});

    Janela janela{this, "Usuário e Senha", 4};
    Controle<PainelDaMarca> Marca{this, {.colunas = 0, .altura = 120, .semMargem = true}};
    TEdit Edtusu{this, "Usuário", "", {.colunas = 4}};
    TEdit Edtsenha{this, "Senha", "", {.letras = Op::ComoDigitado, .colunas = 4, .senha = true}};
    TBotao BtnEntrar{this, "&Entrar", "", [this] { entra(); }, {.principal = true, .dica = "Entrar no Sistema"}};
    TBotao BtnAlterar{this, "&Alterar Senha", "", "TFrmAlterarSenha", {}, {.dica = "Alterar a senha"}};
    TBotao BtnSair{this, "&Sair", "Esc", [this] { reject(); }, {.desiste = true, .dica = "Sair do sistema"}};

private:
    void abre(const Linha&) override;
    bool tecla(QKeyEvent& evento) override;
    void entra();

    Acao menuFiscal_;
};
