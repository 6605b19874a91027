#include "core/forms/ficha.h"
#include "liberacao.h"
#include "senha_da_empresa.h"

struct TFrmSenhaLiberaVenda : TFrmDialogo {
    Janela janela{this, "Senha para Liberar Venda", 3};
    TEdit EdtSenha{this, "Senha", "", {.colunas = 3, .senha = true}};

    TFrmSenhaLiberaVenda() {
        EdtSenha.tecla("Return", "", [this] { BtnOK.clica(); });
    }

    void abre(const Linha& valores) override {
        const auto motivo = MotivoDaLiberacao(valores.ou("MOTIVO").inteiro());
        const bool desconto = motivo == MotivoDaLiberacao::Desconto;
        setWindowTitle(desconto ? "Liberar Desconto" : motivo == MotivoDaLiberacao::Peso ? "Liberar Peso Balança" : "Liberar Venda");
        if (desconto) anuncia("Desconto Máximo: " + valores.ou("MAXIMO").moeda().formata());
    }

    void confere() override { exigeSenhaDaEmpresa(EdtSenha, "Senha Inválida"); }
};

static Tela tela = Tela::de<TFrmSenhaLiberaVenda>();

bool pedeSenhaDeLiberacao(MotivoDaLiberacao motivo, Currency descontoMaximo) {
    return !Tela::executa("TFrmSenhaLiberaVenda", {{"MOTIVO", int(motivo)}, {"MAXIMO", descontoMaximo}}).vazia();
}
