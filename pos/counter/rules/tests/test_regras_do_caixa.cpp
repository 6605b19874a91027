#include <QTest>

#include "pos/counter/rules/codigo_digitado.h"
#include "pos/counter/rules/linhas_do_cupom.h"

using namespace pos;

class TesteDasRegrasDoCaixa : public QObject {
    Q_OBJECT

private slots:
    void prefixos() {
        const struct {
            const char *texto, *codigo;
            bool preco, quantidade;
        } casos[] = {{" 789 ", "789", false, false}, {"p789", "789", true, false}, {"QP789", "789", false, true},
            {"PQ789", "789", true, true}, {"78Q9", "789", false, false}, {"P", "", true, false}};
        for (const auto& caso : casos) {
            const CodigoDigitado lido = leCodigoDigitado(caso.texto);
            QVERIFY2(
                lido.codigo == caso.codigo && lido.bInformaPreco == caso.preco && lido.bInformaQuantidade == caso.quantidade, caso.texto);
        }
    }

    void etiquetas() {
        QCOMPARE(leEtiqueta("2001230015005", 5)->produto, "123");
        QCOMPARE(leEtiqueta("2001230015005", 5)->peso(), 1.5_c);
        QCOMPARE(leEtiqueta("2001230001507", 5)->preco(), 1.50_c);
        QCOMPARE(leEtiqueta("2001230001507", 4)->produto, "12");
        for (const char* outro : {"200123001500", "7001230015005", "20012300150X5"}) QVERIFY2(!leEtiqueta(outro, 5), outro);
        QVERIFY(!leEtiqueta("2001230015005", 0));
    }

    void aPromocaoEUmDescontoSoAVista() {
        ItemDoCaixa item{.cQuantidade = 3};
        item.precifica({10, 8, 11}, 0);
        QCOMPARE(item.cUnitario, 10_c);
        QCOMPARE(item.desconto(false), 6_c);
        item.cDesconto = 10;
        QCOMPARE(item.desconto(false), 9_c);
        item.bDescontoEmValor = true;
        QCOMPARE(item.desconto(false), 16_c);

        item.precifica({10, 8, 11}, 1);
        QVERIFY(!item.bPromocao);
        QCOMPARE(item.cUnitario, 11_c);
        QCOMPARE(item.desconto(false), 10_c);
        item.precifica({10, 8, 0}, 1);
        QCOMPARE(item.cUnitario, 10_c);
    }

    void limites() {
        QCOMPARE(recusaDoProduto("", {10, 0, 0}), "Produto sem Descrição");
        QCOMPARE(recusaDoProduto("A", {10, 11, 0}), "Preço Promocional maior que o Preço de Venda");
        QCOMPARE(recusaDoProduto("A", {0, 0, 5}), "Produto sem Valor");
        QCOMPARE(recusaDaQuantidade(0, 0), "Digite a Quantidade");
        QCOMPARE(recusaDaQuantidade(1000, 1000), "");
        QVERIFY(!recusaDaQuantidade(1000.001_c, 1000).isEmpty());
        QVERIFY(!recusaDaQuantidade(1'000'000, 0).isEmpty());

        const QString demais = "Desconto maior que o valor do item";
        QCOMPARE(recusaDoItem({.cUnitario = 10, .cDesconto = 10.01_c, .bDescontoEmValor = true}, false), demais);
        QCOMPARE(recusaDoItem({.cUnitario = 10, .cDescontoPromocao = 2, .cDesconto = 90}, false), demais);
        QCOMPARE(recusaDoItem({.cQuantidade = 0.333_c, .cUnitario = 2.99_c, .cDesconto = 100}, true), "");
        QCOMPARE(recusaDoItem({.cUnitario = -1}, false), "O preço não pode ser negativo");
    }

    void linhas() {
        ItemDoCaixa item{.sCodigoBarra = "29", .sDescricao = "BANANA", .sUnidade = "KG", .cQuantidade = 0.333_c, .cUnitario = 2.99_c};
        QCOMPARE(linhasDoItem(7, item, true),
            QStringList({"7   00000000000029 BANANA", "      0,333 KG X           2,99                 0,99"}));
        QVERIFY(linhasDoItem(7, item, false)[1].endsWith(" 1,00"));
        item.cQuantidade = 3;
        item.precifica({10, 8, 0}, 0);
        QCOMPARE(linhasDoItem(1, item, false),
            QStringList({"1   00000000000029 Pp BANANA", "      3,000 KG X          10,00                30,00",
                "Desconto Item                                   6,00"}));
    }
};

QTEST_MAIN(TesteDasRegrasDoCaixa)
#include "test_regras_do_caixa.moc"
