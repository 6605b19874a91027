#include <QDir>
#include <QTemporaryDir>
#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/base/numeros.h"
#include "platform/files/texto_delimitado.h"
#include "platform/testing/teste.h"

class TestTextoDelimitado : public QObject {
    Q_OBJECT

    QTemporaryDir pasta;

    // The file that one line of the given fields makes.
    template <class F>
    QByteArray linha(F campos, const QString& mascara = "#0.00", const QString& delimitador = "|") {
        TFiscTXTClass txt;
        txt.NomeArquivo = pasta.filePath("nova/linha.txt");
        txt.CurMascara = mascara;
        txt.Delimitador = delimitador;
        txt.Reset();
        campos(txt);
        txt.Add();
        txt.Commit();
        return leArquivo(txt.NomeArquivo);
    }

private slots:
    void textos_data() {
        QTest::addColumn<QString>("texto");
        QTest::addColumn<int>("tamanho");
        QTest::addColumn<QByteArray>("campo");
        QTest::newRow("trimmed") << "  Loja  " << 0 << QByteArray("Loja");
        QTest::newRow("filled") << "60" << 3 << QByteArray("060");
        QTest::newRow("empty and filled") << "" << 8 << QByteArray("00000000");
        QTest::newRow("cut after trimming") << " 51020" << 4 << QByteArray("5102");
        QTest::newRow("delimiter") << "| A|B" << 3 << QByteArray("0AB");
        QTest::newRow("line breaks") << "um\r\ndois\ntrês\t" << 0 << QByteArray("um dois tr\xEAs");
        QTest::newRow("beyond Latin-1") << "€ Łódź" << 0
                                        << QByteArray(
                                               "\x80 L\xF3"
                                               "dz");
        QTest::newRow("becomes the delimiter") << "a｜b" << 0 << QByteArray("ab");
    }
    void textos() {
        QFETCH(QString, texto);
        QFETCH(int, tamanho);
        QFETCH(QByteArray, campo);
        QCOMPARE(linha([&](TFiscTXTClass& txt) { txt.LFill(texto, tamanho); }), '|' + campo + "|\r\n");
    }

    void numerosEDatas() {
        const auto campos = [](TFiscTXTClass& txt) {
            txt.LFill(PontoFixo{1234'5678, 4}, 8, 3);
            txt.LFill(PontoFixo{-5000, 4});
            txt.DFill(PontoFixo{25, 1}, 3);
            txt.DFill(PontoFixo{-4, 4}, 2);
            txt.DFill(PontoFixo{36, 1}, 0);
            txt.LFill(1234567, 6);
            txt.LFill(QDate(2024, 2, 9));
            txt.LFill(QDate());
        };
        QCOMPARE(linha(campos), "|1234,57|-0,50|2,500|0,00|4|123456|09022024||\r\n");
        QCOMPARE(linha(campos, "#"), "|01234568|-050|2,500|0,00|4|123456|09022024||\r\n");
        QCOMPARE(linha(campos, ",0.000", "<>"), "<>1.234,568<>-0,500<>2,500<>0,00<>4<>123456<>09022024<><>\r\n");
    }

    void metadesComoNaTela() {
        for (const qint64 bruto : {1'0050, 1'0150, -1'0050, -1'0150, 1'0051}) {
            const QByteArray naTela = Currency::deBruto(bruto).formata(u"#0.00").toLatin1();
            QCOMPARE(linha([&](TFiscTXTClass& txt) { txt.LFill(PontoFixo{bruto, 4}); }), '|' + naTela + "|\r\n");
        }
    }

    void arquivoAnteriorFicaAteOFim() {
        const QTemporaryDir vazia;
        const QString arquivo = vazia.filePath("mes.txt");
        gravaArquivo(arquivo, "anterior");
        {
            TFiscTXTClass txt;
            txt.NomeArquivo = arquivo;
            txt.Reset();
            for (int i = 0; i < 100'000; ++i) txt.Add("|linha|");
        }
        QCOMPARE(leArquivo(arquivo), "anterior");
        QCOMPARE(QDir(vazia.path()).entryList(QDir::Files), QStringList{"mes.txt"});
    }

    void falhas() {
        TFiscTXTClass txt;
        QCOMPARE(erroDe([&] { txt.Reset(); }), "\"NomeArquivo\" não especificado");
        txt.NomeArquivo = pasta.path();
        QVERIFY(erroDe([&] { txt.Reset(); }).startsWith("Não foi possível gravar o arquivo"));
        QVERIFY(!erroDe([&] { txt.Commit(); }).isEmpty());
    }
};

QTEST_GUILESS_MAIN(TestTextoDelimitado)
#include "test_texto_delimitado.moc"
