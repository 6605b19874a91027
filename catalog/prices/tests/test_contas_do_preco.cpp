#include <QTest>

#include "catalog/prices/etiqueta_de_gondola.h"
#include "catalog/prices/formacao_de_preco.h"
#include "catalog/prices/promocoes.h"

class TesteDasContasDoPreco : public QObject {
    Q_OBJECT

private slots:
    void precoPelasDuasMargens() {
        const struct {
            Currency custo, percentual, pelaMargemReal, pelaMarcacao;
        } casos[] = {{10, 30, 14.2857_c, 13}, {6, 40, 10, 8.40_c}, {6, 50, 12, 9}, {6, 99.99_c, 60000, 11.9994_c}, {6, 100, 0, 12},
            {6, 150, 0, 15}, {6, 0, 0, 0}, {6, -10, 0, 0}, {0, 30, 0, 0}};
        for (const auto& caso : casos) {
            QCOMPARE(precoPelaMargemReal(caso.custo, caso.percentual), caso.pelaMargemReal);
            QCOMPARE(precoPelaMarcacao(caso.custo, caso.percentual), caso.pelaMarcacao);
        }
    }

    void margensDeUmPreco() {
        const struct {
            Currency custo, preco, marcacao, margemReal, lucro;
        } casos[] = {{6, 10, 66.6667_c, 40, 4}, {10, 8, -20, -25, -2}, {0, 10, 0, 0, 0}, {6, 0, 0, 0, 0}};
        for (const auto& caso : casos) {
            const Margens margens = margensDoPreco(caso.custo, caso.preco);
            QCOMPARE(margens.marcacao, caso.marcacao);
            QCOMPARE(margens.margemReal, caso.margemReal);
            QCOMPARE(margens.lucro, caso.lucro);
        }
    }

    void analiseDaVenda() {
        const AliquotasDaVenda aliquotas{.icms = 18, .pis = 1.65_c, .cofins = 7.6_c, .despesas = 5, .csll = 9, .ir = 15};
        // A cost of 6,00 with a credit of 1,08. At 4,50 the sale loses money, and its PIS of 0,07425 is a tie that goes to the even digit.
        const Currency precos[] = {10, 4.50_c, 0};
        const struct {
            Currency AnaliseDoPreco::*parcela;
            Currency esperado[3];
        } linhas[] = {
            {&AnaliseDoPreco::creditoIcms, {1.08_c, 1.08_c, 0}},
            {&AnaliseDoPreco::creditoPis, {0.099_c, 0.099_c, 0}},
            {&AnaliseDoPreco::creditoCofins, {0.456_c, 0.456_c, 0}},
            {&AnaliseDoPreco::debitoIcms, {1.80_c, 0.81_c, 0}},
            {&AnaliseDoPreco::debitoPis, {0.165_c, 0.0742_c, 0}},
            {&AnaliseDoPreco::debitoCofins, {0.76_c, 0.342_c, 0}},
            {&AnaliseDoPreco::receitaLiquida, {7.275_c, 3.2738_c, 0}},
            {&AnaliseDoPreco::custoLiquido, {4.365_c, 4.365_c, 0}},
            {&AnaliseDoPreco::lucroBruto, {2.91_c, -1.0912_c, 0}},
            {&AnaliseDoPreco::despesas, {0.50_c, 0.225_c, 0}},
            {&AnaliseDoPreco::lucroAntesDasProvisoes, {2.41_c, -1.3162_c, 0}},
            {&AnaliseDoPreco::csll, {0.2169_c, -0.1185_c, 0}},
            {&AnaliseDoPreco::ir, {0.3615_c, -0.1974_c, 0}},
            {&AnaliseDoPreco::lucroLiquido, {1.8316_c, -1.0003_c, 0}},
            {&AnaliseDoPreco::percentual, {18.316_c, -22.2289_c, 0}},
        };
        for (const auto& linha : linhas)
            for (int i = 0; i < 3; ++i) QCOMPARE(analisaPreco(precos[i], 6, 1.08_c, aliquotas).*linha.parcela, linha.esperado[i]);
    }

    void periodoDaPromocao() {
        const auto dia = [](int numero) { return QDate(2024, 3, numero); };
        const struct {
            int inicio, termino;
            QString recusa;
        } casos[] = {{10, 10, ""}, {1, 10, ""}, {20, 25, ""}, {12, 11, "O término tem que ser maior que o início"},
            {1, 9, "O término tem que ser maior ou igual hoje"}, {0, 10, "Data Inválida"}};
        for (const auto& caso : casos) QCOMPARE(recusaDoPeriodo(dia(caso.inicio), dia(caso.termino), dia(10)), caso.recusa);
    }

    void etiqueta() {
        QCOMPARE(etiquetaDeGondola(7, "ARROZ TIPO 1 5KG PACOTE PREMIUM", "UN", 1234.56_c),
            QByteArray("\002O0220\r\002e\r\002L\rH16\rD11\r490000200100050COD: 7\r\n190200500600060Arroz Tipo 1 5kg Pacote Premi\r\n"
                       "190000500250070UN\r\n190200400000150R$\r\n1922007000002001.234,56\r\nE\r"));
        QVERIFY(etiquetaDeGondola(7, "CAFÉ\rE", "UN", 0).contains("Caf\xE9 e\r\n"));
    }
};

QTEST_APPLESS_MAIN(TesteDasContasDoPreco)
#include "test_contas_do_preco.moc"
