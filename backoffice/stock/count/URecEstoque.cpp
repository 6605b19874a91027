#include "core/forms/andamento.h"
#include "recalculo.h"

struct TFrmRecEstoque : TForm {
    Janela janela{this, "Recálculo de Estoque", 5};
    TCodigo EdtCodLocal{this, "Local de Estoque", "", "TFrmConsLocaisEstoque", {.falta = "Verifique o Campos obrigatórios", .colunas = 5}};
    TCodigo EdtCodSetor{this, "Setor de Estoque", "", "TFrmConsSetorEstoque",
        {.falta = "Verifique o Campos obrigatórios", .colunas = 5, .naoCadastrado = "Setor de Estoque não Cadastrado"}};
    TBotao BtnOK{this, "&OK", "", [this] { recalcula(); }, {.principal = true}};
    TSair BtnSair{this};

    // A new sector proposes today as its start.
    bool confirmaInicio(int local, int setor) const {
        const QDate inicio = EdtCodSetor["DATA_INICIO_ESTOQUE"].data();
        int produtos = 0;
        if (inicio.isValid()) aguarda([&] { produtos = estoque::produtosComPassado(local, setor); });
        return !produtos || pergunta(QString("O estoque deste setor começa em %1, e %2 produto(s) dele têm movimentos anteriores.\n"
                                             "Esses movimentos deixarão de contar no saldo. Continuar?")
                                         .arg(inicio.toString("dd/MM/yyyy"))
                                         .arg(produtos),
                                "Atenção", Resposta::Nao);
    }

    void recalcula() {
        confereCampos();
        const int local = EdtCodLocal.codigo(), setor = EdtCodSetor.codigo();
        exige(confirmaInicio(local, setor));
        AndamentoNaTela andamento(*this);
        const auto mostra = [&](int produto) { andamento("Produto: " + QString::number(produto)); };
        trabalhaAoFundo([&] { estoque::recalculaEstoque(local, setor, mostra); });
        anuncia({});
        informa("Processo concluído");
        EdtCodLocal.focaliza();
    }
};

static Tela tela = Tela::de<TFrmRecEstoque>();
