/*
 * Tests the labels at two levels. One test compares the bytes written in each printer language
 * with the expected ones; the other works the queue window as a user would and examines the files
 * that come out. The steps of the second build on each other, since the queue and the printed
 * files pile up along the way.
 */
#include "core/forms/testing/usuario.h"
#include "platform/base/caminhos.h"
#include "platform/labels/escritor_de_etiqueta.h"
#include "platform/testing/impressos.h"

class TestEtiquetas : public QObject {
    Q_OBJECT
private slots:
    // Only the end of each job is compared, as long as the expected text; what comes before it is
    // not checked.
    void linguagens() {
        using E = EscritorDeEtiqueta;
        const QByteArray epl =
            "A4,144,0,2,1,1,N,\"ARROZ\"\nX24,216,3,384,288\nB8,296,0,2,4,7,48,B,\"000000000001\"\n"
            "A4,144,0,2,1,1,N,\"\\\"\\\\^~_ {x}\"\nGW120,111,1,1,\x7F\nP1\n";
        const std::pair<E::Linguagem, QByteArray> casos[] = {
            {E::Ppla,
                "\002IAAFIMG\r800180\rFFFF\r\002L\rD11\r121100005000005ARROZ\r1X1100003400030B450090004004\r"
                "1D7406002450010000000000001\r121100005000005\"\\^~_ {x}\r1Y1100005600150IMG\rQ0001\rE\r\002n\r"},
            {E::Pplb, epl}, {E::Epl2, epl},
            {E::ZplII,
                "^FO4,142^ADN,18,10^FH^FDARROZ^FS\n^FO24,216^GB360,72,3^FS\n^FO8,296^BY4,2.0^B2N,48,N,N,N^FD000000000001^FS\n"
                "^FO8,346^ADN,18,10^FH^FD000000000001^FS\n^FO4,142^ADN,18,10^FH^FD\"\\_5E_7E_5F {x}^FS\n"
                "^FO120,111^GFA,1,1,1,80^FS\n^PQ1^XZ\n"}};
        // A single black dot shows the polarity of the picture: ZPL sends 80, with the dot as the
        // set bit, and EPL sends 7F, with it as the clear one.
        QImage ponto(1, 1, QImage::Format_RGB32);
        ponto.fill(Qt::black);
        for (const auto& [linguagem, esperado] : casos) {
            E escritor(linguagem, 700, ponto);
            escritor.texto(500, 5, {}, "ARROZ");
            escritor.caixa(340, 30, {450, 90, 4});
            // An odd number of digits goes in and one more leading zero is expected, as
            // interleaved bars need pairs.
            escritor.barras(245, 10, {E::Barras::Intercalado, 7, 4, 60}, "00000000001");
            // Has the characters with a meaning of their own in some language. EPL puts a
            // backslash before quotes and backslashes, ZPL writes ^, ~ and _ as hexadecimal, and
            // the control character becomes a space.
            escritor.texto(500, 5, {}, "\"\\^~_\002{x}");
            escritor.imagem(560, 150);
            QCOMPARE(escritor.trabalho().right(esperado.size()), esperado);
            gravaArquivo(artefato(QString("housekeeping/tira-%1.prn").arg(linguagem)), escritor.trabalho());
        }
    }

    void daFilaAoPapel() {
        Usuario u;
        const Impressos impressos;
        sql("UPDATE PRODUTO SET VALOR_PRO = 26.50 WHERE COD_PRO = 1");
        sql("UPDATE PARAMETROS SET MODELO_ETIQUETA_MATRICIAL = 2");
        TForm& tela = *u.abre("TFrmRelEtiqueta");
        const auto enfileira = [&](const QString& codigo, const QString& copias) {
            u.preenche("COD_PRO", codigo), u.preenche("QUANT_ETQ", copias);
            u.clica("OK");
        };
        const auto imprime = [&](int modelo) { tela["MODELO"] = modelo, u.clica("Imprimir"); };
        const auto ultimoPdf = [&] {
            const QStringList pdfs = impressos.arquivos().filter(".pdf");
            // Without any PDF the index is -1, and value then gives an empty name.
            return pdfs.value(pdfs.size() - 1);
        };
        enfileira("7891234000019", "3");
        // Printing must show 27,90 and not the 26,50 of the grid, which proves that imprime reads
        // the queue again.
        sql("UPDATE PRODUTO SET VALOR_PRO = 27.90 WHERE COD_PRO = 1");  // after it was listed
        u.fotografa("TFrmRelEtiqueta-fila");
        imprime(0);
        // No printer path is set for the station, so the first layout stops at its message.
        QVERIFY(u.mensagens().last().contains("CaminhoImpressora"));

        // Says beforehand what to do in a window that opens later, during the click inside
        // imprime.
        u.na("Configuração de etiquetas", [&] { u.clica("Clique Testar"), u.fotografa("TfrmConfigETQ"), u.tecla(Key_Escape); });
        imprime(3);
        // Three copies at two to a strip make two files: the first holds two labels, the second
        // one. CFBB is the wholesale price 25.11 in the default letters.
        QCOMPARE(impressos.arquivos().size(), 2);
        const QByteArray cheia = leArquivo(impressos.arquivos()[0]), meia = leArquivo(impressos.arquivos()[1]);
        QVERIFY(cheia.count("R$ :27,90") == 2 && meia.count("COD: CFBB") == 1 && !cheia.contains("IMG"));

        enfileira("2", "4");
        imprime(1);
        QCOMPARE(u.mensagens().last(), QString("Confirma a Impressão?"));
        // The queue now has 3 + 4 copies, so five labels fall on the first page and two on the
        // second; a form feed parts the pages in the text.
        const QStringList tiras = textoDoPdf(ultimoPdf()).split('\f');
        QVERIFY(tiras[0].count("Cod.:") == 5 && tiras[1].count("Cod.:") == 2);

        imprime(2);
        gravaArquivo(artefato("housekeeping/etiquetas.pdf"), leArquivo(ultimoPdf()));
        const QStringList lidos = codigosDoPdf(ultimoPdf());
        // Reads the printed bars back and finds the codes of both queued products.
        QVERIFY(lidos.contains("1") && lidos.contains("2"));

        // Earlier layouts left files too, so only the difference counts.
        const qsizetype antes = impressos.arquivos().size();
        u.na("Configuração de etiquetas", [&] { u.clica("Clique Testar"), u.tecla(Key_Escape); });
        imprime(4);
        QCOMPARE(impressos.arquivos().size() - antes, 3);  // three, three and one
        // Still the two queued items: no layout removes them.
        QCOMPARE(leValor("SELECT COUNT(*) FROM ETIQUETA"), 2);
    }
};

QTEST_MAIN(TestEtiquetas)
#include "test_etiquetas.moc"
