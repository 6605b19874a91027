#include <QDeadlineTimer>

#include "core/forms/telas.h"
#include "platform/base/tarefas.h"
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
        QDeadlineTimer proximoAviso(0);  // painting every code would take longer than the work
        const auto mostra = [&](int produto) {
            if (!proximoAviso.hasExpired()) return;
            naTela(this, [&] { anuncia("Produto: " + QString::number(produto)); });
            proximoAviso.setRemainingTime(100);
        };
        aguarda([&] { estoque::recalculaEstoque(local, setor, mostra); });
        anuncia({});
        informa("Processo concluído");
        EdtCodLocal.focaliza();
    }
};

static Tela tela = Tela::de<TFrmRecEstoque>();
