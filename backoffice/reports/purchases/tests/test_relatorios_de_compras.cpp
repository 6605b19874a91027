#include "core/reports/testing/leitor_de_relatorios.h"

class TesteDosRelatoriosDeCompras : public QObject {
    Q_OBJECT

private slots:
    void entradaComDuplicatasContaUmaVez() {
        LeitorDeRelatorios u;
        u.pede("TFrmRelEntradas");
        u.escolhe("Duplicatas [Contas a Pagar]");
        QCOMPARE(u.le().count(" 750,00"), 2);
        QVERIFY(u.le().endsWith("Total: 1.500,00"));

        sql("UPDATE ENTRADAS SET DATAEMI_ENT = CURRENT_DATE - 90");
        u.escolhe("A Vista");
        u.escolhe("Agrupada por Grupo de Icms");
        QVERIFY(u.le().endsWith("% Total: 1.500,00"));
        u.escolhe("Todas");
        u.escolhe("Nota Fiscal de Entrada");
        QVERIFY(u.le().endsWith("Total: 0,00"));
        u.escolhe("DATA ENTRADA");
        QVERIFY(u.le().endsWith("A PRAZO Total: 1.500,00"));
    }

    void contasPagasEExtrato() {
        LeitorDeRelatorios u;
        u.pede("TFrmRelPagas");
        QCOMPARE(u.le("TOTAL GERAL"), "750,00 750,00 0,00 0,00");
        sql("UPDATE CONTAS_PAGAR SET DATA_CTP = CURRENT_DATE - 99, DTPAGTO_CTP = CURRENT_DATE, ACRESCIMO_CTP = 6.25, DESCONTO_CTP = 1.10, "
            "VALOR_PAGO_CTP = 317.55 WHERE COD_CPT = 3");
        u.escolhe("Fornecedor");
        QCOMPARE(u.le("TOTAL GERAL"), "1.062,40 1.067,55 6,25 1,10");

        u.pede("TFrmRelExtratoFor", 0);
        QCOMPARE(u.le(), "Digite o código do fornecedor");
        u.codigo(0, sql("SELECT COD_FOR FROM CONTAS_PAGAR WHERE COD_CPT = 3")["COD_FOR"].texto());
        QCOMPARE(u.le("Total"), "312,40 6,25 1,10 317,55");
        sql("UPDATE CONTAS_PAGAR SET COD_EMP = 2 WHERE COD_CPT = 3");
        QCOMPARE(u.le("Total"), "0,00 0,00 0,00 0,00");
    }

    void outrasSaidasSemOsItensCancelados() {
        LeitorDeRelatorios u;
        const Valor tipo = sql("SELECT MIN(COD_ES) COD FROM TIPO_ES WHERE TIPO_ES = 'S'")["COD"];
        sql("INSERT INTO OUTRAS_SAIDAS (COD_OUTRA, COD_CLI, COD_EMP, COD_ES, DATA_OUTRA) VALUES (1, 2, 1, :T, CURRENT_DATE)",
            {{"T", tipo}});
        sql("INSERT INTO ITENS_OUTRAS_SAIDAS (COD_OUTRA, ORDEM, ALIQ_ICMS, CANCELADO, CFOP, CODIGO_LOCAL_ESTOQUE, COD_EMP, COD_GRP, "
            "COD_PRO, CST, IPI, QUANT_ITEM, REDUCAO_ICMS, VALOR_ITEM) "
            "SELECT 1, COD_PRO, 0, COD_PRO - 1, 5949, 1, 1, 1, 12, '000', 0, 2 + COD_PRO, 0, 6 FROM PRODUTO WHERE COD_PRO <= 2");
        u.pede("TFrmRelOutrasSaidas");
        QVERIFY2(u.le().endsWith("Total 3,000 30,00 18,00 12,00"), qPrintable(u.le()));
        u.escolhe("Todos os Tipos de Outras Saídas");
        u.codigo(0, sql("SELECT MIN(COD_ES) COD FROM TIPO_ES WHERE TIPO_ES = 'E'")["COD"].texto());
        QCOMPARE(u.mensagem(), u"Tipo de Outras Saídas não Cadastrado");
    }
};

QTEST_MAIN(TesteDosRelatoriosDeCompras)
#include "test_relatorios_de_compras.moc"
