/*
 * Checks the payment rules of an open sale with plain values: which forms are offered and with
 * what amount, what survives when the sum due changes, how discounts are computed, and which mixes
 * of forms close the sale. Most checks start from a sale of 100 and compare the returned forms or
 * change, flattened to one short string by escritas, or a refusal message, where an empty text
 * means accepted. The last two tests cover splitting change into notes and coins, and converting
 * currencies.
 */
#include <QTest>

#include "platform/testing/teste.h"
#include "pos/counter/payment/CalculaTroco.h"
#include "pos/counter/payment/moedas.h"
#include "pos/counter/payment/regras_do_pagamento.h"

using namespace pos;

namespace {

// The closing test makes consumidor the terminal's default client; identificado stands for a
// client other than that one, who may get change on a card.
constexpr int consumidor = 1, identificado = 2;

// The default form is code 1, which is DN in the form lists below, so the whole 100 goes to cash
// unless a test changes iCodFormaPadrao.
VendaAberta vendaDe100(int cliente = consumidor) {
    VendaAberta venda;
    venda.cTotalVenda = 100;
    venda.iCodClienteVenda = cliente;
    venda.iCodFormaPadrao = 1;
    return venda;
}

Forma em(const char* tipo, Currency valor, bool tef = false) { return {.TIPO = tipo, .VALOR = valor, .USA_TEF = tef}; }

// A form without an amount is written as its bare type. "DN CA=27,90" therefore says that DN is
// offered but blank, while a type that is absent was not offered.
QString escritas(const Formas& formas) {
    QStringList textos;
    for (const Forma& forma : formas) textos << forma.TIPO + (forma.VALOR == 0 ? "" : '=' + forma.VALOR.formata());
    return textos.join(' ');
}

// Count, kind and value are run together: "1N100" is one note of 100 reais and "1M50" one coin of
// 50 centavos.
QString escritas(const TCalculaTroco& troco) {
    QStringList textos;
    for (const auto& porcao : troco.DBtroco) textos << QString("%1%2%3").arg(porcao.QUANT).arg(porcao.TIPO).arg(porcao.VALOR);
    return textos.join(' ');
}

}  // namespace

class TesteDasRegrasDoPagamento : public QObject {
    Q_OBJECT

private slots:
    // The same VendaAberta is changed step by step, so each expectation also depends on the
    // assignments above it.
    void oQueSeOferece() {
        Formas doCaixa;
        for (const char* tipo : {"DN", "CA", "CA", "CH", "CC", "PR", "BO", "DP", "PI"})
            doCaixa.push_back({.CODIGO = int(doCaixa.size()) + 1, .TIPO = tipo, .CONCEDER_DESCONTO = QString(tipo) != "CA"});
        VendaAberta venda = vendaDe100();
        // The first text is the kind of credit passed to formasOferecidas, the second the expected
        // list. DN, the cards and PI are offered for each kind here; the rest depend on the kind,
        // and DP is in the register's list but in none of the results.
        const std::pair<const char*, const char*> casos[] = {{"DN", "DN=100,00 CA CA PI"}, {"PR", "DN=100,00 CA CA PR PI"},
            {"CH", "DN=100,00 CA CA CH CC PI"}, {"BO", "DN=100,00 CA CA BO PI"}, {"PC", "DN=100,00 CA CA CH CC PR BO PI"}};
        for (const auto& [credito, esperado] : casos) QCOMPARE(escritas(formasOferecidas(doCaixa, credito, venda)), esperado);

        // PR has code 6 here. It takes the 100 when the credit admits it; under "DN" it is not
        // offered, and the amount does not move to another form.
        venda.iCodFormaPadrao = std::ranges::find(doCaixa, QString("PR"), &Forma::TIPO)->CODIGO;
        QCOMPARE(escritas(formasOferecidas(doCaixa, "PR", venda)), "DN CA CA PR=100,00 PI");
        QCOMPARE(escritas(formasOferecidas(doCaixa, "DN", venda)), "DN CA CA PI");
        // With a discount on the sale, the two cards drop out because their CONCEDER_DESCONTO is
        // false. The default is still PR, so no amount is filled in.
        venda.cDescontoVenda = 10;
        QCOMPARE(escritas(formasOferecidas(doCaixa, "DN", venda)), "DN PI");
        venda.iCodFormaPadrao = 2;  // a card, which grants no discount
        QCOMPARE(escritas(formasOferecidas(doCaixa, "DN", venda)), "DN PI");
        // An unknown default behaves differently from one that is known but not offered: here DN
        // gets the sum due, 100 - 10 = 90.
        venda.iCodFormaPadrao = 99;  // none of this register's
        QCOMPARE(escritas(formasOferecidas(doCaixa, "DN", venda)), "DN=90,00 PI");
        venda.cDescontoVenda = 0;

        // Imported amounts take the place of the default. There are two CA forms and one imported
        // CA, so only the first of them gets the 70. The result keeps the register's order, not
        // the imported one.
        venda.lstFormasImportadas = {{"CA", 70}, {"DN", 30}};
        QCOMPARE(escritas(formasOferecidas(doCaixa, "DN", venda)), "DN=30,00 CA=70,00 CA PI");

        venda = vendaDe100();
        venda.cDescontoVenda = 10;
        // The sum due is total less discount less paid plus change handed out: 100 - 10 - 50 + 5 =
        // 45. Change counts back in because that cash has left the drawer.
        venda.cTotalPago = 50;
        venda.cTrocoEntregue = 5;
        QCOMPARE(escritas(formasOferecidas(doCaixa, "DN", venda)), "DN=45,00 PI");
        // Now 100 - 10 - 120 + 5 is -25, and a sum below zero fills in no amount.
        venda.cTotalPago = 120;
        QCOMPARE(escritas(formasOferecidas(doCaixa, "DN", venda)), "DN PI");
    }

    void oQueFicaDaEscolha() {
        const Formas doCaixa{{.CODIGO = 1, .TIPO = "DN"}, {.CODIGO = 2, .TIPO = "CA"}, {.CODIGO = 3, .TIPO = "PI"}};
        // The first three amounts are what was chosen before; devidoAntes and devido are the sum
        // due before and after the change.
        struct Caso {
            Currency dinheiro, cartao, pix, devidoAntes, devido;
            const char* esperado;
        };
        // A single form that paid the sum exactly follows it, from 27.90 to 25.11. Cash above the
        // sum stays, as 50 does, but a card of 50 is lowered to the 45.39 still due. Two forms are
        // kept only while the sum is unchanged; at 90 instead of 100 nobody can say which one
        // should shrink, so both are blanked.
        const Caso casos[] = {
            {0, 27.90_c, 0, 27.90_c, 27.90_c, "DN CA=27,90"},  // refused
            {0, 27.90_c, 0, 27.90_c, 25.11_c, "DN CA=25,11"},  // a discount
            {27.90_c, 0, 0, 27.90_c, 25.11_c, "DN=25,11 CA"},
            {50, 0, 0, 27.90_c, 25.11_c, "DN=50,00 CA"},   // a banknote
            {0, 50, 0, 115.39_c, 45.39_c, "DN CA=45,39"},  // the cash beside it is registered
            {30, 70, 0, 100, 100, "DN=30,00 CA=70,00"},
            {30, 70, 0, 100, 90, "DN CA"},
            {0, 0, 100, 100, 100, "DN CA"},  // taken off the list
            {0, 30, 70, 100, 100, "DN CA"},
            {0, 0, 0, 100, 90, "DN CA"},
            {0, 40, 0, 40, 0, "DN CA"},  // paid already
            {120, 0, 0, 100, -20, "DN CA"},
        };
        for (const Caso& caso : casos) {
            Formas escolhidas = doCaixa;
            escolhidas[0].VALOR = caso.dinheiro, escolhidas[1].VALOR = caso.cartao, escolhidas[2].VALOR = caso.pix;
            // PI is missing from the offer on purpose, so that amounts chosen on it have nowhere
            // to go. DN comes prefilled with the sum due, and the row with nothing chosen shows
            // that this prefill gives way to the blank choice.
            const Formas oferecidas{{.CODIGO = 1, .TIPO = "DN", .VALOR = caso.devido}, {.CODIGO = 2, .TIPO = "CA"}};
            QCOMPARE(escritas(comAEscolha(oferecidas, escolhidas, caso.devidoAntes, caso.devido)), caso.esperado);
        }
    }

    void descontos() {
        const VendaAberta venda = vendaDe100();
        QCOMPARE(descontoPorPercentual(10, 20, venda), 2_c);
        // 5% of 0.50 is 0.025 and gives 0.02, not 0.03. Likewise 100% of 100.008 below gives 100,
        // which still fits the sale's total.
        QCOMPARE(descontoPorPercentual(5, 0.50_c, venda), 0.02_c);
        QCOMPARE(descontoPorPercentual(100, 100.008_c, venda), 100_c);
        QCOMPARE(descontoPorValor(100, venda), 100_c);
        QCOMPARE(erroDe([&] { descontoPorValor(-1, venda); }), "Valor do Desconto não pode ser negativo");
        QCOMPARE(erroDe([&] { descontoPorPercentual(-1, 20, venda); }), "Valor do Desconto não pode ser negativo");
        QVERIFY(erroDe([&] { descontoPorValor(100.01_c, venda); }).contains("maior que o total"));
        // 101% of 20 is 20.20, far below the sale's 100, and yet it is refused, so the limit for a
        // percentage is not just the sale's total.
        QVERIFY(erroDe([&] { descontoPorPercentual(101, 20, venda); }).contains("maior que o total"));
    }

    void oQueFechaAVenda() {
        // recusa is the exact message expected, empty for an accepted payment. trocoNoCartao stays
        // zero in the rows that leave it out, refused ones included.
        struct Caso {
            Formas formas;
            int cliente;
            const char* recusa;
            Currency trocoNoCartao = {};
        };
        // The amounts must reach 100, and a negative one cannot offset another: 110 - 10 is
        // refused. Excess must come from cash, as in 70 + 50, and cards are added up, so 60 + 50
        // fails. An identified client may get up to 10 back on a card: 110 passes, 111 does not.
        // DN 100 with CA 60 is refused only when the card goes through TEF.
        const Caso casos[] = {
            {{em("DN", 100)}, consumidor, ""},
            {{em("DN", 99.99_c)}, consumidor, "Verifique as formas de pagamento"},
            {{em("DN", 110), em("PI", -10)}, consumidor, "Verifique as formas de pagamento"},
            {{em("DN", 60), em("CA", 40, true)}, consumidor, ""},
            {{em("DN", 100), em("CA", 60, true)}, consumidor, "Verifique as formas de pagamento"},
            {{em("DN", 100), em("CA", 60)}, consumidor, ""},
            {{em("CA", 105)}, consumidor, "Pagamento com cartão não pode exceder valor a ser pago!"},
            {{em("CA", 60), em("CA", 50)}, consumidor, "Pagamento com cartão não pode exceder valor a ser pago!"},
            {{em("DN", 70), em("CA", 50)}, consumidor, ""},
            {{em("CA", 105)}, identificado, "", 5},
            {{em("CA", 110)}, identificado, "", 10},
            {{em("CA", 111)}, identificado, "Troco no cartão não pode exeder o valor de R$10,00"},
            {{em("PR", 100.01_c)}, identificado, "Pagamento a prazo não pode exceder valor a ser pago!"},
            {{em("CA", 60), em("PR", 45)}, identificado, "Pagamento a prazo não pode exceder valor a ser pago!"},
            {{em("DN", 50), em("PR", 70)}, identificado, ""},
            {{em("CA", 50), em("CC", 50)}, identificado, "Você só não pode ter Cheque e Cartão na mesma venda!"},
        };
        Terminal terminal;
        terminal.iCodClientePadrao = consumidor;
        for (const Caso& caso : casos) {
            QCOMPARE(recusaDoPagamento(caso.formas, vendaDe100(caso.cliente), terminal), caso.recusa);
            QCOMPARE(trocoNoCartao(caso.formas, vendaDe100(caso.cliente), terminal), caso.trocoNoCartao);
        }
        // Three TEF cards add up to exactly 100, so only their number can cause this refusal.
        terminal.bCaixaUsaTEF = true;
        QCOMPARE(
            recusaDoPagamento({em("CA", 20, true), em("CA", 30, true), em("CA", 50, true)}, vendaDe100(), terminal), "Limite de TEFs 2.");
        // A TEF form with zero and a card without TEF do not count towards the limit, which leaves
        // two.
        QCOMPARE(recusaDoPagamento({em("CA", 0, true), em("CA", 20, true), em("CA", 30, true), em("CA", 50)}, vendaDe100(), terminal), "");

        VendaAberta paga = vendaDe100();
        // Nothing is due any more, so a further 20 gets its own message instead of the general one
        // about the forms.
        paga.cTotalPago = 100;
        QCOMPARE(recusaDoPagamento({em("CA", 20, true)}, paga, terminal), "Esta venda já está paga. Tecle F5 para concluí-la.");
    }

    // A form that was corrected to another, or to two, has left its amount; change comes from cash beside smaller amounts.
    void oExcessoDeUmaFormaAbandonada() {
        const QString aMais = "Verifique as formas de pagamento: há valor a mais";
        const auto recusa = [](const Formas& formas) { return recusaDoPagamento(formas, vendaDe100(), Terminal()); };
        // The amounts add up to 200 in each round: the abandoned form holds 100 and the others
        // cover the 100 by themselves. Both orders are tried, since the refusal must not depend on
        // which form comes first.
        for (const char* errada : {"DN", "PI", "TI", "CV"})
            for (const char* certa : {"PI", "TI", "CA"})
                for (const Currency parte : {0_c, 30_c}) {
                    QCOMPARE(recusa({em(errada, 100), em(certa, 100 - parte), em("CV", parte)}), aMais);
                    QCOMPARE(recusa({em("CV", parte), em(certa, 100 - parte), em(errada, 100)}), aMais);
                }
        // Here card and PI reach at most 63.80 + 36.15 = 99.95, so some cash is always needed and
        // its excess is real change. 50 + 10 + 36.15 = 96.15 falls short, while 200 + 99.95 is
        // accepted.
        for (const Currency nota : {50_c, 100_c, 200_c})
            for (const Currency cartao : {0_c, 10_c, 63.80_c})
                for (const Currency pix : {0_c, 5.15_c, 36.15_c})
                    QCOMPARE(recusa({em("DN", nota), em("CA", cartao), em("PI", pix)}),
                        nota + cartao + pix < 100 ? "Verifique as formas de pagamento" : "");
    }

    void notasEMoedas() {
        // One object serves all the calls, which also shows that each calculation replaces the
        // portions of the one before.
        TCalculaTroco troco;
        troco.CalcularTroco(187.65_c);
        QCOMPARE(escritas(troco), "1N100 1N50 1N20 1N10 1N5 1N2 1M50 1M10 1M5");
        // CalcularTrocoNovo gives the last real as a coin of 100 centavos, whereas
        // CalcularTrocoCompleto below gives it as a note of R$ 1.
        troco.CalcularTrocoNovo(3);
        QCOMPARE(escritas(troco), "1N2 1M100");
        // The price comes first and the amount paid second: 50 - 48.97 = 1.03.
        troco.CalcularTrocoCompleto(48.97_c, 50);
        QCOMPARE(troco.TrocoSTR, "Troco = R$ 1,03\n\n1 nota(s) de R$ 1\n\n3 moeda(s) de 1 centavo(s)\n");
        troco.CalcularTrocoCompleto(50, 40);
        QCOMPARE(troco.TrocoSTR, "Pagamento insuficiente, faltam R$ 10");
        // A payment that falls short must also clear the portions, or the note and coins of the
        // previous call would still be there.
        QCOMPARE(escritas(troco), "");
    }

    void cambio() {
        // The flag tells which way the rate reads. With true, one unit costs 5 reais: 0.75 / 5 =
        // 0.15 and 10 * 5 = 50. With false, one real buys 0.20: 0.75 * 0.20 = 0.15 and 10 / 0.20 =
        // 50.
        for (const Moeda& moeda : {Moeda{"", 5, true}, Moeda{"", 0.20_c, false}}) {
            QCOMPARE(moeda.deReais(0.75_c), 0.15_c);
            QCOMPARE(moeda.emReais(10), 50_c);
        }
    }
};

// These tests need no application object or event loop. The moc output is included below because
// the Q_OBJECT class is declared in a .cpp.
QTEST_APPLESS_MAIN(TesteDasRegrasDoPagamento)
#include "test_regras_do_pagamento.moc"
