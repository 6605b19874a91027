/*
 * Tests the Sintegra generator through the file it writes, and single record layouts directly.
 * Gerador is a generator with the company already filled in and a temporary file of its own; tests
 * add records to it, call gera() and compare columns of the lines read back. Records wait in lists
 * until GeraArquivo runs, and a failed run must empty those lists yet leave the earlier file as it
 * was.
 */
#include <QTemporaryDir>
#include <QTest>

#include "fiscal/sintegra/fisc_sintegra.h"
#include "fiscal/sintegra/leiautes.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "platform/testing/teste.h"

namespace {

const QDate dia(2026, 11, 10);

struct Gerador : TFiscSintegra {
    QTemporaryDir pasta;

    Gerador() {
        FileName = pasta.filePath("sintegra.txt");
        Registro10 = {{"CNPJ", "11.222.333/0001-81"}, {"Inscricao", "082.123.45-6"}};
    }

    // Runs the real generation and decodes the bytes from Windows-1252, where one byte is one
    // character, so string positions equal file columns. Empty parts are skipped because the line
    // end after the last record would otherwise count as a line.
    QStringList gera() {
        GeraArquivo();
        return de1252(leArquivo(FileName)).split("\r\n", Qt::SkipEmptyParts);
    }
};

// Cuts the same columns out of several lines, with posicao counted from 1, and joins the trimmed
// pieces with a blank so that one string shows both values and order.
QString trechos(const QStringList& linhas, int posicao, int tamanho) {
    QStringList partes;
    for (const QString& linha : linhas) partes << linha.mid(posicao - 1, tamanho).trimmed();
    return partes.join(' ');
}

}  // namespace

class TesteDosRegistros : public QObject {
    Q_OBJECT

private slots:
    // Each case pins a formatting rule by its columns. In the 50, 1234.5 becomes 0000000123450 and
    // -12.34 becomes 0000000001234: 13 digits, two of them decimals, with the sign dropped. Numero
    // 1234567 keeps its last six digits, 234567, while the telephone keeps its first ten. Item 991
    // of a 54 leaves the product code blank although 7 was given. A barcode of 8 digits gives the
    // length 08, and one of 10 digits gives 13.
    void cadaRegraDeCampo() {
        const struct {
            QString tipo;
            Linha registro;
            int posicao;
            QString esperado;
        } casos[]{{"50", {{"ValorContabil", 1234.5_c}, {"BasedeCalculo", -12.34_c}}, 57, "00000001234500000000001234"},
            {"50", {{"CPFCNPJ", "529.982.247-25"}, {"Inscricao", "ISENTO"}}, 3, "00052998224725ISENTO        "},
            {"50", {{"Modelo", "1"}, {"Serie", "U"}, {"Numero", 1234567}, {"Cfop", "5.102"}}, 41, "01U  2345675102"},
            {"54", {{"NumeroItem", 991}, {"Codigo", "7"}, {"Quantidade", 2.5_c}}, 35, "991              00000002500"},
            {"10", {{"Telefone", "(27) 93333-4444"}, {"DataInicial", dia}}, 98, "279333344420261110"},
            {"11", {{"Numero", "S/N"}, {"Complemento", "São\nJoão"}}, 37, "00000São João"},
            {"56", {{"Chassi", "9BW-ZZZ377"}}, 71, "000000009BWZZZ377"}, {"60A", {{"NumSerie", " SM1 "}}, 12, "SM1 "}, {"76", {}, 51, "1"},
            {"85", {}, 35, "00000000"}, {"88EAN", {{"CodigoBarras", "12345678"}, {"Codigo", 7}}, 6, "0800000000000007"},
            {"88EAN", {{"CodigoBarras", "1234567890"}}, 6, "13"}, {"88SMS", {}, 20, "Sem Movimento de Saídas "}};
        // Only as many columns as the expected text has are compared, so its trailing blanks
        // count.
        for (const auto& [tipo, registro, posicao, esperado] : casos)
            QCOMPARE(de1252(sintegra::Leiaute::de(tipo).escreve(registro)).mid(posicao - 1, esperado.size()), esperado);
    }

    void todosOsTiposNaOrdemENoTamanho() {
        // These four types have lengths of their own; the rest must be 126.
        const QMap<QString, int> especiais{{"88SP02", 157}, {"88SP03", 144}, {"88STES", 79}, {"88STITNF", 237}};
        for (const QString lote : {"50 51 53 54 56 55 60M 60A 60D 60I 60R 61 61R 70",
                 "71 74 75 76 77 85 86 88EAN 88C 88D 88E 88T 88SP02 88SP03 88STES 88STITNF"}) {
            Gerador g;
            g.Informa88EAN = g.Informa88C = g.InformaSapiMG = true;
            const QStringList tipos = lote.split(' ');
            // Added backwards, so the order in the file can only come from the generator's
            // sorting.
            for (const QString& tipo : QStringList(tipos.rbegin(), tipos.rend())) g.Add(tipo, {});
            const QStringList linhas = g.gera();
            // The four extra lines are the 10 and 11 at the start and two 90 lines at the end.
            QCOMPARE(linhas.size(), tipos.size() + 4);
            for (int i = 2; const QString& tipo : tipos) {
                QCOMPARE(linhas[i].left(tipo.size()), tipo);
                QCOMPARE(linhas[i++].size(), especiais.value(tipo, 126));
            }
        }
    }

    void fechaComAsContagens() {
        Gerador g;
        // With no other records a single 90 is enough: its total of 3 counts the 10, the 11 and
        // the 90 itself, and column 126 holds the number of 90 lines.
        QCOMPARE(g.gera().last(), QString("9011222333000181082123456     9900000003").leftJustified(125) + '1');
        g.Informa88SME = true;
        g.Registro88EC = {{"NomeContabilista", "Rui"}};
        for (const QString tipo : {"50", "50", "88C", "56"}) g.Add(tipo, {});
        // Add returns the record's index. A second 75 with code 7 gets index 0 again, and its NCM
        // 3 is ignored in favour of the first one.
        QCOMPARE(g.Add("75", {{"Codigo", "7"}, {"NCM", "1"}}), 0);
        QCOMPARE(g.Add("75", {{"Codigo", "12"}, {"NCM", "2"}}), 1);
        QCOMPARE(g.Add("75", {{"Codigo", "7"}, {"NCM", "3"}}), 0);
        const QStringList linhas = g.gera();
        // Code 12 comes before code 7 because codes sort as text, hence NCM 2 and then 1.
        QCOMPARE(trechos(linhas.mid(4, 2), 33, 8), "2 1");
        // The total of 10 is the 10, the 11, two each of 50, 75 and 88, and both 90 lines; the 56
        // added above gets neither a line nor a count.
        QCOMPARE(trechos(linhas.last(2), 31, 95), "500000000275000000028800000002 9900000010");
        QCOMPARE(trechos(linhas.last(2), 126, 1), "2 2");
    }

    // The 60A is given no reduction number, so it belongs to the 60M added just before it, and the
    // order of the Add calls matters. Version 524 writes each 60M followed by its own totals; 523
    // writes both 60M first and then the totals.
    void cadaReducaoComOsSeusTotais() {
        for (const auto versao : {TFiscSintegra::vv524, TFiscSintegra::vv523}) {
            Gerador g;
            g.VersaoValidador = versao;
            for (const int reducao : {9, 8}) {
                g.Add("60M", {{"Emissao", dia}, {"NumSerie", "SM1"}, {"CRZ", reducao}, {"NumOrdem", reducao}});
                g.Add("60A", {{"Emissao", dia}, {"NumSerie", "SM1"}, {"StAliquota", reducao == 9 ? "F" : "I"}});
            }
            QCOMPARE(trechos(g.gera().mid(2, 4), 32, 3), versao == TFiscSintegra::vv524 ? "008 I 009 F" : "008 009 F I");
        }
    }

    void falhaDeixaOArquivoAnteriorEAsListasVazias() {
        Gerador g;
        g.GeraArquivo();
        const QByteArray anterior = leArquivo(g.FileName);
        // Each call runs a new generation and yields its error text, using up whatever was added
        // before it.
        const auto falha = [&] { return erroDe([&] { g.GeraArquivo(); }); };
        g.Add("60I", {{"Emissao", dia}, {"NumSerie", "SM2"}});
        QCOMPARE(falha(), "Registro 60I sem registro 60M correspondente!\n10/11/2026 - SM2");
        g.Add("50", {{"CPFCNPJ", "112223330001815"}});
        // Fifteen digits in a field of 14 are not cut but push the line to 127. That this error
        // comes up, and not the 60I one again, shows the first failure cleared its list.
        QVERIFY(falha().contains(QRegularExpression("^Registro inválido!\n.*\nRegistro: 50112223330001815 .*\npossui 127 posições.$")));
        for (const QString& tipo : QString("50 51 53 54 55 61 70 71 74 75").split(' ')) g.Add(tipo, {});
        // Ten types need ten counts of 10 columns after the 30 of the header, which is 130, and
        // the closing digit makes 131. Nine types would still fit.
        VERIFICA_TEXTO(falha(), "possui 131 posições.");
        QCOMPARE(leArquivo(g.FileName), anterior);
        // Only the 10, the 11 and the 90 are left, so nothing from the failed runs survived.
        QCOMPARE(g.gera().size(), 3);
        g.FileName = " ";
        QCOMPARE(falha(), "Informe um nome de arquivo!");
    }
};

QTEST_GUILESS_MAIN(TesteDosRegistros)
#include "test_sintegra_registros.moc"
