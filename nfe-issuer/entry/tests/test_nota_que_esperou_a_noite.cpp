#include "core/forms/testing/usuario.h"
#include "nfe-issuer/entry/UNotaFiscal.h"
#include "platform/testing/relogio.h"

// The entry form was opened in the evening, and is used in the morning.
class TestNotaQueEsperouANoite : public QObject {
    Q_OBJECT

private slots:
    void soAIntocadaEDeHoje_data() {
        QTest::addColumn<bool>("naRetaguarda");
        QTest::addColumn<QString>("vendas");
        QTest::newRow("issuer") << false << "";
        QTest::newRow("issuer, copied from a sale") << false << "1";
        QTest::newRow("back office") << true << "";
    }
    void soAIntocadaEDeHoje() {
        QFETCH(bool, naRetaguarda);
        QFETCH(QString, vendas);
        const Linha valores = vendas.isEmpty() ? Linha() : Linha{{"COD_CLI", 5}, {"VENDAS", vendas}};
        const QDate ontem(2027, 6, 14), hoje(2027, 6, 15);
        relogio::amanhece(ontem);
        Usuario u;
        escolhasDaNota = naRetaguarda ? escolhasDaRetaguarda : EscolhasDaNota();
        auto& intocada = *u.abre<TFrmNotaFiscal>(valores);
        auto& digitada = *u.abre<TFrmNotaFiscal>(valores);
        u.preenche(digitada.EdtCliFor, "2");
        relogio::amanhece(hoje);
        for (auto* f : {&intocada, &digitada}) {
            f->activateWindow();
            QTest::keyClick(f->focusWidget(), Key_Return);
        }
        QCOMPARE(intocada.EdtEmissao.data(), hoje);
        QCOMPARE(intocada.EdtSaida.data(), hoje);
        QCOMPARE(intocada.Itens.itens().empty(), vendas.isEmpty());
        QCOMPARE(intocada.naoGravado(), !vendas.isEmpty());  // its items are stored nowhere else
        QCOMPARE(digitada.EdtEmissao.data(), ontem);
        QCOMPARE(digitada.EdtCliFor.codigo(), 2);
    }
};

int main(int argc, char** argv) {
    if (!relogio::falso()) return relogio::recomecaComRelogioFalso(argc, argv);
    const QApplication aplicacao(argc, argv);
    TestNotaQueEsperouANoite teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_nota_que_esperou_a_noite.moc"
