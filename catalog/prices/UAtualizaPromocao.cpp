#include "core/forms/ficha.h"
#include "platform/base/tarefas.h"
#include "promocoes.h"

struct TFrmAtualizaPromocao : TForm {
    Janela janela{this, "Atualizar Promoções", 5};
    TDateEdit EdtData{this, "Data para Atualização", "", {.falta = "Data Inválida", .inicial = QDate::currentDate(), .colunas = 2}};
    TCheckBox CheckProgramados{this, "Atualizar os Preços Programados"};
    TBotao BtnOK{this, "&OK", "", [this] { atualiza(); }, {.principal = true}};
    TSair BtnSair{this};

    void atualiza() {
        confereCampos();
        exige(EdtData.data() >= QDate::currentDate(), "Esta data já passou", EdtData);  // the window may have been open overnight
        const AtualizacaoDePromocoes atualizacao{EdtData.data(), QDate::currentDate(), bool(CheckProgramados)};
        const QPointer<TForm> aqui(this);
        QString avisos;
        aguarda([&] {
            const auto mostra = [&](const QString& passo) { naTela(aqui, [&] { anuncia(passo); }); };
            const auto limpa = qScopeGuard([&] { mostra({}); });
            avisos = atualizacao.executa(mostra);
        });
        informa("Processo Concluído" + avisos);
    }
};

static Tela tela = Tela::de<TFrmAtualizaPromocao>();
