#include "campos_da_conta.h"
#include "core/forms/ficha.h"
#include "lista_de_contas.h"

struct TFrmContasPagar : TFrmCadastroNovo {
    Cadastro cadastro{this, "Lançamento do Contas a Pagar", "CONTAS_PAGAR", "M005",
        {.erro = pagar::erroAoGravarConta,
            .erroExcluir = "Erro ao excluir o Lançamento",
            .confirma = "Confirma a Exclusão do Lançamento?",
            .colunas = 9}};
    pagar::CamposDaConta conta{this, pagar::CamposDaConta::Avulsa};

    Linha calculadas() override { return conta.textos(ficha.insere); }
    void grava(Transacao& t) override {
        if (!ficha.insere) pagar::exigePagamentoComoLido(t, ficha.lida);
    }
    void exclui(Transacao& t) override { pagar::exigePagamentoComoLido(t, ficha.lida); }
};

static Tela tela = Tela::de<TFrmContasPagar>();
