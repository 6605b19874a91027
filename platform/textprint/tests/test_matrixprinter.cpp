/*
 * Checks the exact bytes that the matrix printer class sends, its position counters and its
 * behaviour on a backward move. The station's settings lead LPT1 to a plain file, which the tests
 * read back; the last test uses a local TCP server instead, because only a connection shows when
 * the port is closed.
 */
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/testing/teste.h"
#include "platform/textprint/matrix_printer.h"

class TestMatrixPrinter : public QObject {
    Q_OBJECT

    QTemporaryDir pasta_;

private slots:
    void initTestCase() {
        qputenv("PASTA_PROGRAMA", pasta_.path().toLocal8Bit());
        qunsetenv("PASTA_IMPRESSAO");
        GravaIni(iniDaEstacao, "Portas", "LPT1", "papel");
    }

    void posicionaEEnviaNaHora() {
        TMatrixPrinter mp;
        mp.BeginPrintProcess("LPT1");
        mp.PutIntoPrinter(1, 1, "ABC");
        // Read before EndPrintProcess, so this also proves that nothing waits in a buffer.
        QCOMPARE(leArquivo("papel"), "\033@\r\n  ABC");
        QVERIFY(mp.PRow() == 1 && mp.PCol() == 5);
        mp.PutIntoPrinter(1, 5, "D");
        mp.ExpOff();
        mp.PutIntoPrinter(4, 0, "");
        mp.Eject();
        mp.EndPrintProcess();
        // The zero byte is added apart because it would end a C string. Of the two form feeds, one
        // is from Eject and one from EndPrintProcess.
        QCOMPARE(leArquivo("papel"), QByteArray("\033@\r\n  ABC D\033W") + '\0' + "\r\n\r\n\r\n \f\f");
    }

    void acentos() {
        const std::pair<QString, QByteArray> casos[] = {{"Ação", "41877E08616F"}, {"ÀÉÛõ", "600841 270845 5E0855 7E086F"},
            {"àâêôûáéíóúçüÇÜ", "8583889396A082A1A2A38781809A"}, {"Â", "C2"}};
        for (const auto& [texto, bytes] : casos) {
            TMatrixPrinter mp;
            mp.BeginPrintProcess("LPT1");
            mp.PutIntoPrinter(0, 0, texto);
            QCOMPARE(leArquivo("papel"), "\033@ " + QByteArray::fromHex(bytes));
            // Columns count letters, not bytes: "Ação" sends six bytes after the blank, yet ends
            // at column 5.
            QCOMPARE(mp.PCol(), texto.size() + 1);
        }
    }

    void voltarFalhaEFechaAPorta() {
        QTcpServer impressora;
        QVERIFY(impressora.listen(QHostAddress::LocalHost));
        const std::tuple<int, int, QString> casos[] = {
            {0, 9, "Linha informada inválida !!! \rnº 0"}, {1, 4, "Coluna informada inválida !!!\rnº 4"}};
        for (const auto& caso : casos) {
            TMatrixPrinter mp;
            mp.BeginPrintProcess(QString("127.0.0.1:%1").arg(impressora.serverPort()));
            mp.PutIntoPrinter(1, 1, "ABC");
            QCOMPARE(erroDe([&] { mp.PutIntoPrinter(std::get<0>(caso), std::get<1>(caso), "x"); }), std::get<2>(caso));
            QVERIFY(impressora.waitForNewConnection(60'000));
            // The printer object is still alive here, so the disconnection comes from the failure
            // and not from its destructor.
            QVERIFY(impressora.nextPendingConnection()->waitForDisconnected(60'000));
        }
    }
};

QTEST_GUILESS_MAIN(TestMatrixPrinter)
#include "test_matrixprinter.moc"
