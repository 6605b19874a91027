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
        int desativados = 0;
        aguarda([&] {
            escreve([&](Transacao& t) {
                const auto ativos = [&t] { return t.valor("SELECT COUNT(*) FROM PRODUTO WHERE ATIVO_PRO = 'S'").inteiro(); };
                const int antes = ativos();
                t.procedimento("SP_DESATIVA_PRODUTOS", {referencia});
                desativados = antes - ativos();
            });
        });
        estado = QString(desativados == 1 ? "Concluído: %1 produto desativado" : "Concluído: %1 produtos desativados").arg(desativados);
    }
};

Tela tela = Tela::de<TFrmDesativarProdutos>();

}  // namespace
