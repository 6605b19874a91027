#include "core/forms/andamento.h"
#include "recalculo.h"

struct TFrmRecEstoque : TForm {
    Janela janela{this, "Recálculo de Estoque", 5};
    TCodigo EdtCodLocal{this, "Local de Estoque", "", "TFrmConsLocaisEstoque", {.falta = "Verifique o Campos obrigatórios", .colunas = 5}};
    TCodigo EdtCodSetor{this, "Setor de Estoque", "", "TFrmConsSetorEstoque",
        {.falta = "Verifique o Campos obrigatórios", .colunas = 5, .naoCadastrado = "Setor de Estoque não Cadastrado"}};
    TBotao BtnOK{this, "&OK", "", [this] { recalcula(); }, {.principal = true}};
    TSair BtnSair{this};

    void recalcula() {
        confereCampos();
        const int local = EdtCodLocal.codigo(), setor = EdtCodSetor.codigo();
        AndamentoNaTela andamento(*this);
        const auto mostra = [&](int produto) { andamento("Produto: " + QString::number(produto)); };
        aguarda([&] { estoque::recalculaEstoque(local, setor, mostra); });
        anuncia({});
        informa("Processo concluído");
        EdtCodLocal.focaliza();
    }
};

static Tela tela = Tela::de<TFrmRecEstoque>();
