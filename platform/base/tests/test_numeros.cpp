#include <QTest>

#include "platform/base/digitos.h"
#include "platform/base/extenso.h"
#include "platform/testing/teste.h"

class TestNumeros : public QObject {
    Q_OBJECT

private slots:
    void formulaArredondaUmaVezAoPar() {
        QCOMPARE(Currency(10_c / 3 * 3), 10_c);
        QCOMPARE(Currency(0.00005_d), 0_c);
        QCOMPARE(Currency(-0.00015_d), -0.0002_c);
        const std::tuple<Currency, Currency, Currency> casos[] = {{2.345_c, 2.34_c, 2.34_c}, {2.355_c, 2.36_c, 2.35_c},
            {2.3451_c, 2.35_c, 2.34_c}, {-2.355_c, -2.36_c, -2.35_c}, {-0.005_c, 0, 0}};
        for (const auto& [valor, arredondado, truncado] : casos) {
            QCOMPARE(valor.arredonda(2), arredondado);
            QCOMPARE(valor.trunca(2), truncado);
            QCOMPARE(Decimal(valor).arredonda(2), Decimal(arredondado));
            QCOMPARE(Decimal(valor).trunca(2), Decimal(truncado));
        }
        QCOMPARE(Currency::deDouble(0.1 + 0.2), 0.3_c);
        QCOMPARE(Currency::deDouble(-1e-30), 0_c);
    }

    void estouroEDivisaoPorZeroFalham() {
        const Currency maximo = Currency::deBruto(std::numeric_limits<qint64>::max());
        QVERIFY(erroDe([&] { return maximo + 0.0001_c; }).contains("limites"));
        QVERIFY(erroDe([&] { return -maximo - 1; }).contains("limites"));
        QVERIFY(erroDe([&] { return Currency(maximo * 2); }).contains("limites"));
        QVERIFY(erroDe([] { return Currency::deTexto(u"99999999999999999999"); }).contains("limites"));
        QCOMPARE(erroDe([] { return 1_c / 0; }), "Divisão por zero.");
        QCOMPARE((maximo * -1000).comPonto(2), "-922337203685477580.70");
    }

    void leOQueSeDigita() {
        const std::pair<QString, Currency> validos[] = {{"1.234,56", 1234.56_c}, {" -7,5 ", -7.5_c}, {"", 0}, {",5", 0.5_c}, {"3,", 3},
            {"1.000.000", 1'000'000}, {"0,00015", 0.0002_c}};
        for (const auto& [texto, valor] : validos) QCOMPARE(Currency::deTexto(texto), valor);
        for (const QString texto : {"12.5", "0.500", "1,2,3", "abc", "-", ",", "1 2", "1e3", "1,234.56"})
            QVERIFY2(erroDe([&] { Currency::deTexto(texto); }).contains("não é um número"), qPrintable(texto));
        QCOMPARE(Decimal::deArquivo(u"1.234"), Decimal(1234, 3));
        QVERIFY(!erroDe([] { Decimal::deArquivo(u"1,5"); }).isEmpty());
    }

    void escreveParaArquivos() {
        QCOMPARE((1234.5_c).comPonto(2), "1234.50");
        QCOMPARE((-0.05_c).comPonto(10), "-0.0500000000");
        QCOMPARE((-0.004_c).comPonto(2), "0.00");
        QCOMPARE((2.5_c).comPonto(0), "2");
        QCOMPARE((2_d / 3).comPonto(6), "0.666667");
    }

    void mascaras() {
        const std::tuple<Currency, QString, QString> casos[] = {{1234567.891_c, ",#0.00", "1.234.567,89"}, {1234.5_c, "#0.000", "1234,500"},
            {0, "###,###,##0.00", "0,00"}, {-999.999_c, "###,0.00", "-1.000,00"}, {-5, "R$ ,0.00;-R$ ,0.00", "-R$ 5,00"},
            {-0.001_c, "R$ ,0.00;-R$ ,0.00", "R$ 0,00"}, {-5, "0.00;(0.00)", "(5,00)"}, {0, "0.00;;-", "-"}, {7, "00.00", "07,00"},
            {42, "000000", "000042"}, {1.5_c, "0.###", "1,5"}, {2, "0.###", "2"}, {12.5_c, "0.00 %", "12,50 %"},
            {1310100, "00000-000", "01310-100"}};
        for (const auto& [valor, mascara, texto] : casos) {
            QCOMPARE(valor.formata(mascara), texto);
            QCOMPARE(Decimal(valor).formata(mascara), texto);
        }
    }

    void digitosVerificadores() {
        QVERIFY(cpfValido(u"529.982.247-25") && cnpjValido(u"11.222.333/0001-81"));
        for (const QString errado :
            {"529.982.247-35", "529.982.247-24", "111.111.111-11", "11222333000182", "00000000000000", "", "x52998224725"})
            QVERIFY2(!cpfOuCnpjValido(errado), qPrintable(errado));
        QVERIFY(gtinValido(u"4006381333931") && gtinValido(u"96385074") && gtinValido(u"036000291452"));
        QVERIFY(!gtinValido(u"4006381333932") && !gtinValido(u"17"));
        QCOMPARE(modulo10(u"7992739871"), 3);
        QCOMPARE(formataCpfCnpj("52998224725"), "529.982.247-25");
        QCOMPARE(formataCpfCnpj("11222333000181"), "11.222.333/0001-81");
        QCOMPARE(formataCpfCnpj("123"), "123");
    }

    void extensoDosRecibos() {
        const std::pair<QString, QString> casos[] = {{"1", "um reais"}, {"12,5", "doze reais e cinquenta centavos"},
            {"12,05", "doze reais e cinco centavos"}, {"1000", "mil reais"}, {"1100", "mil e cem reais"},
            {"1350", "mil trezentos e cinquenta reais"}, {"2050,00", "dois mil e cinquenta reais"},
            {"2350", "dois mil e trezentos e cinquenta reais"}, {"2351", "dois mil, trezentos e cinquenta e um reais"},
            {"12034", "doze mil e trinta e quatro reais"}, {"12350", "doze mil, trezentos e cinquenta reais"},
            {"100456", "cem mil, quatrocentos e cinquenta e seis reais"}, {"123000", "cento e vinte e três mil reais"},
            {"0,25", "vinte e cinco centavos"}, {"2000000", "dois milhões de reais"}, {"1500000", "um milhão e quinhentos mil reais"}};
        for (const auto& [valor, palavras] : casos) QCOMPARE(extenso(valor), palavras);
    }

    void extensoDasDuplicatas() {
        const std::pair<Currency, QString> casos[] = {{0, "ZERO"}, {0.01_c, "UM CENTAVO"}, {1, "UM REAL"}, {-5, "CINCO REAIS"},
            {100, "CEM REAIS"}, {103, "CENTO E TRES REAIS"}, {1500, "UM MIL E QUINHENTOS REAIS"},
            {1500.5_c, "UM MIL, QUINHENTOS REAIS E CINQUENTA CENTAVOS"}, {1'000'000, "UM MILHAO DE REAIS"},
            {2'003'004'015, "DOIS BILHOES, TRES MILHOES, QUATRO MIL E QUINZE REAIS"}};
        for (const auto& [valor, palavras] : casos) QCOMPARE(Extenso(valor), palavras);
        QVERIFY(erroDe([] { Extenso(1'000'000'000'000); }).contains("grande demais"));
    }
};

QTEST_APPLESS_MAIN(TestNumeros)
#include "test_numeros.moc"
