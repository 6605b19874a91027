#include <QProgressBar>

#include "catalog/tax-codes/tabela_ibpt.h"
#include "core/forms/ficha.h"
#include "core/session/blocos.h"
#include "platform/base/tarefas.h"

namespace {

// Works by itself and closes; after a failure it stays. With PARADA it only shows itself.
struct TfrmAtualizaIBPT : TForm {
    Janela janela{this, "Atualiza Produtos", 4};
    TRotulo Rotulo{this, "Atualizando Produtos Tabela IBPT :"};
    Controle<QProgressBar> Barra{this};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        if (!valores.tem("PARADA")) QTimer::singleShot(0, this, [this] { acao([this] { atualiza(); }); });
    }

    void atualiza() {
        const TFiscIBPTax tabela = TFiscIBPTax::renovada();
        const QPointer<QObject> viva(this);
        const auto mostra = [&](int feitos, int total) { naTela(viva, [&] { Barra->setValue(100 * feitos / total); }); };
        aguarda([&] { mudancas(tabela).escreve(mostra); });
        conclui();
    }

    static MudancaEmMassa mudancas(const TFiscIBPTax& tabela) {
        MudancaEmMassa mudancas{
            "PRODUTO", "UPDATE PRODUTO SET ALIQ_IBPT_NAC = :ALIQ_IBPT_NAC, ALIQ_IBPT_IMP = :ALIQ_IBPT_IMP WHERE COD_PRO = :COD_PRO", {}};
        for (const Linha& produto : leTabela("SELECT COD_PRO, COD_NCM, ALIQ_IBPT_NAC, ALIQ_IBPT_IMP FROM PRODUTO")) {
            const auto aliquotas = tabela.procura(produto["COD_NCM"].texto().trimmed()).value_or(TFiscIBPTax::Aliquotas());
            const Valor nacional = aliquotas.federalNacional.arredonda(2), importado = aliquotas.federalImportado.arredonda(2);
            if (produto["ALIQ_IBPT_NAC"] != nacional || produto["ALIQ_IBPT_IMP"] != importado)
                mudancas.linhas.push_back({{"COD_PRO", produto["COD_PRO"]}, {"ALIQ_IBPT_NAC", nacional}, {"ALIQ_IBPT_IMP", importado}});
        }
        return mudancas;
    }
};

Tela tela = Tela::de<TfrmAtualizaIBPT>().exemplo([] { return Linha{{"PARADA", "S"}}; });

}  // namespace
