#include "core/forms/testing/usuario.h"
#include "nfe-issuer/entry/UNotaFiscal.h"
#include "platform/testing/relogio.h"

// The entry form was opened in the evening, and is used in the morning.
class TestNotaQueEsperouANoite : public QObject {
    Q_OBJECT

private slots:
    void soAIntocadaEDeHoje_data() {
        QTest::addColumn<bool>("naRetaguarda");
        QTest::newRow("issuer") << false;
        QTest::newRow("back office") << true;
    }
    void soAIntocadaEDeHoje() {
        QFETCH(bool, naRetaguarda);
        const QDate ontem(2027, 6, 14), hoje(2027, 6, 15);
        relogio::amanhece(ontem);
        Usuario u;
        escolhasDaNota = naRetaguarda ? escolhasDaRetaguarda : EscolhasDaNota();
        auto& intocada = *u.abre<TFrmNotaFiscal>();
        auto& digitada = *u.abre<TFrmNotaFiscal>();
        u.preenche(digitada.EdtCliFor, "2");
        relogio::amanhece(hoje);
        for (auto* f : {&intocada, &digitada}) {
            f->activateWindow();
            QTest::keyClick(f->focusWidget(), Key_Return);
        }
        QCOMPARE(intocada.EdtEmissao.data(), hoje);
        QCOMPARE(intocada.EdtSaida.data(), hoje);
        QVERIFY(!intocada.naoGravado());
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
