#include <QTest>

#include "platform/testing/teste.h"
#include "pos/counter/payment-dialogs/credito_do_cliente.h"
#include "pos/counter/payment-dialogs/titulos_da_venda.h"

using namespace pos;

namespace {

const QDate hoje(2024, 1, 31);

// "number:amount:days from today", the down payment with a "*".
QString escritas(const std::vector<Parcela>& parcelas) {
    QStringList textos;
    for (const Parcela& p : parcelas)
        textos << QString("%1:%2:%3%4").arg(p.numero).arg(p.valor.formata()).arg(hoje.daysTo(p.vencimento)).arg(p.paga ? "*" : "");
    return textos.join(' ');
}

}  // namespace

class TesteDeParcelasECredito : public QObject {
    Q_OBJECT

private slots:
    void planos() {
        const std::tuple<Currency, PlanoDeVenda, const char*> casos[] = {
            {100, {3, 10, 30}, "1:33,33:10 2:33,33:40 3:33,34:70"},
            {200, {3, 30, 30}, "1:66,67:30 2:66,67:60 3:66,66:90"},
            {100, {3, 30, 30, true, 10}, "1:10,00:0* 2:30,00:30 3:30,00:60 4:30,00:90"},
            {100, {2, 30, 30, false, 10}, "1:50,00:30 2:50,00:60"},
            {100, {2, 30, 30, true, 0}, "1:0,00:0* 1:50,00:30 2:50,00:60"},
            {100, {0, 15, 30, true, 100}, "1:100,00:15"},
            {0.10_c, {1, 30, 30, true, 25}, "1:0,02:0* 2:0,08:30"},
        };
        for (const auto& [total, plano, esperado] : casos) QCOMPARE(escritas(parcelasDoCaixa(total, plano, hoje)), esperado);
        QVERIFY(erroDe([] { parcelasDoCaixa(100, {}, hoje); }).contains("não tem parcelas"));
    }

    void atrasoSoDepoisDaCarencia() {
        const auto vencida = [](int dias, int total, const Valor& venda = {}) {
            return Linha{{"DIAS", dias}, {"TOTAL", total}, {"COD_VENDA", venda}, {"DIAS_CARENCIA", 5}};
        };
        const Divida emDia = dividaDoCliente({vencida(5, 100), vencida(-20, 40, 0)}, 0);
        QCOMPARE(emDia.saldoDevedor, 140_c);
        QCOMPARE(emDia.diasEmAtraso, 0);
        const Divida atrasada = dividaDoCliente({vencida(50, 9, 7), vencida(30, 103, 6), vencida(10, 21)}, 7);
        QCOMPARE(atrasada.saldoDevedor, 124_c);
        QCOMPARE(atrasada.diasEmAtraso, 30);

        QCOMPARE(atrasoUltrapassado(30, 30, 10), 30);
        QCOMPARE(atrasoUltrapassado(29, 30, 10), 10);
        QCOMPARE(atrasoUltrapassado(400, 0, 0), 0);
    }

    void chequesPorSituacao() {
        const std::pair<QByteArrayList, const char*> casos[] = {{{}, "ABERTO"}, {{"PRIDEP"}, "1º DEPOSITO"},
            {{"PRIDEP", "PRIDEV"}, "1ª DEVOLUÇÃO"}, {{"PRIDEP", "PRIDEV", "PAGTODEV"}, "PAGO"},
            {{"PRIDEP", "PRIDEV", "SEGDEP", "PAGTODEV"}, "2º DEPOSITO"}, {{"PRIDEP", "PRIDEV", "SEGDEP", "SEGDEV"}, "2ª DEVOLUÇÃO"},
            {{"PRIDEP", "PRIDEV", "SEGDEP", "SEGDEV", "PAGTODEV"}, "PAGO"}};
        Tabela cheques;
        for (const auto& [datas, esperado] : casos) {
            Linha cheque{{"VALOR_CHE", 100}};
            for (const QByteArray& data : datas) cheque.poe(QByteArray(data + "_CHE"), hoje);
            QCOMPARE(statusDoCheque(cheque).texto, esperado);
            cheques.acrescenta(cheque);
        }
        QCOMPARE(totalizaCheques(cheques).bons, 400_c);
        QCOMPARE(totalizaCheques(cheques).saldo(500), 200_c);
    }
};

QTEST_APPLESS_MAIN(TesteDeParcelasECredito)
#include "test_parcelas_e_credito.moc"
