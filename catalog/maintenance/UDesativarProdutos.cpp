#include <QScopeGuard>

#include "core/forms/ficha.h"
#include "platform/base/tarefas.h"

namespace {

struct TFrmDesativarProdutos : TForm {
    Janela janela{this, "Desativar Produtos", 4};
    TDateEdit EdtData{this, "Data Referência", "", {.falta = "Data Inválida", .inicial = QDate::currentDate(), .colunas = 2}};
    TBotao BtnOk{this, "&Ok", "", [this] { desativa(); }, {.principal = true}};
    TSair BtnSair{this};

    // Nothing was sold since a day to come, so every product without stock would go.
    TFrmDesativarProdutos() {
        EdtData.confere([this] { return EdtData.data() > QDate::currentDate() ? "Data posterior a hoje" : ""; });
    }

    void desativa() {
        confereCampos();
        const QDate referencia = EdtData.data();
        QString estado;
        const auto aoFim = qScopeGuard([&] { anuncia(estado); });
        anuncia("Aguarde ...");
        aguarda([&] { escreve([&](Transacao& t) { t.procedimento("SP_DESATIVA_PRODUTOS", {referencia}); }); });
        estado = "Concluído";
    }
};

Tela tela = Tela::de<TFrmDesativarProdutos>();

}  // namespace
