#include "core/forms/ficha.h"
#include "liberacao.h"
#include "platform/base/segredos.h"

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

    void confere() override {
        const QString digitada = EdtSenha.texto().trimmed();
        EdtSenha.limpa();
        QString guardada;
        comErro("Erro ao buscar a senha", [&] { guardada = parametrosDaEmpresa()["SENHA_EXCLUIR_VENDA"].texto().trimmed(); });
        exige(senhaConfere(digitada, guardada), "Senha Inválida", EdtSenha);
    }
};

static Tela tela = Tela::de<TFrmSenhaLiberaVenda>();

bool pedeSenhaDeLiberacao(MotivoDaLiberacao motivo, Currency descontoMaximo) {
    return !Tela::executa("TFrmSenhaLiberaVenda", {{"MOTIVO", int(motivo)}, {"MAXIMO", descontoMaximo}}).vazia();
}
