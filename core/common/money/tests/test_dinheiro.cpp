#include <QTest>

#include "core/common/money/parcelas.h"
#include "platform/testing/teste.h"

namespace {

const QDate dia(2024, 1, 31);

// "number:amount:days", the down payment with a "*".
QString escritas(const std::vector<Parcela>& parcelas) {
    QStringList textos;
    for (const Parcela& p : parcelas)
        textos << QString("%1:%2:%3%4").arg(p.numero).arg(p.valor.formata()).arg(dia.daysTo(p.vencimento)).arg(p.paga ? "*" : "");
    return textos.join(' ');
}

}  // namespace

class TesteDoDinheiro : public QObject {
    Q_OBJECT

private slots:
    void rateios() {
        using Quantias = std::vector<Currency>;
        const std::tuple<Currency, Quantias, Quantias> casos[] = {
            {10, {1, 1, 1}, {3.33_c, 3.34_c, 3.33_c}},
            {10, {30, 0, 10}, {7.50_c, 0, 2.50_c}},
            {-10, {1, 2}, {-3.33_c, -6.67_c}},
            {0.02_c, {1, 1, 1, 1}, {0, 0.01_c, 0.01_c, 0}},
            {7.126_c, {0, 0}, {7.13_c, 0}},
            {5, {}, {}},
        };
        for (const auto& [total, pesos, partes] : casos) QCOMPARE(rateia(total, pesos), partes);
    }

    void planos() {
        const std::tuple<Currency, PlanoDeVenda, Resto, const char*> casos[] = {
            {100, {3, 10, 30}, Resto::NaUltima, "1:33,33:10 2:33,33:40 3:33,34:70"},
            {100, {3, 10, 30}, Resto::SobraNaPrimeira, "1:33,34:10 2:33,33:40 3:33,33:70"},
            {200, {3, 30, 15}, Resto::NaUltima, "1:66,67:30 2:66,67:45 3:66,66:60"},
            {200, {3, 30, 15}, Resto::SobraNaPrimeira, "1:66,67:30 2:66,67:45 3:66,66:60"},
            {125, {3, 30, 30, true, 20}, Resto::SobraNaPrimeira, "1:25,00:0* 2:33,34:30 3:33,33:60 4:33,33:90"},
            {100, {2, 30, 30, false, 10}, Resto::NaUltima, "1:50,00:30 2:50,00:60"},
            {130, {2, 20, 20, true, 10, 30}, Resto::NaUltima, "1:30,00:0* 2:50,00:20 3:50,00:40"},
            {0.10_c, {1, 30, 30, true, 25}, Resto::NaUltima, "1:0,02:0* 2:0,08:30"},
            {80, {1, 30, 30, true, 150}, Resto::NaUltima, "1:80,00:0* 2:0,00:30"},
            {100, {0, 30, 30, true, 10}, Resto::NaUltima, "1:10,00:0*"},
            {100, {}, Resto::NaUltima, ""},
        };
        for (const auto& [total, plano, resto, esperado] : casos) QCOMPARE(escritas(planoDeParcelas(total, plano, dia, resto)), esperado);
    }

    void asPartesSomamOTotalENenhumaENegativa() {
        for (const Resto resto : {Resto::NaUltima, Resto::SobraNaPrimeira})
            for (const Currency total : {0.05_c, 0.10_c, 1.00_c, 99.99_c, 1234.567_c})
                for (int partes = 1; partes < 200; ++partes) {
                    Currency soma;
                    for (const Currency parte : reparte(total, partes, resto)) {
                        QVERIFY(parte >= 0 && parte == parte.arredonda(2));
                        soma += parte;
                    }
                    QCOMPARE(soma, total.arredonda(2));
                }
    }
};

QTEST_GUILESS_MAIN(TesteDoDinheiro)
#include "test_dinheiro.moc"
