/*
 * Checks how the sales of a period are read: which coupons go to which map, how a sale's discount
 * or fee is spread over its items, and whether a long run of NFC-e arrives complete. Each test
 * fills its own database, then opens the snapshot that reads it, because a snapshot does not see
 * what is committed later.
 */
#include <QTest>

#include "core/tax/tax-movement/movimento.h"
#include "core/tax/tax-movement/testing/mes_fiscal.h"

using namespace livros;
using namespace mesFiscal;

namespace {

// "101: 27,00 (6,00)": the coupon, its items' net values, and the cancelled ones in brackets.
QStringList emTexto(const std::vector<VendaFiscal>& vendas) {
    QStringList textos;
    for (const VendaFiscal& venda : vendas) {
        textos << QString::number(venda.cupom) + ':';
        for (const ItemVendido& item : venda.itens) textos.back() += QString(item.cancelado ? " (%1)" : " %1").arg(item.liquido.formata());
    }
    return textos;
}

}  // namespace

class TesteDoMovimento : public QObject {
    Q_OBJECT

private slots:
    void cadaCupomVaiAoSeuMapaESomaOSeuTotal() {
        BancoDeTeste banco;
        grava(banco);
        gravaMapa(banco);
        // The inner call writes a second map like the first; its range is then moved so that the
        // two differ.
        banco.executa("UPDATE MAPA_RESUMO SET COO_INICIAL = 104, COO_FINAL = 110 WHERE CODIGO = :M", {{"M", gravaMapa(banco)}});
        // 30,00 less 1,00 leaves 29,00, split as 9,67 + 9,66 + 9,67; the cancelled item takes no
        // share.
        vende(banco, {{"CUPOM_FISCAL_VEN", 104}, {"DESCONTO_VEN", 1}},
            {{12, 1}, {12, 1}, {.produto = 11, .quantidade = 1, .cancelado = true}, {12, 1}});
        vende(banco, {{"CUPOM_FISCAL_VEN", 105}, {"CANCELADA_VEN", 1}}, {{21, 1}});
        vende(banco, {{"CUPOM_FISCAL_VEN", 106}, {"TAXA_ENTREGA", 4}}, {{12, 1}, {12, 3}});
        // The discount brings this sale to 0, and it is expected in neither map.
        vende(banco, {{"CUPOM_FISCAL_VEN", 107}, {"DESCONTO_VEN", 10}}, {{12, 1}});
        vende(banco, {{"CUPOM_FISCAL_VEN", 108}, {"COD_EMP", 1}}, {{12, 1}});
        vende(banco, {{"CUPOM_FISCAL_VEN", 200}}, {{27, 1}});

        Transacao t(banco.banco, Transacao::Instantaneo);
        MovimentoDoPeriodo movimento(t, empresa, inicio, fim);
        const auto mapas = movimento.mapas();
        QCOMPARE(mapas.size(), 2);
        // Coupon 200 fits neither range and is expected with the first map.
        QCOMPARE(emTexto(movimento.vendasDoMapa(mapas[0])), QStringList({"101: 27,00", "102: 19,00", "200: 12,90"}));
        QCOMPARE(emTexto(movimento.vendasDoMapa(mapas[1])), QStringList({"104: 9,67 9,66 (6,00) 9,67", "105: (9,50)", "106: 11,00 33,00"}));
    }

    void asNFCeVemTodasAindaQueEmPaginas() {
        BancoDeTeste banco;
        for (int numero = 1; numero <= 503; ++numero) vende(banco, daNFCe(numero), {{12, numero}});
        Transacao t(banco.banco, Transacao::Instantaneo);
        int lidas = 0;
        MovimentoDoPeriodo(t, empresa, inicio, fim).cadaNFCe([&](const DocumentoFiscal& nfce) {
            // Sale n has n units at 10,00, so a lost, repeated or misplaced one shows in the
            // totals.
            QCOMPARE(nfce.total, Currency(10 * ++lidas));
        });
        QCOMPARE(lidas, 503);
    }
};

QTEST_GUILESS_MAIN(TesteDoMovimento)
#include "test_movimento.moc"
