/*
 * Lets the user correct the NCM of the products in a document. One base window loads the items,
 * keeps the typed codes in memory and writes them to PRODUTO on saving; two small windows derive
 * from it, for the NF-e and for the sale, and only name the table and key column. The change is
 * made to the product itself, not to the item.
 */
#include "core/forms/telas.h"
#include "platform/base/texto.h"

namespace {

// Mends the NCM of a document's products, so that it can be sent again.
struct NcmDosItens : TForm {
    TDBGrid DBGrid{this, {{"N.Item", "ORDEM"}, {"Código", "COD_PRO"}, {"Descrição", "DESC_CUPOM"},
                             {.titulo = "NCM", .campo = "COD_NCM", .largura = 10, .editavel = true}}};
    TBotao BtnGravar{this, "&Gravar e fechar", "", [this] { grava(); }, {.principal = true}};
    TSair BtnCancelar{this, "&Cancelar e Fechar"};
    QMap<int, QString> digitados;  // by product, which may stand in several items
    const QString itens, chave;    // the table of the items, and its column that names the document

    NcmDosItens(QString itens, QString chave) : itens(std::move(itens)), chave(std::move(chave)) {
        // An edit only goes into `digitados`; the database is not touched until grava.
        DBGrid.aoEditar = [this](const Linha& item, const QByteArray&) {
            const QString ncm = soDigitos(item["COD_NCM"].texto());
            // Dots are dropped before counting, so "0702.00.01" is accepted as 07020001.
            exige(ncm.isEmpty() || ncm.size() == 8, "O NCM tem 8 dígitos.");
            // For a product in several items the last code typed wins.
            digitados[item["COD_PRO"].inteiro()] = ncm;
        };
    }
    void abre(const Linha& documento) override {
        // `chave` names both the column and the parameter, so the caller's row must carry its
        // value under that same name, COD_NF or COD_VEN.
        DBGrid.carrega(leTabela(QString("SELECT I.ORDEM, I.COD_PRO, P.DESC_CUPOM, CAST(P.COD_NCM AS VARCHAR(12)) COD_NCM FROM %1 I "
                                        "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE I.%2 = :%2 ORDER BY I.ORDEM")
                                    .arg(itens, chave),
            documento));
        // Starts on the NCM of the first item so that typing can begin at once; this counts on the
        // NCM being the last column.
        DBGrid.setCurrentIndex(DBGrid.model()->index(0, int(DBGrid.colunas().size()) - 1));
    }
    void grava() {
        // A code still being typed reaches `digitados` only here, so this must come before the
        // writing.
        DBGrid.concluiEdicao();  // its refusal keeps the window open
        // All products are written in one transaction. An emptied NCM is skipped, and the product
        // keeps the one it has.
        escreve([&](Transacao& t) {
            for (const auto& [produto, ncm] : digitados.asKeyValueRange())
                if (!ncm.isEmpty()) t.altera("PRODUTO", {{"COD_NCM", ncm}}, {{"COD_PRO", produto}});
        });
        conclui();
    }
};

struct TfrmItensVendaNfe : NcmDosItens {
    Janela janela{this, "Itens da NF-e"};
    TfrmItensVendaNfe() : NcmDosItens("ITENS_NOTA_FISCAL", "COD_NF") {}
};

struct TfrmItensVendaPDV : NcmDosItens {
    Janela janela{this, "Itens da Venda/NFC-e"};
    TfrmItensVendaPDV() : NcmDosItens("ITENS_VENDA", "COD_VEN") {}
};

Tela telas[] = {Tela::de<TfrmItensVendaNfe>().exemplo([] {
                    return Linha{{"COD_NF", 3}};
                }),
    Tela::de<TfrmItensVendaPDV>().exemplo([] {
        return Linha{{"COD_VEN", 1}};
    })};

}  // namespace
