#include <QTest>

#include "fiscal/sped-engine/sped_checagens.h"

using namespace sped;

class TestSpedChecagens : public QObject {
    Q_OBJECT

private slots:
    void inscricoesEstaduais_data() {
        QTest::addColumn<QString>("UF");
        QTest::addColumn<QString>("IE");
        const QString exemplos =
            "AC01.004.823/001-12 AL240000048 AP030123459 BA123456-63 BA612345-57 BA1000003-06 CE06000001-5 DF07300001001-09 GO10.987.654-7 "
            "MA120000385 MT0013000001-9 MG062.307.904/0081 PA15-999999-5 PB06000001-5 PR123.45678-50 PE0321418-40 PE18.1.001.0000004-9 "
            "PI012345679 RJ99.999.99-3 RN20.040.040-1 RN20.0.040.040-0 RS224/3658792 RO0000000062521-3 RO101.62521-3 RR24006628-1 "
            "SC251.040.852 SP110.042.490.114 SE27123456-3 TO29010227836";
        for (const QString& exemplo : exemplos.split(u' ')) QTest::newRow(qPrintable(exemplo)) << exemplo.first(2) << exemplo.sliced(2);
    }
    void inscricoesEstaduais() {
        QFETCH(QString, UF);
        QFETCH(QString, IE);
        QVERIFY(funChecaIE(IE, UF));
        QVERIFY(!funChecaIE(IE.chopped(1) + QString::number((IE.back().digitValue() + 1) % 10), UF));
        QVERIFY(!funChecaIE("12", UF));
    }

    void inscricoesEspeciais() {
        QVERIFY(funChecaIE("P-01100424.3/002", "SP"));
        QVERIFY(funChecaIE("Isento", "SP"));
        QVERIFY(!funChecaIE("", "SP"));
        QVERIFY(!funChecaIE("000000000", "CE"));
        QVERIFY(!funChecaIE("060000015", "XX"));
    }

    void lugares() {
        QVERIFY(funChecaUF(" sp ") && funChecaUF("EX"));
        QVERIFY(!funChecaUF("") && !funChecaUF("XX"));
        QVERIFY(funChecaCEP("01310-100", "SP") && funChecaCEP("69400000", "AM"));
        QVERIFY(!funChecaCEP("69301000", "AM") && !funChecaCEP("", "SP") && !funChecaCEP("1310100", "SP"));
        for (const int municipio : {3550308, 5300108, 1100015, 2201919, 9999999}) QVERIFY(funChecaMUN(municipio));
        for (const int municipio : {0, 3550300, 2201910, 3450301, 3599990, -3550308}) QVERIFY(!funChecaMUN(municipio));
    }

    void codigos() {
        QVERIFY(funChecaGENERO("07") && !funChecaGENERO("7") && !funChecaGENERO("7A"));
        QVERIFY(funChecaCOD_CONS("55", "xx") && funChecaCOD_CONS("29", "80") && !funChecaCOD_CONS("06", "09"));
    }
};

QTEST_APPLESS_MAIN(TestSpedChecagens)
#include "test_sped_checagens.moc"
