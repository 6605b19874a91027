#include <zip.h>

#include <QTest>

#include "platform/files/gzip.h"
#include "platform/files/planilha.h"
#include "platform/testing/teste.h"

class TestPlanilhaEGzip : public QObject {
    Q_OBJECT

    static QString parte(const QString& arquivo, const char* nome) {
        const std::unique_ptr<zip_t, decltype(&zip_discard)> pacote(zip_open(qUtf8Printable(arquivo), ZIP_RDONLY, nullptr), zip_discard);
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> entrada(pacote ? zip_fopen(pacote.get(), nome, 0) : nullptr, zip_fclose);
        QByteArray texto(1 << 16, 0);
        return entrada ? texto.left(zip_fread(entrada.get(), texto.data(), zip_uint64_t(texto.size()))) : QString();
    }

private slots:
    void celulasConservamOTipo() {
        const QTemporaryDir doUsuario(QDir::tempPath() + "/José da Conceição-XXXXXX");
        for (const char* variavel : {"TMPDIR", "TMP"}) qputenv(variavel, doUsuario.path().toLocal8Bit());
        const QString arquivo = artefato("planilha.xlsx");
        const Tabela notas{
            {{"SERIE", "001"}, {"TOTAL", 1234.5_c}, {"DATA", QDateTime(QDate(2024, 3, 5), QTime(12, 0))}}, {{"SERIE", "=1+1"}}};
        gravaPlanilha(arquivo, notas, {{}, {"SERIE", "Série"}, {"TOTAL"}, {"DATA"}}, "Registro de Saída");

        const QString folha = parte(arquivo, "xl/worksheets/sheet1.xml"), textos = parte(arquivo, "xl/sharedStrings.xml");
        QVERIFY(folha.contains("<v>1234.5</v>") && folha.contains("<v>45356.5</v>"));
        QVERIFY(folha.contains("<c r=\"B1\"") && !folha.contains("<c r=\"A") && !folha.contains("<c r=\"C3\"") && !folha.contains("<f>"));
        for (const QString texto : {"Série", "TOTAL", "001", "=1+1"}) QVERIFY(textos.contains("<t>" + texto + "</t>"));
        QVERIFY(parte(arquivo, "xl/styles.xml").contains("FF0000FF"));
        QVERIFY(parte(arquivo, "xl/workbook.xml").contains("Registro de Saída"));

        QVERIFY(erroDe([&] { gravaPlanilha(arquivo, notas, {{"FALTA"}}); }).contains("FALTA"));
        QCOMPARE(parte(arquivo, "xl/worksheets/sheet1.xml"), folha);
    }

    void gzip() {
        QCOMPARE(descomprimeGzip(QByteArray::fromHex("1f8b08000000000000034b4c4a0600c241243503000000")), "abc");
        const QByteArray longo = QByteArray("<nfeProc/>").repeated(50'000);
        const QByteArray comprimido = comprimeGzip(longo);
        QCOMPARE(descomprimeGzip(comprimido), longo);
        QCOMPARE(descomprimeGzip(comprimeGzip("")), "");
        QVERIFY(erroDe([&] { descomprimeGzip(comprimido.chopped(4)); }).contains("danificados"));
        QVERIFY(erroDe([&] { descomprimeGzip(comprimido, 1000); }).contains("excedem"));
    }
};

QTEST_GUILESS_MAIN(TestPlanilhaEGzip)
#include "test_planilha_e_gzip.moc"
