#include <QProgressBar>

#include "catalog/tax-codes/tabela_ibpt.h"
#include "core/forms/ficha.h"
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
        aguarda([&] { escreve([&](Transacao& t) { gravaAliquotas(t, tabela); }); });
        conclui();
    }

    void gravaAliquotas(Transacao& t, const TFiscIBPTax& tabela) {
        const Tabela produtos = t.consulta("SELECT COD_PRO, COD_NCM, ALIQ_IBPT_NAC, ALIQ_IBPT_IMP FROM PRODUTO");
        for (int feitos = 0; const Linha& produto : produtos) {
            const auto aliquotas = tabela.procura(produto["COD_NCM"].texto().trimmed()).value_or(TFiscIBPTax::Aliquotas());
            const Valor nacional = aliquotas.federalNacional.arredonda(2), importado = aliquotas.federalImportado.arredonda(2);
            if (produto["ALIQ_IBPT_NAC"] != nacional || produto["ALIQ_IBPT_IMP"] != importado)
                t.altera("PRODUTO", {{"ALIQ_IBPT_NAC", nacional}, {"ALIQ_IBPT_IMP", importado}}, {{"COD_PRO", produto["COD_PRO"]}});
            if (feitos++ % 100 == 0) naTela(viva, [&] { Barra->setValue(100 * feitos / produtos.tamanho()); });
        }
    }

    const QPointer<QObject> viva{this};
};

Tela tela = Tela::de<TfrmAtualizaIBPT>().exemplo([] { return Linha{{"PARADA", "S"}}; });

}  // namespace
