#include "core/forms/testing/usuario.h"
#include "platform/testing/impressos.h"

class TesteDosRelatoriosDeProdutos : public QObject {
    Q_OBJECT

private slots:
    void produtosVendidos() {
        Usuario u;
        const Impressos impressos;
        sql("INSERT INTO USUARIO (COD_USU, NOME_USU, COD_GRUPO) VALUES (100, 'NOVATO', 1)");
        sql("UPDATE VENDAS SET COD_USU = 100 WHERE COD_VEN = 8");
        u.abre("TFrmRelProdutosVendidos");
        u.digita(QDate::currentDate().addDays(-60).toString("ddMMyyyy") + "\n\n\n");
        u.fotografa("relatorio-produtos-vendidos");
        u.clica("Visualizar");
        QVERIFY2(impressos.ultimo().contains("Operador = TODOS"), qPrintable(impressos.ultimo()));
        QVERIFY2(impressos.ultimo().endsWith("Total: 57,500 735,03"), qPrintable(impressos.ultimo()));

        sql("UPDATE PRODUTO SET COD_LAB = 1 WHERE COD_PRO IN (1, 11, 12)");
        sql("UPDATE ITENS_VENDA SET QUANT = 9, DESCONTO = 0.25 WHERE COD_VEN = 8 AND COD_PRO = 12");
        u.tecla(Key_Right);
        u.digita("\n 999\n");
        QCOMPARE(u.mensagem(), "Fabricante não Cadastrado");
        u.digita("1\n");
        u.tecla(Key_End);
        u.clica("Imprimir");
        QVERIFY(impressos.ultimo().contains("Operador = 100 - NOVATO"));
        QCOMPARE(impressos.ultimo().section("Unidade Valor ", 1),
            "1 - " + sql("SELECT NOME_LAB FROM LABORATORIO WHERE COD_LAB = 1")["NOME_LAB"].texto() +
                " 12 ACHOCOLATADO EM PO 400G 9,000 UN 89,75 11 BISCOITO CREAM CRACKER 350G 5,000 UN 30,00 Total: 14,000 119,75 Total: "
                "14,000 119,75");
    }
};

QTEST_MAIN(TesteDosRelatoriosDeProdutos)
#include "test_relatorios_de_produtos.moc"
