#include <QImage>

#include "platform/files/programas.h"
#include "pos/testing/caixa_de_teste.h"

class TesteDoBVNFCe : public QObject {
    Q_OBJECT

    static QString executa(const QStringList& argumentos, int& saida) {
        QProcess programa;
        programa.start(programaCompilado("BVNFCe"), argumentos);
        programa.waitForFinished(300000);
        saida = programa.exitStatus() == QProcess::NormalExit ? programa.exitCode() : -1;
        return QString::fromUtf8(programa.readAllStandardError());
    }

private slots:
    void entraPelaLinhaDeComando() {
        CaixaDeTeste u;
        pos::vendaDeExemplo();
        sessao().banco->desconecta();  // the embedded engine serves one program at a time
        u.banco.banco.desconecta();
        const QString foto = artefato("telas/BVNFCe.png");
        QFile::remove(foto);

        int saida = 0;
        QVERIFY(executa({"CAIXA", "errada", "--picture", foto}, saida).contains("Senha Inválida"));
        QCOMPARE(saida, 1);

        const QString mensagens = executa({"CAIXA", "caixa", "--picture", foto}, saida);
        QVERIFY2(saida == 0, qPrintable(mensagens));
        QVERIFY(QImage(foto).width() > 1000);

        QVERIFY(garanteInstanciaUnica("BVNFCe"));
        QVERIFY(executa({"CAIXA", "caixa", "--picture", foto}, saida).contains("O BVNFCe já está aberto neste computador."));
    }
};

QTEST_MAIN(TesteDoBVNFCe)
#include "test_bvnfce.moc"
