/*
 * Tests signing from end to end: what is kept, what is replaced and what a failure leaves behind.
 * Each test gets an empty program folder through PASTA_PROGRAMA, so it starts without a key and
 * has to create the one it needs.
 */
#include <QTest>

#include "fiscal/paf/assinatura_digital.h"
#include "fiscal/paf/testing/confere_assinatura.h"
#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"

class TestPaf : public QObject {
    Q_OBJECT
    std::unique_ptr<QTemporaryDir> pasta_;

private slots:
    void init() {
        pasta_ = std::make_unique<QTemporaryDir>();
        qputenv("PASTA_PROGRAMA", pasta_->path().toUtf8());
    }

    void assinaUmaVezSo() {
        criaChavePAF();
        // 14 bytes times 40,000 are 560,000, which takes three reads of at most 262,144. The byte
        // C7 is not ASCII and must come through unchanged.
        const QByteArray longo = QByteArray("P2 PRODUTO \xC7\r\n").repeated(40'000);
        // The first case has a line that starts with EAD but is no signature; the second lacks the
        // final line break and gains one.
        const std::pair<QByteArray, QByteArray> casos[] = {{"U1\r\nEADEMAR\r\n", "U1\r\nEADEMAR\r\n"}, {"U1", "U1\r\n"}, {longo, longo}};
        for (const auto& [texto, assinado] : casos) {
            gravaArquivo("paf.txt", texto);
            AssinaturaDigital("paf.txt");
            const QByteArray primeira = leArquivo("paf.txt");
            // The signature line has 3 + 256 + 2 = 261 bytes.
            QCOMPARE(primeira.chopped(261), assinado);
            QVERIFY(assinaturaConfere("paf.txt"));

            gravaArquivo("paf.txt", "X" + primeira);
            QVERIFY(!assinaturaConfere("paf.txt"));
            AssinaturaDigital("paf.txt");
            // Only one signature is cut off, so this also proves that the old one was replaced.
            QCOMPARE(leArquivo("paf.txt").chopped(261), "X" + assinado);
            QVERIFY(assinaturaConfere("paf.txt"));
        }
    }

    void semChaveNadaMuda() {
        gravaArquivo("paf.txt", "U1");
        QVERIFY(erroDe([] { AssinaturaDigital("paf.txt"); }).contains("ChavePAF.pem"));
        QCOMPARE(QProcess::execute("openssl", {"genrsa", "-out", caminho(arquivoDaChavePAF), "2048"}), 0);
        // Leaves the 2048-bit key in place, which the next line depends on.
        criaChavePAF();
        QVERIFY(erroDe([] { AssinaturaDigital("paf.txt"); }).contains("1024 bits"));
        QCOMPARE(leArquivo("paf.txt"), "U1");

        QFile::remove(caminho(arquivoDaChavePAF));
        criaChavePAF();
        QVERIFY(erroDe([] { AssinaturaDigital("falta.txt"); }).contains("falta.txt"));
        QVERIFY(!existeArquivo("falta.txt"));
    }
};

QTEST_GUILESS_MAIN(TestPaf)
#include "test_paf.moc"
