#include "core/forms/ficha.h"
#include "senha_da_empresa.h"

// TITULO says what is about to be deleted. Gives a row back only for the company's password.
struct TfrmDeletaOS : TFrmDialogo {
    Janela janela{this, "Senha de exclusão", 3};
    TRotulo Titulo{this};
    TEdit EdtSenha{this, "Senha de exclusão :", "", {.colunas = 3, .senha = true}};

    TfrmDeletaOS() {
        BtnOK.rotula("C&onfirmar");
        EdtSenha.tecla("Return", "", [this] { BtnOK.clica(); });
    }

    void abre(const Linha& valores) override { Titulo.escreve(valores.ou("TITULO", "Excluir OS").texto(), tinta); }

    void confere() override {
        exige(!EdtSenha.vazio(), "", EdtSenha);
        exigeSenhaDaEmpresa(EdtSenha, "Senha inválida!");
    }
};

static Tela tela = Tela::de<TfrmDeletaOS>();
