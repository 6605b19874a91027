/*
 * Checks item totals, then takes the coupon in memory through a whole sale and through its
 * refusals. Both coupon tests make their own CupomVirtual, so neither depends on the other.
 */
#include <QTest>

#include "platform/devices/cupom_virtual.h"
#include "platform/devices/total_item.h"
#include "platform/testing/teste.h"

class TestCupomVirtual : public QObject {
    Q_OBJECT

private slots:
    void totalDoItem() {
        // Quantity, price, rounded total, truncated total. Halves go to the even cent: 0.5 x 0.25
        // = 0.125 gives 0.12, but 0.5 x 0.27 = 0.135 gives 0.14. Truncated, 0.101 x 9.9 = 0.9999
        // gives 0.99, while 0.333 x 3.003 = 0.999999 still gives 1.
        const std::tuple<Currency, Currency, Currency, Currency> casos[] = {{0.333_c, 2.99_c, 1, 0.99_c}, {0.5_c, 0.25_c, 0.12_c, 0.12_c},
            {0.5_c, 0.27_c, 0.14_c, 0.13_c}, {0.333_c, 3.003_c, 1, 1}, {0.101_c, 9.9_c, 1, 0.99_c}, {0.105_c, 1.191_c, 0.13_c, 0.12_c}};
        for (const auto& [quantidade, preco, arredondado, truncado] : casos) {
            QCOMPARE(totalItem(quantidade, preco, false), arredondado);
            QCOMPARE(totalItem(quantidade, preco, true), truncado);
        }
    }

    void vendaInteira() {
        CupomVirtual ecf;
        ecf.abre();
        ecf.vende({.quantidade = 3, .preco = 10, .desconto = 6});
        ecf.vende({.quantidade = 1, .preco = 99});
        ecf.vende({.quantidade = 0.333_c, .preco = 2.99_c, .desconto = -10, .descontoPercentual = true, .truncado = true});
        ecf.cancelaItem(2);
        // 30 - 6 = 24, the 99 is cancelled, and 0.99 plus a surcharge of 0.10 is 1.09.
        QCOMPARE(ecf.subtotal(), 25.09_c);

        ecf.subtotaliza(-5);
        // Replaces the discount of 5: 25.09 - 0.09 leaves 25, which the payments of 20 and 5
        // cover.
        ecf.subtotaliza(-0.09_c);
        ecf.paga("01", 20);
        ecf.paga("02", 5);
        QCOMPARE(ecf.subtotal() - ecf.totalDesconto() - ecf.totalPago(), 0_c);
        QVERIFY(ecf.estado() == EstadoECF::venda);

        ecf.fecha();
        QVERIFY(ecf.estado() == EstadoECF::livre);
        // With no coupon open, this has to pass without an error.
        ecf.cancela();
        ecf.abre();
        QVERIFY(ecf.subtotal() == 0 && ecf.totalDesconto() == 0 && ecf.totalPago() == 0);
    }

    void recusasNadaMudam() {
        CupomVirtual ecf;
        QCOMPARE(erroDe([&] { ecf.vende({.quantidade = 1, .preco = 1}); }), "Não há cupom aberto.");
        ecf.abre();
        ecf.vende({.quantidade = 1, .preco = 10});
        ecf.vende({.quantidade = 1, .preco = 5});
        ecf.cancelaItem(2);
        // The live total is 10 here, so 10.01 is one cent too much; item 2 is already cancelled
        // and item 3 does not exist.
        const std::function<void()> recusas[] = {[&] { ecf.abre(); }, [&] { ecf.vende({.quantidade = 0, .preco = 1}); },
            [&] { ecf.vende({.quantidade = 1, .preco = -1}); }, [&] { ecf.vende({.quantidade = 1, .preco = 1, .desconto = 1.01_c}); },
            [&] { ecf.cancelaItem(2); }, [&] { ecf.cancelaItem(3); }, [&] { ecf.cancelaItem(0); }, [&] { ecf.subtotaliza(-10.01_c); },
            [&] { ecf.paga("01", -1); }, [&] { ecf.aliquotas(); }};
        for (const auto& recusa : recusas) QVERIFY(!erroDe(recusa).isEmpty());
        // The refusals ran one after another on the same coupon, so a change left by one of them
        // would show in this sum.
        QCOMPARE(ecf.subtotal() - ecf.totalDesconto() - ecf.totalPago(), 10_c);
    }
};

QTEST_APPLESS_MAIN(TestCupomVirtual)
#include "test_cupomvirtual.moc"
