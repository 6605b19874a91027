#include <QCoreApplication>

#include "core/forms/telas.h"
#include "platform/base/texto.h"

namespace {

// Mends the NCM of a note's products without leaving the list of notes.
struct TfrmItensVendaNfe : TForm {
    Janela janela{this, "Itens da NF-e"};
    TDBGrid DBGrid{this, {{"N.Item", "ORDEM"}, {"Código", "COD_PRO"}, {"Descrição", "DESC_CUPOM"},
                             {.titulo = "NCM", .campo = "COD_NCM", .largura = 10, .editavel = true}}};
    TBotao BtnGravar{this, "&Gravar e fechar", "", [this] { grava(); }, {.principal = true}};
    TSair BtnCancelar{this, "&Cancelar e Fechar"};
    QMap<int, QString> digitados;  // by product, which may stand in several items
    bool recusado = false;

    TfrmItensVendaNfe() {
        DBGrid.aoEditar = [this](const Linha& item, const QByteArray&) {
            const QString ncm = soDigitos(item["COD_NCM"].texto());
            recusado = !ncm.isEmpty() && ncm.size() != 8;
            exige(!recusado, "O NCM tem 8 dígitos.");
            digitados[item["COD_PRO"].inteiro()] = ncm;
        };
    }
    void abre(const Linha& nota) override {
        DBGrid.carrega(
            leTabela("SELECT I.ORDEM, I.COD_PRO, P.DESC_CUPOM, CAST(P.COD_NCM AS VARCHAR(12)) COD_NCM FROM ITENS_NOTA_FISCAL I "
                     "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE I.COD_NF = :COD_NF ORDER BY I.ORDEM",
                nota));
        DBGrid.setCurrentIndex(DBGrid.model()->index(0, int(DBGrid.colunas().size()) - 1));
    }
    void grava() {
        // A cell that is still being typed in counts, and its refusal keeps the window open.
        recusado = false;
        BtnGravar.controle()->setFocus();
        QCoreApplication::sendPostedEvents(&DBGrid, QEvent::MetaCall);
        exige(!recusado, "", DBGrid);
        escreve([&](Transacao& t) {
            for (const auto& [produto, ncm] : digitados.asKeyValueRange())
                if (!ncm.isEmpty()) t.altera("PRODUTO", {{"COD_NCM", ncm}}, {{"COD_PRO", produto}});
        });
        conclui();
    }
};

Tela tela = Tela::de<TfrmItensVendaNfe>().exemplo([] { return Linha{{"COD_NF", 3}}; });

}  // namespace
