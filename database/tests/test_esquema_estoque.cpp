#include "casos_em_sql.h"

namespace {

// All in company 2 of the demonstration shop, which starts without stock. 52 moves the stock of 25, 53 is a kit, 55 keeps no stock.
const QString compra = R"(
    INSERT INTO ENTRADAS (COD_ENT, COD_EMP, COD_FOR, CODIGO_ES, CODIFICACAO_FISCAL, TIPO_ENT, DATAEMI_ENT, DATAENT_ENT)
    VALUES (900, 2, 2, 1, '55', 'V', '2020-03-01', '2020-03-02');
    INSERT INTO ITENS_ENTRADA (COD_ENT, ORDEM, COD_EMP, COD_PRO, CODIGO_LOCAL_ESTOQUE, QTD_PRO, VALOR_UNIT_PRO, CUSTO)
    VALUES (900, 1, 2, %1, 1, 10, 2, 2);)";
const QString acerto = R"(
    INSERT INTO ACERTO_ESTOQUE (COD_ACE, COD_EMP, COD_MOT, CODIGO_LOCAL_ESTOQUE, DATA_ACE) VALUES (90%1, 2, %1, 2, '2020-03-03');
    INSERT INTO ITENS_ACERTO_ESTOQUE (COD_ACE, ORDEM, COD_PRO, QUANT) VALUES (90%1, 1, 7, %2);)";
const QString outra = R"(
    INSERT INTO OUTRAS_%1 (COD_OUTRA, COD_EMP, COD_ES, %2, DATA_OUTRA) VALUES (900, 2, 2, 1, '2020-03-04');
    INSERT INTO ITENS_OUTRAS_%1 (COD_OUTRA, ORDEM, COD_EMP, COD_PRO, CODIGO_LOCAL_ESTOQUE, QUANT_ITEM, VALOR_ITEM, CFOP, COD_GRP, CST,
        ALIQ_ICMS, IPI, REDUCAO_ICMS)
    VALUES (900, 1, 2, 7, 1, 4, 1, 1949, 8, '090', 0, 0, 0);)";
const QString outraEntrada = outra.arg("ENTRADAS", "COD_FOR");
const QString outraSaida = outra.arg("SAIDAS", "COD_CLI");
const QString transferencia = R"(
    EXECUTE PROCEDURE SP_INSERT_TRANSF_LOCAL_ESTOQUE('2020-03-05', 1, 2, 1, 2);
    INSERT INTO ITENS_TRANSF_LOCAIS_ESTOQUE (CODIGO, ORDEM, COD_EMP, COD_PRO, QUANT)
    VALUES ((SELECT MAX(CODIGO) FROM TRANSFERENCIA_LOCAL_ESTOQUE), 1, 2, %1, 5);)";
const QString producao = R"(
    EXECUTE PROCEDURE SP_INSERT_REGISTRO_PRODUCAO('2020-03-06', 2, 1);
    INSERT INTO ITENS_REGISTRO_PRODUCAO (CODIGO, ORDEM, COD_EMP, COD_PRO, QUANT) VALUES ((SELECT MAX(CODIGO) FROM REGISTRO_PRODUCAO), 1, 2, %1, 6);)";
const QString ordem = R"(
    INSERT INTO PXO_ORDEM_SERVICO (COD, COD_EMP, STATUS, DATA_FECHAMENTO) VALUES (900, 2, 'ABERTA', '2020-03-08');
    INSERT INTO PXO_ORDEM_ITENS (COD_OS, COD_PROD, DESCRICAO, QUANT, CONTROLA_ESTOQUE) VALUES (900, 7, 'A', 1.5, 'S');
    INSERT INTO PXO_ORDEM_ITENS (COD_OS, COD_PROD, DESCRICAO, QUANT, CONTROLA_ESTOQUE) VALUES (900, 8, 'B', 1, 'N');)";
const QString entrega = "UPDATE PXO_ORDEM_SERVICO SET STATUS = 'ENTREGUE PRONTO';";
const QString mudaLocal = "UPDATE PARAMETROS SET CODIGO_LOCAL_ESTOQUE_VENDAS = 2;";
const QString outraComposicao =
    "UPDATE PRODUTOS_COMPOSICAO SET QUANT = 3; DELETE FROM PRODUTOS_COMPOSICAO WHERE COD_PRO_COMPOSICAO = 5;"
    "UPDATE PRODUTO SET COMPOSICAO_VENDA = 0;";
const QString kitComSaldo = "UPDATE PRODUTO SET CONTROLA_ESTOQUE_PRO = 'S' WHERE COD_PRO = 53;";

QString venda(int produto, const char* cancelamentos = "0, 0") {
    return QString(R"(
        INSERT INTO VENDAS (COD_VEN, COD_EMP, COD_CAI, COD_CLI, COD_VEND, COD_USU, COD_TPV, DATA_VEN, DATA_HORA_VEN)
        VALUES (900, 2, 1, 1, 1, 1, 1, '2020-03-07', '2020-03-07');
        EXECUTE PROCEDURE SP_GRAVA_ITEM_VENDA(900, %1, 1, 0, 2, 2.5, 1, 'N', 1, %2);)")
        .arg(produto)
        .arg(cancelamentos);
}

QString altera(const char* tabela, const char* como) { return QString("UPDATE %1 SET %2 WHERE COD_EMP = 2;").arg(tabela, como); }
QString exclui(const char* tabela) { return QString("DELETE FROM %1 WHERE COD_EMP = 2;").arg(tabela); }

}  // namespace

class TestEsquemaEstoque : public QObject {
    Q_OBJECT
    BancoDeTeste loja;

private slots:
    // Expected: product|location|balance.
    void saldo_data() {
        colunasDosCasos();
        caso("purchase", compra.arg(7), "7|1|10");
        caso("purchase of another's stock", compra.arg(52), "25|1|10");
        caso("purchase without stock control", compra.arg(55), "");
        caso("purchase, cost changed", compra.arg(7) + altera("ITENS_ENTRADA", "CUSTO = 3"), "7|1|10");
        caso("purchase, quantity changed", compra.arg(7) + altera("ITENS_ENTRADA", "QTD_PRO = 4"), "7|1|4");
        caso("purchase, product changed", compra.arg(7) + altera("ITENS_ENTRADA", "COD_PRO = 8, CODIGO_LOCAL_ESTOQUE = 2"), "8|2|10");
        caso("adjustment in", acerto.arg(1).arg(3), "7|2|3");
        caso("adjustment out", acerto.arg(2).arg(3), "7|2|-3");
        caso("adjustment, reason changed", acerto.arg(1).arg(3) + altera("ITENS_ACERTO_ESTOQUE", "COD_MOT = 2"), "7|2|-3");
        caso("other entry", outraEntrada, "7|1|4");
        caso("other entry cancelled", outraEntrada + altera("ITENS_OUTRAS_ENTRADAS", "CANCELADO = 1"), "");
        caso("other exit", outraSaida, "7|1|-4");
        caso("other exit cancelled", outraSaida + altera("ITENS_OUTRAS_SAIDAS", "CANCELADO = 1"), "");
        caso("transfer of another's stock", transferencia.arg(52), "25|1|-5; 25|2|5");
        caso("production leaves the components", kitComSaldo + producao.arg(53), "53|1|6");
        caso("sale", venda(7), "7|1|-2,5");
        caso("sale of another's stock", venda(52), "25|1|-2,5");
        caso("line stored cancelled", venda(7, "1, 0"), "");
        caso("line stored in a cancelled sale", venda(7, "0, 1"), "");
        caso("given back once",
            venda(7) + altera("ITENS_VENDA", "CANCELADO = 1") + altera("ITENS_VENDA", "VENDA_CANCELADA = 1").repeated(2) + exclui("VENDAS"),
            "");
        caso("given back where it was taken", venda(7) + mudaLocal + altera("ITENS_VENDA", "CANCELADO = 1"), "");
        caso("sale from the company's location", mudaLocal + venda(7), "7|2|-2,5");
        caso("kit", venda(53), "1|1|-2,5; 2|1|-5; 5|1|-2,5");
        caso("kit lowered", kitComSaldo + venda(53) + altera("ITENS_VENDA", "QUANT = 1"), "1|1|-1; 2|1|-2; 5|1|-1; 53|1|-1");
        caso("kit whose composition changed later", venda(53) + outraComposicao, "1|1|-2,5; 2|1|-5; 5|1|-2,5");
        caso("the same, then lowered", venda(53) + outraComposicao + altera("ITENS_VENDA", "QUANT = 1"), "1|1|-1; 2|1|-2; 5|1|-1");
        caso("the same, then cancelled", venda(53) + outraComposicao + altera("ITENS_VENDA", "CANCELADO = 1"), "");
        caso("the same, then another product", venda(53) + outraComposicao + altera("ITENS_VENDA", "COD_PRO = 7"), "7|1|-2,5");
        // 56 is put together of 2 of 1, 1 of 3 and the kit 53; and 53 of 1 of 1, 2 of 2 and 1 of 5.
        const QString combo =
            "UPDATE PRODUTO SET COMPOSICAO_VENDA = 1 WHERE COD_PRO = 56;"
            "INSERT INTO PRODUTOS_COMPOSICAO VALUES (56, 1, 2); INSERT INTO PRODUTOS_COMPOSICAO VALUES (56, 3, 1);"
            "INSERT INTO PRODUTOS_COMPOSICAO VALUES (56, 53, 1);";
        caso("kit in a kit", combo + venda(56) + outraComposicao + altera("ITENS_VENDA", "QUANT = 1"), "1|1|-3; 2|1|-2; 3|1|-1; 5|1|-1");
        caso("kit in a kit, cancelled", combo + venda(56) + outraComposicao + altera("ITENS_VENDA", "CANCELADO = 1"), "");
        caso("kit in a kit, kept ready-made",
            combo + kitComSaldo + "UPDATE PRODUTO SET COMPOSICAO_VENDA = 0 WHERE COD_PRO = 53;" + venda(56), "1|1|-5; 3|1|-2,5; 53|1|-2,5");
        caso("kits that contain each other",
            combo + "INSERT INTO PRODUTOS_COMPOSICAO VALUES (53, 56, 1);" + venda(56) + altera("ITENS_VENDA", "QUANT = 1"),
            "1|1|-3; 2|1|-2; 3|1|-1; 5|1|-1");
        caso("a pinch of a mixture in a dish",
            "UPDATE PRODUTOS_COMPOSICAO SET QUANT = 0.03; UPDATE PRODUTO SET COMPOSICAO_VENDA = 1 WHERE COD_PRO = 56;"
            "INSERT INTO PRODUTOS_COMPOSICAO VALUES (56, 53, 0.02);" +
                venda(56),
            "1|1|-0,0015; 2|1|-0,0015; 5|1|-0,0015");
        const QString ordemDeKit = QString(ordem).replace("900, 7, 'A'", "900, 53, 'A'");
        caso("kit of an order", ordemDeKit, "");
        caso("kit in a kit of a delivered order", combo + QString(ordemDeKit).replace("53, 'A'", "56, 'A'") + entrega + outraComposicao,
            "1|1|-4,5; 2|1|-3; 3|1|-1,5; 5|1|-1,5");
        caso("kit of a delivered order, its composition changed later", ordemDeKit + entrega + outraComposicao,
            "1|1|-1,5; 2|1|-3; 5|1|-1,5");
        caso("the same, then another quantity", ordemDeKit + entrega + outraComposicao + "UPDATE PXO_ORDEM_ITENS SET QUANT = 4;",
            "1|1|-4; 2|1|-8; 5|1|-4");
        caso("the same, then the item deleted", ordemDeKit + entrega + outraComposicao + "DELETE FROM PXO_ORDEM_ITENS;", "");
        caso("the same, then the order deleted", ordemDeKit + entrega + outraComposicao + exclui("PXO_ORDEM_SERVICO"), "");
        caso("the same, then taken back and delivered again",
            ordemDeKit + entrega + "UPDATE PRODUTOS_COMPOSICAO SET QUANT = 3;" + altera("PXO_ORDEM_SERVICO", "STATUS = 'ABERTA'") + entrega,
            "1|1|-4,5; 2|1|-4,5; 5|1|-4,5");
        caso("components by four decimals",
            "UPDATE PRODUTOS_COMPOSICAO SET QUANT = 0.333;" + venda(53) + altera("ITENS_VENDA", "QUANT = 0.25"),
            "1|1|-0,0833; 2|1|-0,0833; 5|1|-0,0833");
        caso("open order", ordem, "");
        caso("delivered order", ordem + entrega.repeated(2), "7|1|-1,5");
        caso("delivered order, item changed", ordem + entrega + "UPDATE PXO_ORDEM_ITENS SET QUANT = 4;", "7|1|-4");
        caso("delivered order reopened", ordem + entrega + mudaLocal + altera("PXO_ORDEM_SERVICO", "STATUS = 'ABERTA'"), "");
        caso("headers deleted",
            compra.arg(7) + acerto.arg(1).arg(3) + outraEntrada + outraSaida + transferencia.arg(7) + producao.arg(7) + venda(53) + ordem +
                entrega + exclui("ENTRADAS") + exclui("ACERTO_ESTOQUE") + exclui("OUTRAS_ENTRADAS") + exclui("OUTRAS_SAIDAS") +
                exclui("TRANSFERENCIA_LOCAL_ESTOQUE") + exclui("REGISTRO_PRODUCAO") + exclui("VENDAS") + exclui("PXO_ORDEM_SERVICO"),
            "");
    }
    void saldo() {
        QFETCH(QString, comandos);
        QFETCH(QString, esperado);
        Transacao t(loja.banco);
        QCOMPARE(respostas(t, comandos), "");
        QCOMPARE(
            respostas(t, "SELECT COD_PRO, CODIGO_LOCAL_ESTOQUE, ESTOQUE FROM ESTOQUE WHERE COD_EMP = 2 AND ESTOQUE <> 0 ORDER BY 1, 2"),
            esperado);
        QCOMPARE(respostas(t, R"(SELECT COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE, SUM(QUANT) FROM MOVIMENTOS_ESTOQUE
                                 WHERE COD_EMP = 2 GROUP BY 1, 2, 3 HAVING SUM(QUANT) <> 0 ORDER BY 1, 3)"),
            respostas(
                t, "SELECT COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE, ESTOQUE FROM ESTOQUE WHERE COD_EMP = 2 AND ESTOQUE <> 0 ORDER BY 1, 3"));
        const QString movimentos = "SELECT * FROM %1 ORDER BY TIPO, DOCUMENTO, COD_PRO, COD_PRO_ITEM, QUANT";
        QCOMPARE(respostas(t, movimentos.arg("MOVIMENTOS_DO_PRODUTO")), respostas(t, movimentos.arg("MOVIMENTOS_ESTOQUE")));
    }

    void consultas_data() {
        colunasDosCasos();
        const QString tudo = compra.arg(7) + acerto.arg(1).arg(3) + acerto.arg(2).arg(1) + outraEntrada + outraSaida +
                             transferencia.arg(7) + producao.arg(7) + venda(7) + ordem + entrega;
        caso("a sale moved to another day",
            venda(7) +
                "UPDATE VENDAS SET DATA_VEN = '2020-03-09' WHERE COD_VEN = 900; SELECT * FROM SP_ESTOQUE_ANTERIOR(7, 2, '2020-03-08');" +
                "SELECT * FROM SP_ESTOQUE_ANTERIOR(7, 2, '2020-03-09')",
            "0 / -2,5");
        caso("recent sales, whatever the order of their codes",
            venda(7) + venda(7).replace("900", "950") + venda(7).replace("900", "960") + venda(7).replace("900", "5000") +
                "UPDATE ITENS_VENDA SET QUANT = COD_VEN WHERE COD_EMP = 2;"
                "UPDATE VENDAS SET DATA_VEN = CURRENT_DATE - 3 WHERE COD_VEN IN (900, 960, 5000);"
                "SELECT QUANT FROM SP_EXTRATO_ESTOQUE(2, 7, CURRENT_DATE - 9); SELECT * FROM SP_ESTOQUE_ANTERIOR(7, 2, CURRENT_DATE - 9)",
            "900; 960; 5000 / -950");
        caso("statement", tudo + "SELECT TIPO, QUANT FROM SP_EXTRATO_ESTOQUE(2, 7, '2020-03-03')",
            "2|3; 22|1; 3|4; 9|4; 4|5; 10|5; 5|6; 7|2,5; 11|1,5");
        caso("statement of a returned sale of another's stock",
            venda(52) + altera("ITENS_VENDA", "QUANT = -1") + "SELECT * FROM SP_EXTRATO_ESTOQUE(2, 25, '2020-01-01')",
            "6|2|07/03/2020|1|VENDA 900 - CERVEJA PILSEN LATA 350ML GELADA");
        caso("earlier balance",
            tudo + "SELECT * FROM SP_ESTOQUE_ANTERIOR(7, 2, '2020-03-03'); SELECT * FROM SP_ESTOQUE_ANTERIOR(7, 0, '2999-01-01')",
            "12 / 114");
        caso("turnover", tudo + "SELECT * FROM SP_REL_GIRO(2, 1, '2020-03-03', '2020-03-31') WHERE CODPRO IN (7, 25)",
            "7|FARINHA DE TRIGO 1KG|-|10|0|4|10|4|3|1");
        caso("turnover of a period that is over", tudo + "SELECT * FROM SP_REL_GIRO(2, 1, '2020-03-02', '2020-03-03') WHERE CODPRO = 7",
            "7|FARINHA DE TRIGO 1KG|-|0|10|0|0|0|3|1");
        const QString recalcula = "EXECUTE PROCEDURE SP_RECALCULA_ESTOQUE(2, %1, 1, %2);";
        const QString saldos = "SELECT ESTOQUE FROM ESTOQUE WHERE COD_EMP = 2 ORDER BY CODIGO_LOCAL_ESTOQUE;";
        caso("recalculation of one location",
            tudo + altera("ESTOQUE", "ESTOQUE = 99") + recalcula.arg(7).arg("NULL") + saldos + recalcula.arg(7).arg("'2020-03-06'") +
                saldos,
            "7; 99 / 2; 99");
        caso("the past of a component after the kit's composition changed",
            compra.arg(2) + venda(53) + outraComposicao +
                "SELECT QUANT FROM SP_EXTRATO_ESTOQUE(2, 2, '2020-01-01'); SELECT * FROM SP_ESTOQUE_ANTERIOR(2, 2, '2020-03-07');" +
                altera("ESTOQUE", "ESTOQUE = 99") + recalcula.arg(2).arg("NULL") +
                "SELECT ESTOQUE FROM ESTOQUE WHERE COD_EMP = 2 AND COD_PRO = 2",
            "10; 5 / 5 / 5");
        caso("the past of a component of a delivered order",
            ordem + "UPDATE PXO_ORDEM_ITENS SET COD_PROD = 53 WHERE COD_PROD = 7;" + entrega + outraComposicao +
                "SELECT TIPO, QUANT, HISTORICO FROM SP_EXTRATO_ESTOQUE(2, 2, '2020-01-01');" + altera("ESTOQUE", "ESTOQUE = 99") +
                recalcula.arg(2).arg("NULL") + "SELECT ESTOQUE FROM ESTOQUE WHERE COD_EMP = 2 AND COD_PRO = 2",
            "11|3|ORDEM DE SERVICO 900 - CESTA BASICA / -3");
        caso("stock controlled again, from the start of its sector",
            compra.arg(7) + "UPDATE PRODUTO SET CONTROLA_ESTOQUE_PRO = 'N' WHERE COD_PRO = 7;" + venda(7) + saldos +
                "UPDATE PRODUTO SET CONTROLA_ESTOQUE_PRO = 'S' WHERE COD_PRO = 7;" + saldos +
                "UPDATE PRODUTO SET CONTROLA_ESTOQUE_PRO = 'N' WHERE COD_PRO = 7;"
                "UPDATE SETORES_ESTOQUE SET DATA_INICIO_ESTOQUE = '2020-03-06';"
                "UPDATE PRODUTO SET CONTROLA_ESTOQUE_PRO = 'S' WHERE COD_PRO = 7;" +
                saldos,
            "10 / 7,5 / -2,5");
        caso("recalculation makes only a missing balance",
            compra.arg(52) + exclui("ESTOQUE") + recalcula.arg(25).arg("NULL") + recalcula.arg(52).arg("NULL") + saldos, "10");
        caso("turnover of a supplier",
            compra.arg(52) + "SELECT CODPRO, COMPRAS FROM SP_REL_GIRO_FORNECEDOR(2, 2, '2020-03-01', '2020-03-31')", "25|10");
        const QString doDia = R"(
            EXECUTE PROCEDURE SP_INSERT_INVENTARIO('%1', 2);
            EXECUTE PROCEDURE SP_GERA_INVENTARIO(2, '2020-01-01', '%1', (SELECT MAX(COD_INVENTARIO) FROM INVENTARIO_ESTOQUE), '%2');)";
        const QString inventario = compra.arg(25) + venda(25) + doDia.arg("2020-03-05");
        // Without a cost of its own, a kit costs what its parts cost: 2 x 20,50, 3,60 and 38,00, or the 37,00 that were typed for the last.
        const QString custoDoCombo = "SELECT VALOR_CUSTO FROM ITENS_VENDA WHERE COD_VEN = 900;",
                      semVenda = "DELETE FROM VENDAS WHERE COD_VEN = 900;",
                      combo =
                          "INSERT INTO PRODUTOS_COMPOSICAO VALUES (56, 1, 2); INSERT INTO PRODUTOS_COMPOSICAO VALUES (56, 3, 1);"
                          "INSERT INTO PRODUTOS_COMPOSICAO VALUES (56, 53, 1); INSERT INTO PRODUTOS_COMPOSICAO VALUES (53, 56, 1);"
                          "UPDATE PRODUTO SET PRECO_CUSTO = 0 WHERE COD_PRO IN (53, 56);";
        caso("the cost of a kit",
            combo + venda(56) + custoDoCombo + semVenda + "UPDATE PRODUTO SET PRECO_CUSTO = 37 WHERE COD_PRO = 53;" + venda(56) +
                custoDoCombo + semVenda + "UPDATE PRODUTO SET PRECO_CUSTO = 80 WHERE COD_PRO = 56;" + venda(56) + custoDoCombo,
            "82,6 / 81,6 / 80");
        caso("inventory", inventario.arg("N") + "SELECT COD_PRO, QUANT, CUSTO, PRECO_VENDA FROM ITENS_INVENTARIO_ESTOQUE", "25|10|2|4,29");
        caso("inventory with zeros", inventario.arg("S") + "SELECT COUNT(*), SUM(QUANT) FROM ITENS_INVENTARIO_ESTOQUE", "60|10");
        caso("what can be sold",
            compra.arg(25) + transferencia.arg(25) + "SELECT ESTOQUE FROM ESTOQUE_PRODUTO WHERE COD_PRO = 52 ORDER BY COD_EMP", "88; 10");
        const QString custo = "SELECT PRECO_CUSTO, VALOR_PRO FROM PRODUTO WHERE COD_PRO = 21;";
        const QString anterior = compra.arg(21).replace("900", "901").replace("2020-03", "2020-02").replace("2, 2);", "2, 4);");
        caso("the cost of the latest purchase",
            custo + compra.arg(21) + custo + altera("ITENS_ENTRADA", "CUSTO = 6.5") + custo + anterior + custo +
                altera("ITENS_ENTRADA", "CUSTO = 0") + custo,
            "6,4|9,5 / 2|9,5 / 6,5|9,5 / 6,5|9,5 / 4|9,5");
        caso("the cost of a deleted purchase",
            anterior + altera("ITENS_ENTRADA", "CUSTO = 5.7") + compra.arg(21) + custo + "DELETE FROM ENTRADAS WHERE COD_ENT = 900;" +
                custo + "DELETE FROM ITENS_ENTRADA WHERE COD_ENT = 901;" + custo,
            "2|9,5 / 5,7|9,5 / 5,7|9,5");
        caso("a purchase that leaves the cost", compra.arg(21).replace("(900, 2, 2, 1,", "(900, 2, 2, 2,") + custo, "6,4|9,5");
        // Entry 900 + the day; classification 2 passes no cost on.
        const auto comprada = [](int dia, int tipo, const QString& custo, int produto = 21) {
            return compra.arg(produto)
                .replace("900, 2, 2, 1", QString("%1, 2, 2, %2").arg(900 + dia).arg(tipo))
                .replace("(900", QString("(%1").arg(900 + dia))
                .replace("2020-03-02", QString("2020-12-%1").arg(dia))
                .replace("2, 2);", "2, " + custo + ");");
        };
        const auto corrige = [](int entrada, const char* como) {
            return QString("UPDATE ENTRADAS SET %1 WHERE COD_ENT = %2;").arg(como).arg(entrada);
        };
        const QString soCusto = "SELECT PRECO_CUSTO FROM PRODUTO WHERE COD_PRO = 21;", digita = "UPDATE PRODUTO SET PRECO_CUSTO = %1;";
        caso("the cost among bonuses and corrected purchases",
            comprada(20, 2, "0.01") + soCusto + comprada(19, 1, "2") + soCusto + digita.arg("2.1") +
                corrige(919, "DATAENT_ENT = '2020-12-18'") + soCusto + comprada(21, 2, "3") + soCusto + corrige(921, "CODIGO_ES = 1") +
                soCusto + corrige(921, "DATAENT_ENT = '2020-12-01'") + soCusto,
            "6,4 / 2 / 2,1 / 2,1 / 3 / 2");
        caso("a typed cost that an older purchase had",
            comprada(11, 1, "3") + comprada(12, 1, "2") + digita.arg(3) + corrige(911, "CODIGO_ES = 2") + soCusto +
                corrige(911, "CODIGO_ES = 1") + "DELETE FROM ITENS_ENTRADA WHERE COD_ENT = 911;" + soCusto +
                "DELETE FROM ENTRADAS WHERE COD_ENT = 912;" + soCusto,
            "3 / 3 / 3");
        caso("the last of two lines, and a line of another product",
            comprada(11, 1, "3") + comprada(12, 1, "5") +
                "INSERT INTO ITENS_ENTRADA (COD_ENT, ORDEM, COD_EMP, COD_PRO, CODIGO_LOCAL_ESTOQUE, QTD_PRO, VALOR_UNIT_PRO, CUSTO) "
                "VALUES (912, 2, 2, 21, 1, 1, 2, 7);" +
                soCusto + corrige(912, "DATAENT_ENT = '2020-12-10'") + soCusto + corrige(912, "DATAENT_ENT = '2020-12-13'") + soCusto +
                "UPDATE ITENS_ENTRADA SET COD_PRO = 22 WHERE COD_ENT = 912 AND ORDEM = 2;" + soCusto +
                "SELECT PRECO_CUSTO FROM PRODUTO WHERE COD_PRO = 22",
            "7 / 3 / 7 / 5 / 7");
        // 21 was bought before and after that day, 22 only after, 23 before, and then given as a bonus.
        caso("the costs of an inventory that is made later",
            comprada(11, 1, "3") + comprada(21, 1, "5") + comprada(22, 1, "4.2", 22) + comprada(12, 1, "8", 23) +
                comprada(23, 2, "0.01", 23) + "UPDATE PRODUTO SET PRECO_CUSTO = 8.3 WHERE COD_PRO = 23;" + doDia.arg("2020-12-20", "S") +
                "SELECT COD_PRO, QUANT, CUSTO FROM ITENS_INVENTARIO_ESTOQUE WHERE COD_PRO IN (21, 22, 23)",
            "21|10|3; 22|0|4,2; 23|10|8,3");
        caso("average cost, without a bonus and a customer's return",
            compra.arg(7) + comprada(12, 1, "0", 7) + comprada(11, 5, "9.3", 7) +
                "UPDATE PRODUTO SET PRECO_CUSTO = 3.7 WHERE COD_PRO = 7;"
                "SELECT PRECO_CUSTO_MEDIO FROM CUSTOS WHERE COD_PRO = 7 ORDER BY COD_EMP",
            "3,7; 2");
        caso("a reason in use keeps its direction", "UPDATE MOTIVO_ACERTO SET ENTSAI_MOT = 'S' WHERE COD_MOT = 1", "! Motivo já utilizado");
        const QString consignado = "SELECT COD_CLI, QUANT FROM ESTOQUE_CONSIGNADO WHERE COD_EMP = 2;";
        caso("consignment",
            venda(7) + consignado + altera("VENDAS", "CONSIGNADA = 'S'") + consignado + altera("VENDAS", "COD_CLI = 2") +
                altera("ITENS_VENDA", "QUANT = 1, ORDEM = 2") + consignado + altera("ITENS_VENDA", "CANCELADO = 1") + consignado,
            " / 1|2,5 / 2|1 / ");
    }
    void consultas() { confereCaso(loja.banco); }

    void venderNaoPercorreTabelas() {
        const QString leituras = R"(
            SELECT COALESCE(SUM(R.MON$RECORD_SEQ_READS), 0) FROM MON$ATTACHMENTS A
            JOIN MON$TABLE_STATS T ON T.MON$STAT_ID = A.MON$STAT_ID
            JOIN MON$RECORD_STATS R ON R.MON$STAT_ID = T.MON$RECORD_STAT_ID
            WHERE A.MON$ATTACHMENT_ID = CURRENT_CONNECTION AND T.MON$TABLE_NAME NOT LIKE '___$%')";
        const Valor antes = loja.valor(leituras);
        {
            Transacao t(loja.banco);
            QCOMPARE(respostas(
                         t, venda(53) + "UPDATE ITENS_VENDA SET CANCELADO = 1 WHERE COD_VEN = 900; DELETE FROM VENDAS WHERE COD_VEN = 900"),
                "");
        }
        QCOMPARE(loja.valor(leituras), antes);
        loja.valor("SELECT SUM(QUANT) FROM ITENS_VENDA");
        QVERIFY2(loja.valor(leituras) != antes, "the counter must notice a scan");
    }
};

QTEST_GUILESS_MAIN(TestEsquemaEstoque)
#include "test_esquema_estoque.moc"
