#include "casos_em_sql.h"

// Receivables, cheques, boletos, bills and cash, over the demonstration shop.
class TestEsquemaFinanceiro : public QObject {
    Q_OBJECT
    BancoDeTeste loja;

private slots:
    void receber_data() {
        colunasDosCasos();
        const QString parcela =
            "EXECUTE PROCEDURE SP_INSERT_CONTAS_RECEBER(1, %1, '2020-03-01', %2, CURRENT_DATE - 4, 50, 'D', 'O', 2, 3, 4, %3, 1);";
        caso("an instalment", parcela.arg(2).arg(8).arg(5) + R"(
            SELECT COD_EMP, COD_COB, CAIXA_EMISSAO_CTR, PARCELA_CTR, DTPAGTO_CTR, COD_VENDA FROM CONTAS_RECEBER WHERE COD_CLI = 8;
            SELECT DATACTR, VALORCTR, VLRPAGOCTR, DEVOLUCAO FROM REL_EXTRATO_CLIENTE(8, '2020-03-01', '2020-03-01'))",
            "2|2|3|4|-|- / 01/03/2020|50|0|5");
        const QString extrato = "SELECT VALORCTR FROM REL_EXTRATO_CLIENTE(8, '2020-04-01', '2020-04-30');";
        caso("a statement begins with what was owed",
            parcela.arg(1).arg(8).arg(5) + extrato + "UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = '2020-04-01' WHERE COD_CLI = 8;" + extrato +
                "UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = '2020-03-31' WHERE COD_CLI = 8;" + extrato,
            "50 / 50 / ");
        caso("a statement has what a later payment left",
            parcela.arg(1).arg(8).arg(5) + R"(
            UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = '2020-05-02' WHERE COD_CLI = 8;
            INSERT INTO CONTAS_RECEBER (COD_CTR, SEQUENCIA_CTR, COD_EMP, DATA_CTR, COD_CLI, VENCTO_CTR, VALOR_CTR, COD_COB, PARCELA_CTR,
                CODIGO_CLASSIFICACAO) SELECT COD_CTR, 2, 1, '2020-05-02', 8, '2020-06-01', 31, 2, 4, 1 FROM CONTAS_RECEBER WHERE COD_CLI = 8;)" +
                extrato,
            "50; 31");
        caso("credit in use", parcela.arg(2).arg(8).arg(5) + parcela.arg(1).arg(8).arg(50) + R"(
            UPDATE PARAMETROS SET JUROS_ATRASO = 9 WHERE COD_EMP = 2;
            UPDATE CONTAS_RECEBER SET VENCTO_CTR = '2999-01-01' WHERE COD_CLI = 2;
            SELECT * FROM SP_SALDO_CREDITO_CLIENTE(8); SELECT * FROM SP_SALDO_CREDITO_CLIENTE(2))",
            "45|4|9|3 / 30|0|2|3; 30|0|2|3");
        caso("each stage has the terms of its company", parcela.arg(1).arg(8).arg(5) + parcela.arg(2).arg(8).arg(0) + R"(
            UPDATE PARAMETROS SET JUROS_ATRASO = 9, DIAS_CARENCIA = NULL WHERE COD_EMP = 2;
            UPDATE CONTAS_RECEBER SET DEVOLUCAO_CTR = NULL WHERE COD_EMP = 2;
            SELECT LIQUIDO FROM PARCELAS_A_RECEBER WHERE COD_CLI = 8 ORDER BY COD_EMP;
            SELECT JUROS_ATRASO, DIAS_CARENCIA FROM REL_EXTRATO_CLIENTE(8, '2020-03-01', '2020-03-01'))",
            "45; 50 / 2|3; 9|0");
        caso("a duplicate keeps its number", R"(
            SELECT * FROM SP_DUPLICATA(3, 1); SELECT * FROM SP_DUPLICATA_CARTAO(1); SELECT * FROM SP_DUPLICATA(3, 1);
            SELECT * FROM SP_DUPLICATA_CARTAO(1); SELECT * FROM SP_DUPLICATA(3, 2))",
            "1 / 2 / 1 / 2 / ! Parcela não encontrada");
        caso("a card instalment", R"(
            EXECUTE PROCEDURE SP_INSERT_CTR_ADM(2, 'D', '2020-03-01', '2020-03-02', 3, 1, NULL, 80, 1.5, 5, 4);
            SELECT VENCIMENTO, COD_CAI, VALOR, TAXA, COD_CLI, PARCELA, DATA_PAGAMENTO FROM CONTAS_RECEBER_ADM_CARTAO WHERE CODIGO_BANDEIRA = 2)",
            "02/03/2020|3|80|1,5|5|4|-");
        const QString resumo = "SELECT CODCLI, TOTAL FROM REL_CONVENIO_RESUMIDO(2, %1, '2020-03-01', '2020-03-31');";
        caso("an agreement is settled as listed",
            "UPDATE CLIENTE SET COD_CON = 2 WHERE COD_CLI = 8;" + parcela.arg(1).arg(7).arg(5) + parcela.arg(2).arg(7).arg(0) +
                parcela.arg(1).arg(8).arg(0) + resumo.arg("NULL") + resumo.arg(2) +
                "EXECUTE PROCEDURE BAIXA_PARCELAS_CONVENIO('2020-03-01', '2020-03-31', 2, 'B', 2, 1, '2020-04-05', 7);" +
                resumo.arg("NULL") +
                "SELECT VLRPAGO_CTR, COD_CAI, CODIGO_FORMA_PAGAMENTO FROM CONTAS_RECEBER WHERE DTPAGTO_CTR = '2020-04-05'",
            "7|95; 8|50 / 7|50 / 7|50; 8|50 / 45|2|9");
        caso("cheques by group", R"(
            INSERT INTO CHEQUE (COD_CHE, COD_EMP, COD_CLI, COD_EMITENTE, COD_BANCO, VALOR_CHE, EMISSAO_CHE, VENCTO_CHE)
            SELECT 10 + COD_PRO, 1, 2, 3, 1, COD_PRO, '2020-03-01', '2020-03-01' FROM PRODUTO WHERE COD_PRO <= 6;
            UPDATE CHEQUE SET PRIDEP_CHE = IIF(VALOR_CHE > 1, EMISSAO_CHE, NULL), PRIDEV_CHE = IIF(VALOR_CHE > 2, EMISSAO_CHE, NULL),
                SEGDEP_CHE = IIF(VALOR_CHE IN (3, 4, 6), EMISSAO_CHE, NULL), SEGDEV_CHE = IIF(VALOR_CHE IN (4, 6), EMISSAO_CHE, NULL),
                PAGTODEV_CHE = IIF(VALOR_CHE = 4, EMISSAO_CHE, NULL);
            SELECT * FROM SP_TOTAIS_CHEQUE(2, 0); SELECT * FROM SP_TOTAIS_CHEQUE(2, 2);
            SELECT * FROM SP_SALDO_CHEQUE_CLIENTE(2, 1); SELECT * FROM SP_SALDO_CHEQUE_CLIENTE(2, 2);
            SELECT CODCHE, BANCO, NOME_EMITENTE FROM SP_CONTAS_RECEBER_CHEQUES(2, 1, 5); SELECT COUNT(*) FROM SP_CONTAS_RECEBER_CHEQUES(2, 0, 7))",
            "1|2|3|4|5|6|6 / 0|0|0|0|0|0|0 / 1 / 11 / 15|BANCO DO BRASIL|JOAO CARLOS PEREIRA / 6");
    }
    void receber() { confereCaso(loja.banco); }

    void boletos_data() {
        colunasDosCasos();
        const QString boleto =
            "INSERT INTO BOLETOS (COD, COD_EMP, COD_CEDENTE, COD_CLI, COD_CTR, NOSSO_NUMERO) VALUES (%1, 1, 1, 2, 3, %2);";
        const QString remessa = R"(
            INSERT INTO REMESSAS (COD, COD_EMP, COD_CEDENTE, DATA_REMESSA, STATUS, NUMER_REMESSA) VALUES (4, 1, 1, '2020-03-01', 'ABERTA', 8);)";
        caso("numbers outlive a counter set back",
            boleto.arg(1).arg("NULL") + boleto.arg(2).arg("'9'") + boleto.arg(3).arg("'X-1'") + boleto.arg(4).arg("''") +
                "UPDATE BOLETOS_SACADO SET NOSSO_NUMERO = 0;" + boleto.arg(5).arg("NULL") +
                "SELECT NOSSO_NUMERO FROM BOLETOS ORDER BY COD; SELECT NOSSO_NUMERO FROM BOLETOS_SACADO;" + boleto.arg(6).arg("'9'"),
            "1; 9; X-1; 10; 11 / 11 / ! duplicado");
        const QString marcas =
            "SELECT COD_BOLETO, REMESSA FROM CONTAS_RECEBER R LEFT JOIN BOLETOS B ON B.COD = COD_BOLETO WHERE R.COD_CTR = 3;";
        caso("marks on instalment and boleto",
            boleto.arg(7).arg("NULL") + remessa + "INSERT INTO REMESSAS_BOLETOS (COD_REMESSA, COD_BOLETO) VALUES (4, 7);" + marcas +
                "DELETE FROM REMESSAS;" + marcas + "DELETE FROM BOLETOS;" + marcas,
            "7|4 / 7|- / -|-");
        caso("remittance numbers", remessa + QString("SELECT * FROM PEGA_REMESSA(1);").repeated(2), "9 / 10");
    }
    void boletos() { confereCaso(loja.banco); }

    void pagar_data() {
        colunasDosCasos();
        caso("a bill", R"(
            EXECUTE PROCEDURE SP_INSERT_CONTAS_PAGAR(1, 2, '2020-03-01', 3, 'T', 'N', 100, '2020-04-01', 'O', NULL, '2020-04-02', 103, 2, 5, 2, NULL, 'S');
            SELECT COD_FOR, VALOR_CTP, DTVENCTO_CTP, VALOR_PAGO_CTP, ACRESCIMO_CTP, DESCONTO_CTP FROM CONTAS_PAGAR WHERE COD_EMP = 2)",
            "3|100|01/04/2020|103|5|2");
        caso("a purchase with a paid bill stays", "DELETE FROM ENTRADAS", "! A entrada tem contas pagas");
        caso("else its bills and its record go", R"(
            UPDATE CONTAS_PAGAR SET DTPAGTO_CTP = NULL;
            EXECUTE PROCEDURE SP_INSERT_REG_ENTRADAS('2020-03-01', 1, '', '55', '1', 7, 'T', 100, 'N', 1, 1, 'SP', '', NULL, 1, NULL);
            DELETE FROM ENTRADAS;
            SELECT COUNT(*) FROM CONTAS_PAGAR; SELECT COUNT(*) FROM REGISTRO_LIVRO_ENTRADAS)",
            "2 / 0");
        caso("current accounts", R"(
            EXECUTE PROCEDURE SP_INSERT_CONTAS_CORRENTE(2, '2020-03-01', '2020-03-01', '12', 30, 1, 0, 'H', 1, NULL, 2);
            SELECT CODIGO_CONTA, SALDO_CONCILIADO, SALDO FROM SP_SALDO_CONTAS_CORRENTE)",
            "1|0|0; 2|400|370");
        const QString lancados = "SELECT COD_CTA, DC_LAN FROM LANCAMENTOS_CONTABEIS ORDER BY COD_LAN;";
        caso("accounting entries go with their instalment",
            R"(
            EXECUTE PROCEDURE INSERT_LANCAMENTOS_CONTABEIS('2020-03-01', 1, 3, 30, 'H', 1, NULL, 3, 9, NULL, 1, 9, 9, NULL, NULL, 9, 9, NULL);
            EXECUTE PROCEDURE INSERT_LANCAMENTOS_CONTABEIS('2020-03-01', NULL, 6, 30, 'H', 1, 3, NULL, 9, 1, NULL, 9, 9, NULL, NULL, 9, 9, NULL);)" +
                lancados + "DELETE FROM CONTAS_RECEBER WHERE COD_CTR = 3;" + lancados,
            "1|1; 3|0; 6|0 / 6|0");
        caso("leading zeros", "SELECT * FROM RETIRAZEROSAESQUERDA('00120'); SELECT * FROM RETIRAZEROSAESQUERDA(NULL)", "120 / -");
    }
    void pagar() { confereCaso(loja.banco); }

    void caixa_data() {
        colunasDosCasos();
        const QString dia = R"(
            EXECUTE PROCEDURE ABRE_CAIXA(2, 100, '2020-03-01');
            EXECUTE PROCEDURE INS_FLUXO(NULL, 2, '2020-03-01', 'C', 50.10, 'H', 'D', 1);
            EXECUTE PROCEDURE INS_FLUXO(NULL, 2, '2020-03-01', 'D', 20, 'H', 'D', 1);
            EXECUTE PROCEDURE FECHA_CAIXA(2, '2020-03-01', 90);)";
        const QString amanha = "SELECT VALOR_INCIAL FROM SOMA_FLUXOS(2, '2020-03-02');";
        caso("a day", dia + "SELECT * FROM SOMA_FLUXOS(2, '2020-03-01')", "50,1|20|100|30,1|130,1|90|40,1");
        caso("the rest opens the next day", dia + amanha + "EXECUTE PROCEDURE ABRE_CAIXA(2, 10, '2020-03-02');" + amanha, "40,1 / 50,1");
        caso("a closed day is corrected", dia + "DELETE FROM FLUXO_CAIXA WHERE DC = 'D';" + amanha, "60,1");
        const QString dias =
            "SELECT VALOR_INICIAL, VALOR_FINAL FROM FLUXO_ABRE_FECHA WHERE COD_EMP = 2 AND DATA > '2020-03-01' ORDER BY COD;";
        caso("the rest reaches days opened before",
            R"(
            EXECUTE PROCEDURE ABRE_CAIXA(2, 10, '2020-03-02');
            EXECUTE PROCEDURE INS_FLUXO(NULL, 2, '2020-03-02', 'C', 7, 'H', 'D', 1);
            EXECUTE PROCEDURE FECHA_CAIXA(2, '2020-03-02', 4);
            EXECUTE PROCEDURE ABRE_CAIXA(2, 1, '2020-03-03');
            EXECUTE PROCEDURE ABRE_CAIXA(2, 2, '2020-03-04');)" +
                dia + dias + "DELETE FROM FLUXO_CAIXA WHERE DC = 'D';" + dias,
            "50,1|57,1; 50,1|57,1; 54,1|54,1; 2|2 / 70,1|77,1; 70,1|77,1; 74,1|74,1; 2|2");
        caso("opened twice", dia + "EXECUTE PROCEDURE ABRE_CAIXA(2, 1, '2020-03-01')", "! O caixa deste dia já foi aberto");
        caso("closed twice", dia + "EXECUTE PROCEDURE FECHA_CAIXA(2, '2020-03-01', 1)", "! O caixa deste dia já foi fechado");
    }
    void caixa() { confereCaso(loja.banco); }
};

QTEST_GUILESS_MAIN(TestEsquemaFinanceiro)
#include "test_esquema_financeiro.moc"
