#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/files/arquivo_zip.h"
#include "platform/files/linha_fixa.h"
#include "platform/files/vcard.h"
#include "platform/testing/teste.h"

using namespace fixo;

class TestFormatos : public QObject {
    Q_OBJECT
    std::unique_ptr<QTemporaryDir> pasta_;

    QStringList nomesEm(const QString& pasta) const {
        return QDir(pasta_->filePath(pasta)).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
    }

private slots:
    void init() {
        pasta_ = std::make_unique<QTemporaryDir>();
        qputenv("PASTA_PROGRAMA", pasta_->path().toUtf8());
    }

    void cadaCampoTemSuaLargura() {
        const QString chave = QString("1234567890").repeated(4);
        const std::tuple<CampoFixo, Valor, QByteArray> casos[] = {
            {texto("A", 6), "PÃO", "P\xC3O   "},
            {texto("A", 6), "A\r\nB\tCDE", "A  B C"},
            {texto("A", 4), "€ Łódź", "\x80 L\xF3"},
            {texto("A", 3), 42, "42 "},
            {texto("A", 2), {}, "  "},
            {numero("A", 13, 2), 1234.5_c, "0000000123450"},
            {numero("A", 11, 3), Valor::escalado(25, 1), "00000002500"},
            {numero("A", 4, 2), 0.125_c, "0012"},
            {numero("A", 4, 2), "1,5", "0150"},
            {numero("A", 6, 2).semSinal(), -12.34_c, "001234"},
            {numero("A", 3), {}, "000"},
            {numero("A", 3), "00123 ", "123"},
            {numero("A", 44), chave, "0000" + chave.toLatin1()},
            {codigo("A", 6), "9BW1", "009BW1"},
            {momento("A", "ddmmyy"), QDate(2027, 3, 15), "150327"},
            {momento("A", "yyyymmdd"), QDateTime({2027, 3, 5}, {9, 30, 7}), "20270305"},
            {momento("A", "hhnnss"), QTime(9, 30, 7), "093007"},
            {momento("A", "yyyymmdd"), QDate(), "        "},
            {momento("A", "yyyymmdd").ouZeros(), QDate(), "00000000"},
        };
        for (const auto& [campo, valor, esperado] : casos) QCOMPARE(LinhaFixa("R", {campo}).escreve({valor}), esperado + "\r\n");
    }

    void numeroQueNaoCabeFalha() {
        const std::pair<CampoFixo, Valor> casos[] = {{numero("PRECO", 6, 2), 9999.995_c}, {numero("PRECO", 6, 2), -1},
            {numero("PRECO", 3), "1234"}, {numero("PRECO", 6), "12-3"}, {codigo("PRECO", 2), "ABC"}};
        for (const auto& caso : casos)
            QVERIFY(erroDe([&] { LinhaFixa("P2", {caso.first}).escreve({caso.second}); }).startsWith("Registro P2, campo PRECO"));
    }

    void campoPosteriorCobreOAnterior() {
        const LinhaFixa titulo("titulo",
            {literal("1"), numero("VALOR", 5, 2), zeros(4), literal("N"), texto("ACEITE", 1).em(11).seHouver(), literal("X").em(8)}, 13);
        QCOMPARE(titulo.escreve({2.5_c, Valor()}), "1002500X00N  \r\n");
        QCOMPARE(titulo.escrevePorNome({{"ACEITE", "A"}, {"VALOR", 7}}), "1007000X00A  \r\n");
        QCOMPARE(titulo.campo("VALOR").posicao, 2);
        QVERIFY(!erroDe([&] { titulo.escreve({1}); }).isEmpty());
        QVERIFY(erroDe([] { LinhaFixa("curto", {brancos(3), zeros(2)}, 4); }).contains("curto"));
    }

    void vCardEscapaEDobra() {
        VCard contato;
        contato.poePartes("N", {"SILVA; FILHO", "A\\B, C", "", "", ""});
        contato.poe("TEL;TYPE=VOICE", "");
        contato.poe("NOTE", "UM\r\nEND:VCARD");
        contato.poe("FN", QString(71, u'A') + "É" + QString(80, u'B'));
        QCOMPARE(contato.bytes(),
            "BEGIN:VCARD\r\nVERSION:3.0\r\nN:SILVA\\; FILHO;A\\\\B\\, C;;;\r\nTEL;TYPE=VOICE:\r\nNOTE:UM\\nEND:VCARD\r\nFN:" +
                QByteArray(71, 'A') + "\r\n É" + QByteArray(72, 'B') + "\r\n " + QByteArray(8, 'B') + "\r\nEND:VCARD\r\n");
    }

    void zipVaiEVolta() {
        const QByteArray grande = QByteArray("registro ").repeated(100'000);
        gravaArquivo("a/cópia.BCK", grande);
        gravaArquivo("a/nota.xml", "primeira");
        gravaArquivo("b/nota.xml", "segunda");
        gravaArquivo("b/vazio", "");
        const std::vector<EntradaZip> entradas{{"a/cópia.BCK"}, {"a/nota.xml"}, {"b/nota.xml"}, {"b/vazio", "2027/10:30"}};

        gravaZip("saida/x.zip", entradas, {.numeraRepetidos = true});
        QCOMPARE(listaZip("saida/x.zip"), QStringList({"cópia.BCK", "nota.xml", "nota (2).xml", "2027/10_30"}));
        gravaZip("saida/x.zip", entradas);
        QCOMPARE(extraiZip("saida/x.zip", "so", "*.bck"), QStringList{pasta_->filePath("so/cópia.BCK")});
        QCOMPARE(leArquivo("so/cópia.BCK"), grande);
        QCOMPARE(extraiZip("saida/x.zip", "a").size(), 3);
        QCOMPARE(leArquivo("a/nota.xml"), "segunda");
        QVERIFY(existeArquivo("a/2027/10_30"));

        gravaZip("saida/x.zip", {});
        QCOMPARE(listaZip("saida/x.zip"), QStringList());
    }

    void zipQueFalhaDeixaOAnterior() {
        gravaArquivo("a.txt", "a");
        gravaArquivo("saida/x.dts", "anterior");
        QVERIFY(erroDe([] { gravaZip("saida/x.dts", {{"a.txt"}, {"falta.txt"}}); }).contains("falta.txt"));
        QVERIFY(erroDe([] { gravaZip("saida/x.dts", {{"a.txt"}}, {.substituiArquivo = false}); }).contains("já existe"));
        QCOMPARE(leArquivo("saida/x.dts"), "anterior");
        QCOMPARE(nomesEm("saida"), QStringList{"x.dts"});
    }

    void zipRuimERecusadoPeloNome() {
        QByteArray ruido;
        for (int i = 0; i < 100; ++i) ruido += QCryptographicHash::hash(QByteArray::number(i), QCryptographicHash::Md5);
        gravaArquivo("dados", ruido);
        gravaZip("bom.zip", {{"dados", "zz/x.bck"}});
        const QByteArray bom = leArquivo("bom.zip");
        QByteArray trocado = bom;
        trocado[800] = char(trocado[800] ^ 1);
        for (const QByteArray& ruim : {bom.chopped(30), trocado, QByteArray(bom).replace("zz/x", "../x"), QByteArray()}) {
            gravaArquivo("ruim.dts", ruim);
            QVERIFY(erroDe([] { confereZip("ruim.dts"); }).contains("ruim.dts"));
            QVERIFY(erroDe([] { extraiZip("ruim.dts", "saida"); }).contains("ruim.dts"));
            QVERIFY(nomesEm("saida/zz").isEmpty() && !existeArquivo("x.bck"));
        }
    }
};

QTEST_GUILESS_MAIN(TestFormatos)
#include "test_formatos.moc"
