/*
 * Runs SQL scripts against a demonstration shop database and compares their answers with one
 * expected string. Qt Test calls a slot ending in `_data` once to fill the rows, then the slot of
 * the same name once per row, so both names must match. In the expected strings `/` parts the
 * answers of successive statements, `;` the rows and `|` the columns, while `-` is a null and `!`
 * starts an error. The rows share one `loja`, yet each counts on the original data, even after a
 * row that deletes all sales. The last test instead makes one change over two connections and
 * compares what the change checks report.
 */
#include "casos_em_sql.h"

namespace {

// The last two arguments of the period reports. The range is wide enough to take in sales that a
// case moves to 2999-01-01.
const QString sempre = "'2000-01-01', '2999-01-01'";
// Being a SELECT, this answers too: RDB$SET_CONTEXT returns 0 when the variable was not yet set,
// hence the leading "0 /" in the cases that use it. The name lasts only for the transaction, so
// the statements that need it must run in the same one.
const QString autoriza = "SELECT RDB$SET_CONTEXT('USER_TRANSACTION', 'TRANS_USER_NAME', 'GERENTE') FROM RDB$DATABASE;";
// `%1` takes the series as SQL text, so the caller passes its own quotes, or NULL without them.
// The closing semicolon lets the text be chained and repeated, and each use adds one answer, the
// number given to the note.
const QString nota =
    R"(SELECT NUMERONF FROM SP_INSERT_NOTA_FISCAL(1, 5, '2020-03-01', NULL, NULL, 1, 0, '1', NULL, 'C', 1, %1, '55', 2, 'CX', 'M',
    'N', 3, 2, 1.5, 'Informações');)";
// Parenthesised so that it can stand as a value inside another statement. It means the note just
// created, since codes grow.
const QString aNota = "(SELECT MAX(COD_NF) FROM NOTA_FISCAL)";

}  // namespace

// Products, sales, table accounts, invoices and fiscal books, over the demonstration shop.
class TestEsquemaVendas : public QObject {
    Q_OBJECT
    BancoDeTeste loja;

private slots:
    void produtos_data() {
        colunasDosCasos();
        caso("search is blind to case and accents", "SELECT COD_PRO FROM PRODUTO WHERE NOME_PRO LIKE '%cafe%moido%'", "4");
        // Blanking products 1 and 2 together must pass, which the SELECT 1 proves by answering.
        // Giving '30' to every product must then fail.
        caso("barcodes are unique unless blank",
            "UPDATE PRODUTO SET CODIGO_BARRA_PRO = '' WHERE COD_PRO < 3; SELECT 1 FROM RDB$DATABASE; UPDATE PRODUTO SET CODIGO_BARRA_PRO = "
            "'30'",
            "1 / ! duplicado");
        // Product 54 can be deleted and leaves 59. Product 4 is refused, so the script ends in the
        // error.
        caso("a sold product stays",
            "DELETE FROM PRODUTO WHERE COD_PRO = 54; SELECT COUNT(*) FROM PRODUTO; DELETE FROM PRODUTO WHERE COD_PRO = 4", "59 / ! em uso");
        // One seeded entry and four updates leave four rows, so one of the updates logs nothing.
        // The row with the old name covers the time from the seeded date, 01/03/2020, to the day
        // before the change. That end is checked as a difference of 1 day, which keeps the result
        // the same whatever day the test runs.
        caso("history of names", R"(
            DELETE FROM PRODUTOS_ALTERADOS;
            INSERT INTO PRODUTOS_ALTERADOS (COD_PRO, DATA_HORA) VALUES (2, '2020-03-01 10:00');
            UPDATE PRODUTO SET PRECO_CUSTO = 1 WHERE COD_PRO = 2;
            UPDATE PRODUTO SET VALOR_PRO = 1 WHERE COD_PRO = 2;
            UPDATE PRODUTO SET NOME_PRO = 'FEIJÃO CARIOCA 1KG' WHERE COD_PRO = 2;
            UPDATE PRODUTO SET NOME_PRO = 'FEIJÃO' WHERE COD_PRO = 2;
            SELECT DESCRICAO_ANT, DATA_INI, CAST(DATA_HORA AS DATE) - DATA_FIN FROM PRODUTOS_ALTERADOS ORDER BY CODIGO)",
            "-|-|-; -|-|-; FEIJAO CARIOCA 1KG|01/03/2020|1; -|-|-");
        // The procedure receives a whole SELECT as text, so every quote inside it is doubled.
        // Reading from RDB$DATABASE, which has one row, makes that SELECT yield exactly one
        // made-up product, whose values are matched by position.
        caso("price list", R"(
            SELECT CODPRO, PERCLUCROLIQ, ESTOQUE, PROMOCAO, NOMESECAO, UNIDADE FROM SP_CONSUTA_PRODUTO('SELECT 52, ''S'', ''X'', 1, 1, 1, 1, 10, NULL,
                NULL, NULL, NULL, NULL, 1.08, 1.65, 7.6, 15, 9, 5, ''N'', 6, 0, 0, NULL, ''SEC'', ''G'', 18, NULL, NULL, ''UN'', ''S''
                FROM RDB$DATABASE', NULL, NULL, 1))",
            "52|18,32|88|0|SEC|UN");
        // The null company stays null instead of turning into 0 or company 1.
        caso("promotion", R"(
            EXECUTE PROCEDURE SP_INSERT_PROMOCAO(1, '2020-03-01', '2020-03-09', 25.5, NULL, 2);
            SELECT DATA_TERMINO, VALOR_PROMOCAO, COD_EMP, TIPO_PROMOCAO FROM PROMOCOES WHERE COD_PRO = 1)",
            "09/03/2020|25,5|-|2");
        // Products 7 and 41 both lose their stock adjustments, but only 7 joins 54 in the second
        // run; 41 stays active even with the limit at 2999-01-01, the date given to sale 10. The
        // first list needs no ORDER BY because it has a single row.
        caso("idle products", R"(
            DELETE FROM ITENS_ACERTO_ESTOQUE WHERE COD_PRO IN (7, 41);
            UPDATE VENDAS SET DATA_VEN = '2999-01-01' WHERE COD_VEN = 10;
            EXECUTE PROCEDURE SP_DESATIVA_PRODUTOS('2000-01-01');
            SELECT COD_PRO FROM PRODUTO WHERE ATIVO_PRO = 'N';
            EXECUTE PROCEDURE SP_DESATIVA_PRODUTOS('2999-01-01');
            SELECT COD_PRO FROM PRODUTO WHERE ATIVO_PRO = 'N' ORDER BY 1)",
            "54 / 7; 54");
    }
    void produtos() { confereCaso(loja.banco); }

    void registrosEmUso_data() {
        colunasDosCasos();
        // The control for the table below: client 11 can be deleted as the data stands, so there
        // only the added use can be what refuses it.
        caso("one that nothing names goes", "DELETE FROM CLIENTE WHERE COD_CLI = 11; SELECT COUNT(*) FROM CLIENTE WHERE COD_CLI = 11", "0");
        // The stock row is inserted without a quantity and does not hold the company back. Compare
        // the case below where company 2 takes over the stock of product 7 and is refused.
        caso("a company without stock goes", R"(
            INSERT INTO EMPRESA (COD_EMP, RAZAO_EMP) VALUES (3, 'FILIAL');
            INSERT INTO ESTOQUE (COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE) VALUES (7, 3, 1);
            DELETE FROM EMPRESA WHERE COD_EMP = 3; SELECT COUNT(*) FROM EMPRESA WHERE COD_EMP = 3)",
            "0");
        // The parameters are first moved to document 3. Otherwise type 1 could be refused for
        // being a default, and the rule about codes used by the system itself would not be what is
        // tested.
        caso("one that the programs write stays", "UPDATE PARAMETROS SET COD_DOC = 3; DELETE FROM TIPO_DOCUMENTO WHERE COD_DOC = 1",
            "! O código 1 é usado pelo próprio sistema e não pode ser excluído. O seu nome pode ser alterado.");
        // Each entry holds the SQL that creates a use, the table and condition for the DELETE, and
        // the place the message must name. The first text also serves as the row's name. A use may
        // take several statements: the restaurant service one also clears the sale lines, so that
        // the message is about the parameter and not about a sale.
        const std::tuple<const char*, const char*, const char*> usos[] = {
            {"INSERT INTO PXO_ORDEM_SERVICO (COD, COD_EMP, STATUS, COD_CLI) VALUES (7, 1, 'ABERTA', 11)", "CLIENTE WHERE COD_CLI = 11",
                "na ordem de serviço 7"},
            {"UPDATE CONTA_CLIENTE SET COD_CLI = 11", "CLIENTE WHERE COD_CLI = 11", "em uma conta do ponto 5"},
            {"UPDATE PARAMETROS SET CLIENTE_PADRAO_VENDA = 11 WHERE COD_EMP = 2", "CLIENTE WHERE COD_CLI = 11",
                "nos padrões (Configurações, Gerais) da empresa 2"},
            {"INSERT INTO PXO_ORDEM_SERVICO (COD, COD_EMP, STATUS, COD_CAI) VALUES (8, 1, 'ABERTA', 3)", "VENDEDOR WHERE COD_VEND = 3",
                "na ordem de serviço 8"},
            {"UPDATE ITENS_VENDA SET COD_VEND = 3 WHERE COD_VEN = 2", "VENDEDOR WHERE COD_VEND = 3", "na venda 2"},
            {"UPDATE ITENS_CONTA_CLIENTE SET COD_VEND = 3", "VENDEDOR WHERE COD_VEND = 3", "em uma conta do ponto 5"},
            {"INSERT INTO COMISSOES (COD, COD_EMP, VENDEDOR) VALUES (9, 1, 3)", "VENDEDOR WHERE COD_VEND = 3",
                "na apuração de comissões 9"},
            {"UPDATE PARAMETROS SET VENDEDOR_PADRAO_VENDA = 3 WHERE COD_EMP = 2", "VENDEDOR WHERE COD_VEND = 3",
                "como vendedor padrão da empresa 2"},
            {"UPDATE ITENS_ENTRADA SET COD_GRP = 3", "GRUPO_ICMS WHERE COD_GRP = 3", "na entrada 1"},
            {"UPDATE ITENS_NOTA_FISCAL SET COD_GRP = 3 WHERE COD_NF = 2", "GRUPO_ICMS WHERE COD_GRP = 3", "na nota fiscal de código 2"},
            {"UPDATE TIPO_ES SET COD_GRP_ESPECIFICO = 3 WHERE COD_ES = 2", "GRUPO_ICMS WHERE COD_GRP = 3",
                "na classificação de entradas e saídas 2"},
            {"INSERT INTO MAPA_RESUMO VALUES (5, 1, 0, 1, 1, 0, 1, 2, 1, '2020-03-01', NULL, 9, 0, NULL, 9); "
             "INSERT INTO ITENS_MAPA_RESUMO (CODIGO, COD_GRP, COD_EMP, INDICE_R03, VALOR) VALUES (5, 3, 1, 'F1', 9)",
                "GRUPO_ICMS WHERE COD_GRP = 3", "no mapa resumo 5"},
            {"EXECUTE PROCEDURE SP_INSERT_REG_ENTRADAS('2020-03-01', 2, '42333444000199', '06', NULL, 8, 'T', 9, 'N', 1, NULL, 'PR', "
             "'ISENTO', NULL, NULL, NULL)",
                "FORNECEDOR WHERE COD_FOR = 2", "no livro de entradas, registro 1"},
            {"INSERT INTO SANGRIAS_ECF (CODIGO, COD_USU) VALUES (6, 2)", "USUARIO WHERE COD_USU = 2", "na sangria 6"},
            {"UPDATE ITENS_NOTA_FISCAL SET COD_CFO = 5949 WHERE COD_NF = 2", "CFOP WHERE COD_CFO = 5949", "na nota fiscal de código 2"},
            {"UPDATE ITENS_ENTRADA SET COD_CFOP = 1949", "CFOP WHERE COD_CFO = 1949", "na entrada 1"},
            {"UPDATE PARAMETROS SET REST_SERVICO = 51 WHERE COD_EMP = 2; DELETE FROM ITENS_VENDA", "PRODUTO WHERE COD_PRO = 51",
                "como serviço do restaurante da empresa 2"},
            {"UPDATE MESAS_ADICIONAIS SET COD_PRO = 51 WHERE COD = 7", "PRODUTO WHERE COD_PRO = 51", "como diária do quarto 7"},
            {"UPDATE PARAMETROS SET TIPO_VENDA_PADRAO_PRAZO = 3 WHERE COD_EMP = 2", "TIPO_VENDA WHERE COD_TPV = 3",
                "nos padrões (Configurações, Gerais) da empresa 2"},
            {"UPDATE PARAMETROS SET CODIGO_COBRANCA = 2 WHERE COD_EMP = 2", "TIPO_COBRANCA WHERE COD_COB = 2",
                "nos padrões (Configurações, Gerais) da empresa 2"},
            {"UPDATE PARAMETROS SET COD_DOC = 3 WHERE COD_EMP = 2", "TIPO_DOCUMENTO WHERE COD_DOC = 3",
                "nos padrões (Configurações, Gerais) da empresa 2"},
            {"UPDATE ESTOQUE SET COD_EMP = 2 WHERE COD_PRO = 7", "EMPRESA WHERE COD_EMP = 2", "com estoque do produto 7"},
            {"INSERT INTO ACERTO_ESTOQUE VALUES (4, 1, 2, 1, '2020-03-01', NULL)", "EMPRESA WHERE COD_EMP = 2", "no acerto de estoque 4"},
            {"INSERT INTO OUTRAS_ENTRADAS (COD_OUTRA, COD_EMP, COD_ES, COD_FOR, DATA_OUTRA) VALUES (5, 2, 2, 1, '2020-03-01')",
                "EMPRESA WHERE COD_EMP = 2", "em outras entradas, código 5"},
            {"INSERT INTO OUTRAS_SAIDAS (COD_OUTRA, COD_EMP, COD_ES, COD_CLI, DATA_OUTRA) VALUES (6, 2, 2, 1, '2020-03-01')",
                "EMPRESA WHERE COD_EMP = 2", "em outras saídas, código 6"},
            {"INSERT INTO TRANSFERENCIA_LOCAL_ESTOQUE VALUES (7, 2, 1, 2, 1, '2020-03-01')", "EMPRESA WHERE COD_EMP = 2",
                "na transferência de estoque 7"},
            {"INSERT INTO REGISTRO_PRODUCAO VALUES (8, 1, 2, '2020-03-01')", "EMPRESA WHERE COD_EMP = 2", "no registro de produção 8"},
            {"UPDATE BOLETOS_SACADO SET COD_EMP = 2", "EMPRESA WHERE COD_EMP = 2", "no Cadastro de Cedentes, código 1"}};
        // The first entry becomes "INSERT ...; DELETE FROM CLIENTE WHERE COD_CLI = 11" and expects
        // "! Não pode ser excluído: está na ordem de serviço 7." Passing both texts to a single
        // arg() fills them in one pass, so a percent sign in the SQL could not be mistaken for a
        // place marker.
        for (const auto& [uso, registro, onde] : usos)
            caso(uso, QString("%1; DELETE FROM %2").arg(uso, registro), QString("! Não pode ser excluído: está %1.").arg(onde));
    }
    void registrosEmUso() { confereCaso(loja.banco); }

    void vendas_data() {
        colunasDosCasos();
        // The client is passed as NULL and must come back as 2 from the parameters, as must the
        // seller. The discount has to keep its four decimals, 0,1234. After the line is saved
        // TOTAL_VEN is still 0, while the total cost is already 41.
        caso("a sale with defaults", R"(
            UPDATE PARAMETROS SET CLIENTE_PADRAO_VENDA = 2, VENDEDOR_PADRAO_VENDA = 2;
            EXECUTE PROCEDURE SP_INICIA_VENDA('2020-03-01', 1, 2, '2020-03-01 10:00', 1, 77, 0, NULL, 3, '2D', 'A', NULL, 0, 5, 6, 'N');
            EXECUTE PROCEDURE SP_GRAVA_ITEM_VENDA((SELECT MAX(COD_VEN) FROM VENDAS), 1, 1, 0.1234, 1, 2, 27.9, 'S', 2, 0, 0);
            SELECT COD_CAI, CUPOM_FISCAL_VEN, COD_CLI, V.COD_VEND, COD_TPV, NUMERO_NOTA_FISCAL, R04_CCF, CER, TOTAL_VEN, NFCE_NUM, DESCONTO,
                TOTAL_CUSTO_VEN
            FROM VENDAS V JOIN ITENS_VENDA USING (COD_VEN) WHERE DATA_VEN = '2020-03-01')",
            "2|77|2|2|3|-|5|6|0|-|0,1234|41");
        // Every sale is marked as cancelled, yet of sales 5 and 6 only one carries the manager's
        // name, so a single row is expected.
        caso("who cancelled",
            autoriza +
                "UPDATE VENDAS SET CANCELADA_VEN = 1; SELECT CANCEL_USER FROM VENDAS WHERE COD_VEN IN (5, 6) AND CANCEL_USER = 'GERENTE'",
            "0 / GERENTE");
        // Sale 1 is refused as the data stands. The next two cases must first settle a card or
        // deposit a cheque, copying the date from the record itself.
        caso("an instalment was received", "DELETE FROM VENDAS WHERE COD_VEN = 1", "! A venda tem parcelas recebidas");
        caso("a card was settled", "UPDATE CONTAS_RECEBER_ADM_CARTAO SET DATA_PAGAMENTO = EMISSAO; DELETE FROM VENDAS WHERE COD_VEN = 4",
            "! A venda tem cartões recebidos");
        caso("a cheque was deposited", "UPDATE CHEQUE SET PRIDEP_CHE = VENCTO_CHE; DELETE FROM VENDAS WHERE COD_VEN = 5",
            "! A venda tem cheques depositados ou repassados");
        // Clearing the payment date of the second instalments lifts the refusal tested above, and
        // all sales can go. Any receivable, cheque or card entry left behind would show as 1, 2 or
        // 3, so the expected answer is empty.
        caso("down payment, cards and cheques go with the sale", R"(
            UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = NULL WHERE PARCELA_CTR = 2;
            DELETE FROM VENDAS;
            SELECT 1 FROM CONTAS_RECEBER UNION SELECT 2 FROM CHEQUE UNION SELECT 3 FROM CONTAS_RECEBER_ADM)",
            "");
        // The quote gets 2 and the service order 3, though two different procedures create them:
        // both draw on one count.
        caso("quotes and orders share their numbers", R"(
            SELECT SEQUENCIA FROM SP_INSERT_ORCAMENTO('2020-03-01', 2, 1, 1, 1, 1);
            SELECT SEQUENCIA FROM SP_INSERT_ORDEM_SERVICO('2020-03-01', 1, 1, 2010, 'ABC-1234', '55', 2, 3, 'S1', 2, 1);
            SELECT PLACA, RENAVAM, COD_CLI, COD_TPV, COD_CAI, DATA_FECHAMENTO, FLAG_TRANSFERIDA FROM ORDEM_SERVICO)",
            "2 / 3 / ABC-1234|55|2|3|2|-|0");
        caso("log of a quote", R"(
            UPDATE ITENS_ORCAMENTO SET QUANT = 3 WHERE ORDEM = 1;
            UPDATE ITENS_ORCAMENTO SET CANCELADO = 1 WHERE ORDEM = 1;
            DELETE FROM ITENS_ORCAMENTO WHERE ORDEM = 2;
            SELECT ORDEM, QUANT, TIPO FROM ITENS_ORCAMENTO_LOG ORDER BY 1, 3)",
            "1|10|A; 1|3|E; 2|10|E");
        // With the first pre-sale at status 1, both can hold the password '1', and the count of 2
        // shows that this passed. Setting both to status 0 makes them clash, so the rule has to be
        // checked when the status changes and not only when the password does.
        caso("a pre-sale's password is unique while it is open", R"(
            UPDATE PRE_VENDA SET STATUS_PRE = 1;
            SELECT SEQUENCIA FROM SP_INSERT_PREVENDA('2020-03-01', 2, 1, 1, '10:00', NULL, 1);
            UPDATE PRE_VENDA SET SENHA_FECHAR_VENDA = '1';
            SELECT COUNT(*) FROM PRE_VENDA;
            UPDATE PRE_VENDA SET STATUS_PRE = 0)",
            "2 / 2 / ! duplicado");
        // The first total, 733,03, equals the net total of the sold lines in `vendido`. The second
        // call comes after sale 7 got a total of 0 and must still answer. It is narrowed to one
        // product, whose 12 units at 4,29 make 51,48, and its SELECT * also fixes the order of the
        // columns.
        caso("turnover after all discounts, without goods that are still on consignment",
            "SELECT SUM(TOTALVENDAS), CAST(SUM(TOTALVENDAS - CUSTO * TOTALQUANT) AS NUMERIC(18,2)) FROM SP_REL_GIRO_VENDAS(0, 0, 0, " +
                sempre + "); UPDATE VENDAS SET TOTAL_VEN = 0 WHERE COD_VEN = 7; SELECT * FROM SP_REL_GIRO_VENDAS(0, 2, 3, " + sempre + ")",
            "733,03|239,58 / 25|CERVEJA PILSEN LATA 350ML|UN|3|BEBIDAS ALCOOLICAS|51,48|12|2,85");
        // Sales and bills come out as separate days, each with zeros on the other side. Days
        // without movement are left out: the period has 31 days and the answer two rows.
        caso("income and expense", R"(
            UPDATE VENDAS SET DATA_VEN = '2020-03-01' WHERE COD_VEN IN (1, 2, 6);
            UPDATE CONTAS_PAGAR SET DTPAGTO_CTP = '2020-03-02' WHERE COD_CPT = 1;
            SELECT * FROM SP_REL_DESPESA_RECEITA('2020-03-01', '2020-03-31', 0))",
            "01/03/2020|213,6|0|0; 02/03/2020|0|750|1");
    }
    void vendas() { confereCaso(loja.banco); }

    void vendido_data() {
        colunasDosCasos();
        // The lines add up to 735,03 by value and also by quantity times price less their own
        // discounts. The net total is 2 lower, 733,03, and must equal the payments to the cent.
        caso("lines and payments agree", R"(
            SELECT SUM(VALOR), SUM(LIQUIDO), SUM(QUANT), SUM(QUANT * UNITARIO - DESCONTO) FROM ITENS_VENDIDOS;
            SELECT SUM(VALOR) FROM PAGAMENTOS_DE_VENDA)",
            "735,03|733,03|57,5|735,03 / 733,03");
        caso("a line without seller has the sale's", R"(
            UPDATE VENDAS SET COD_VEND = 2, COD_CAI = 2, COD_USU = 1 WHERE COD_VEN = 8;
            UPDATE ITENS_VENDA SET COD_VEND = NULLIF(ORDEM + 2, 4) WHERE COD_VEN = 8;
            SELECT COD_VEND FROM ITENS_VENDIDOS WHERE COD_VEN = 8 ORDER BY ORDEM;
            SELECT COD_CLI, COD_CAI, COD_USU, COD_PRO, UNITARIO, VALOR_CUSTO FROM ITENS_VENDIDOS WHERE COD_VEN = 8 AND ORDEM = 1)",
            "3; 2 / 7|2|1|11|6|3,9");
        caso("a line without a cost has today's, a kit that of its parts", R"(
            UPDATE ITENS_VENDA SET VALOR_CUSTO = NULLIF(ORDEM - 1, 0) WHERE COD_VEN IN (5, 8);
            UPDATE PRODUTO SET PRECO_CUSTO = 0 WHERE COD_PRO = 53;
            SELECT COD_VEN, ORDEM, VALOR_CUSTO FROM ITENS_VENDIDOS WHERE COD_VEN IN (5, 8) ORDER BY 1, 2)",
            "5|1|38; 8|1|3,9; 8|2|1");
        // Sale 8 was already paid, so the extra 3 comes back as change: a row of its own,
        // negative, and with the voucher's type.
        caso("a voucher is change too", R"(
            INSERT INTO VENDAS_FORMAS_PAGAMENTO (COD_VENDA, COD_FORMA, VALOR) VALUES (8, 11, 3);
            SELECT TIPO, VALOR FROM PAGAMENTOS_DE_VENDA WHERE COD_VEN = 8 AND TROCO AND VALOR <> 0)",
            "TV|-3");
        caso("the voided note is not invoiced", "SELECT MIN(COD_NF), SUM(VALOR_TOTAL) FROM ITENS_FATURADOS", "2|2891,92");
        // Clearing the voided mark brings note 1 back, so only its new type, 2, keeps it out. The
        // other types give the natures: 7 is C, 3 is F, 4 and 1 are V. Note 2 shows no sale
        // although it names one. Note 5 is tied to sales 3 and 8 but appears under 3 alone, so its
        // lines are not doubled. Note 3 loses its cancelled line from the count.
        caso("natures and repeated sales", R"(
            UPDATE NOTA_FISCAL SET STATUS_INUTILIZADO = NULL, TIPO_NOTA_FISCAL = DECODE(COD_NF, 1, 2, 2, 7, 3, 3, 4, 4, 1);
            UPDATE NOTA_FISCAL SET COD_VENDA = 2 WHERE COD_NF IN (2, 4);
            INSERT INTO NOTA_FISCAL_CF (COD_NF, COD_VEN) SELECT 5, COD_VEN FROM VENDAS WHERE COD_VEN IN (3, 8);
            UPDATE ITENS_NOTA_FISCAL SET CANCELADO = 1 WHERE COD_NF = 3 AND ORDEM = 1;
            SELECT COD_NF, NATUREZA, COD_VEN, COUNT(*) FROM ITENS_FATURADOS GROUP BY 1, 2, 3)",
            "2|C|-|3; 3|F|-|2; 4|V|2|3; 5|V|3|3");

        // Enters note 3 in both fiscal books, applies one change to it, then reads the note's
        // situation next to that of each book. The books are written before the change, so an S in
        // the last two columns shows that the change of the note reached them.
        const auto situacao = [](const char* mudanca, const char* esperado) {
            caso(mudanca,
                QString(R"(
                EXECUTE PROCEDURE SP_INSERT_REG_SAIDAS('2020-03-01', '', '55', '1', 1, 'P', 9, 'N', 1, 3, 'SP', 'ISENTO', 1, NULL);
                EXECUTE PROCEDURE SP_INSERT_REG_ENTRADAS('2020-03-01', 1, '', '55', '1', 7, 'P', 8, 'N', 1, NULL, 'SP', '', NULL, 1, NULL);
                UPDATE REGISTRO_LIVRO_ENTRADAS SET CODIGO_NOTA_FISCAL = 3;
                UPDATE NOTA_FISCAL SET %1 WHERE COD_NF = 3;
                SELECT N.SITUACAO, S.SITUACAO, E.SITUACAO FROM SITUACAO_DAS_NOTAS N
                JOIN REGISTRO_LIVRO_SAIDAS S ON S.CODIGO_SAIDA = N.COD_NF
                JOIN REGISTRO_LIVRO_ENTRADAS E ON E.CODIGO_NOTA_FISCAL = N.COD_NF)")
                    .arg(mudanca),
                esperado);
        };
        situacao("MOTIVO_REJEICAO = '778'", "PENDENTE|N|N");
        // A protocol alone is not enough: with DEPEC at 1 the note is still pending.
        situacao("PROTOCOLO_NFE = '1', DEPEC = 1", "PENDENTE|N|N");
        // Model '01' is valid with no protocol at all.
        situacao("CODIFICACAO_FISCAL = '01'", "VALIDA|N|N");
        // The same protocol means valid or denied depending on STATUS_TRANSMITIDA, as this row and
        // the next show.
        situacao("PROTOCOLO_NFE = '1', STATUS_TRANSMITIDA = 'S'", "VALIDA|N|N");
        situacao("PROTOCOLO_NFE = '1', STATUS_TRANSMITIDA = 'N'", "DENEGADA|S|S");
        // Either of the two cancellation columns is enough, as this row and the next show.
        situacao("STATUS_CANCELADO = 'S'", "CANCELADA|S|S");
        situacao("CANCELADA_NF = 'S'", "CANCELADA|S|S");
        // With several marks at once the voided one wins over the cancelled one and the protocol.
        situacao("CANCELADA_NF = 'S', PROTOCOLO_NFE = '1', STATUS_INUTILIZADO = 'S'", "INUTILIZADA|S|S");

        // `%1` stands twice and arg() fills both, so the same statement hits note 4 first and note
        // 3 afterwards. Every note points to the same sale, exit and entry, but those point back
        // to note 3 only; hence sale 2 must still show 3 after the first pass. After the second,
        // UNION merges equal rows, so a single "-|-" proves that all three records were freed.
        const QString comOrigens = R"(
            INSERT INTO OUTRAS_SAIDAS (COD_OUTRA, COD_EMP, COD_ES, COD_CLI, DATA_OUTRA, COD_NF, NUMERO_NOTA_FISCAL)
            VALUES (90, 1, 2, 1, '2020-03-04', 3, 3);
            INSERT INTO OUTRAS_ENTRADAS (COD_OUTRA, COD_EMP, COD_ES, COD_FOR, DATA_OUTRA, COD_NF, NUMERO_NOTA_FISCAL)
            VALUES (91, 1, 2, 1, '2020-03-04', 3, 3);
            UPDATE VENDAS SET COD_NF = 3, NUMERO_NOTA_FISCAL = 3 WHERE COD_VEN = 2;
            UPDATE NOTA_FISCAL SET COD_VENDA = 2, CODIGO_OUTRA_SAIDA = 90, CODIGO_OUTRA_ENTRADA = 91;
            %1 = 4;
            SELECT COD_NF FROM VENDAS WHERE COD_VEN = 2;
            %1 = 3;
            SELECT COD_NF, NUMERO_NOTA_FISCAL FROM VENDAS WHERE COD_VEN = 2
            UNION SELECT COD_NF, NUMERO_NOTA_FISCAL FROM OUTRAS_SAIDAS UNION SELECT COD_NF, NUMERO_NOTA_FISCAL FROM OUTRAS_ENTRADAS)";
        // Ends at the column name on purpose: `comOrigens` adds the "= 4" and "= 3".
        const QString marca = "UPDATE NOTA_FISCAL SET %1 WHERE COD_NF";
        for (const QString& fim : {QString("DELETE FROM NOTA_FISCAL WHERE COD_NF"), marca.arg("STATUS_CANCELADO = 'S'"),
                 marca.arg("STATUS_INUTILIZADO = 'S'"), marca.arg("PROTOCOLO_NFE = '302'")})
            caso(qPrintable("a note frees its origin, and no other's: " + fim), comOrigens.arg(fim), "3 / -|-");
    }
    void vendido() { confereCaso(loja.banco); }

    void contas_data() {
        colunasDosCasos();
        // `%1` is the point's number. The last argument is day zero of Delphi dates, and it must
        // come back as a null DT_PREV_SAIDA.
        const QString abre = "EXECUTE PROCEDURE SP_INSERT_CONTA_CLIENTE('2020-03-01', '10:00', %1, 2, 1, 8, 150, '1899-12-30');";
        // Finds the account by client 8, the one that `abre` always passes.
        const QString aberta = "SELECT LIMITE_CONSUMO, VALOR_DIARIA, DT_PREV_SAIDA, DELIVERY FROM CONTA_CLIENTE WHERE COD_CLI = 8;";
        // Point 42 gets a record of its own when its first account opens, described by the number
        // padded to six digits.
        caso("a new point", abre.arg(42) + aberta + "SELECT DESCRICAO FROM MESAS_ADICIONAIS WHERE COD = 42", "150|-|-|N / 000042");
        // The same 150 is a spending limit at a table and the daily rate in a hotel, where the
        // limit becomes 0.
        caso("a room", "UPDATE PARAMETROS SET REST_TIPO = 'HOTEL';" + abre.arg(1) + aberta, "0|150|-|N");
        caso("a point in use", abre.arg(5), "! Já existe uma conta aberta");
        caso("joined accounts", abre.arg(1) + R"(
            INSERT INTO ITENS_CONTA_CLIENTE (CODIGO, ORDEM, COD_EMP, COD_PRO, COD_VEND, QUANT, VALOR)
            VALUES ((SELECT MAX(CODIGO) FROM CONTA_CLIENTE), 1, 1, 56, 1, 1, 58);
            INSERT INTO ADIANTAMENTO_CONTA_CLIENTE (CODIGO, ORDEM, VALOR) SELECT CODIGO, 1, CONTA FROM CONTA_CLIENTE;
            EXECUTE PROCEDURE SP_JUNTA_CONTAS_CLIENTES(1, (SELECT MAX(CODIGO) FROM CONTA_CLIENTE));
            SELECT ORDEM, C.COD_PRO, CONTA_ORIGEM FROM ITENS_CONTA_CLIENTE JOIN COZINHA C USING (CODIGO, ORDEM) WHERE CODIGO = 1 ORDER BY 1;
            SELECT ORDEM, VALOR FROM ADIANTAMENTO_CONTA_CLIENTE WHERE CODIGO = 1 ORDER BY 1;
            SELECT STATUS, TOTAL FROM CONTA_CLIENTE ORDER BY CODIGO)",
            "1|55|-; 2|58|-; 3|56|1 / 1|5; 2|1 / 0|140; 1|0");
        // MAX(CODIGO) is the account that `abre` has just opened, so `abre` must come first.
        const QString junta = "EXECUTE PROCEDURE SP_JUNTA_CONTAS_CLIENTES(1, (SELECT MAX(CODIGO) FROM CONTA_CLIENTE));";
        const QString vende = "INSERT INTO VENDAS_ORIGENS (COD_VENDA, TIPO, CODIGO, PARCIAL) VALUES (%1, 'C', 1, '%2');";
        // The update runs before the new account is opened, so only the receiving account is
        // closed and the refusal is about that one.
        caso("not into a closed account", "UPDATE CONTA_CLIENTE SET STATUS = 1;" + abre.arg(1) + junta, "! A conta não está aberta");
        // All sales are moved to register 2 beforehand, so the number in the message is known.
        caso("nor into one being sold", abre.arg(1) + "UPDATE VENDAS SET COD_CAI = 2;" + vende.arg(3).arg("N") + junta,
            "! Em recebimento no caixa 2");
        // The second sale differs in its PARCIAL flag and is refused all the same.
        caso("an account has one sale at a time", vende.arg(3).arg("N") + vende.arg(4).arg("S"), "! duplicado");
        caso("the kitchen follows, and prints nothing twice", autoriza + R"(
            UPDATE COZINHA SET IMPRESSO = 'S' WHERE ORDEM = 1;
            UPDATE ITENS_CONTA_CLIENTE SET PEDIDO_FECHADO = 1, CANCELADO = ORDEM - 1;
            SELECT IMPRESSO, C.PEDIDO_FECHADO, C.CANCELADO, COZINHA, COPA, CANCEL_USER
            FROM COZINHA C JOIN ITENS_CONTA_CLIENTE USING (CODIGO, ORDEM) ORDER BY ORDEM)",
            "0 / S|1|0|S|N|-; N|1|1|N|S|GERENTE");
        // The second call, with 'BBB' for the same day, changes neither of the two columns.
        caso("the day keeps its first ticket code", R"(
            EXECUTE PROCEDURE SP_ATUALIZA_FICHA(1, 'AAA', '2020-03-01');
            EXECUTE PROCEDURE SP_ATUALIZA_FICHA(1, 'BBB', '2020-03-01');
            SELECT CODIGO, CODIGO_FICHA FROM FICHA_CV JOIN PARAMETROS USING (COD_EMP))",
            "AAA|AAA");
    }
    void contas() { confereCaso(loja.banco); }

    void fiscal_data() {
        colunasDosCasos();
        // The first note takes the initial number, 50. Cancelling it does not free that number, so
        // the next two get 51 and 52. Series '2' starts again at 50, and notes without a series
        // count on their own, 50 and 51.
        caso("numbers by series",
            "UPDATE PARAMETROS SET NUMERO_INICIAL_NOTA_FISCAL = 50;" + nota.arg("'1'") + "UPDATE NOTA_FISCAL SET CANCELADA_NF = 'S';" +
                nota.arg("'1'").repeated(2) + nota.arg("'2'") + nota.arg("NULL").repeated(2),
            "50 / 51 / 52 / 50 / 50 / 51");
        // A step of 99998 less the current value puts the generator at exactly 99998, wherever it
        // stood; generators are not undone by a rollback, so a fixed step would not do. The note
        // then gets code 100000, not 99999, which is skipped.
        caso("a new note",
            "SELECT GEN_ID(GNT_COD_NOTA_FISCAL, 99998 - GEN_ID(GNT_COD_NOTA_FISCAL, 0)) FROM RDB$DATABASE;" + nota.arg("'1'") +
                "SELECT COD_NF, CANCELADA_NF, STATUS_TRANSMITIDA, DEPEC, STATUS_RETORNO, PESO_BRUTO_NF, DESCONTO_NF, INF_COMPL_NF FROM "
                "NOTA_FISCAL",
            "99998 / 1 / 100000|N|N|0|-|3|1,5|Informações");
        // The two references are inserted without an ORDEM and get 1 and 2. A correction letter
        // marks the note only once its status is 'A', not when it is inserted.
        caso("references and corrections",
            nota.arg("'1'") + QString("INSERT INTO NOTA_FISCAL_REF (COD_NF) VALUES (%1);").arg(aNota).repeated(2) +
                "SELECT ORDEM FROM NOTA_FISCAL_REF ORDER BY 1; INSERT INTO NOTA_FISCAL_CCE (COD_NF) VALUES (" + aNota + R"();
            SELECT CORRECAO FROM NOTA_FISCAL; UPDATE NOTA_FISCAL_CCE SET STATUS_TRANSMITIDA = 'A'; SELECT CORRECAO FROM NOTA_FISCAL)",
            "1 / 1; 2 / - / S");
        // Code 99999 belongs to no note, so a sale linked to it is not marked as imported, and the
        // second answer is empty. Linking it to the real note marks sale 3. Deleting the note must
        // clear that mark and take along the book entry and the receivable, which is told from
        // those of the sales by its null COD_VENDA.
        caso("what goes with a note",
            nota.arg("'1'") + QString(R"(
            INSERT INTO NOTA_FISCAL_CF (COD_NF, COD_VEN) VALUES (99999, 3);
            SELECT COD_VEN FROM VENDAS WHERE IMPORTADO_NFE = 'S';
            UPDATE NOTA_FISCAL_CF SET COD_NF = %1;
            SELECT COD_VEN FROM VENDAS WHERE IMPORTADO_NFE = 'S';
            EXECUTE PROCEDURE SP_INSERT_REG_SAIDAS('2020-03-01', '', '55', '1', 1, 'P', 9, 'N', 1, %1, 'SP', 'ISENTO', 1, NULL);
            EXECUTE PROCEDURE SP_INSERT_CONTAS_RECEBER(1, 1, '2020-03-01', 5, '2020-04-01', 9, 'NF 1', '', 1, 1, 1, 0, 1);
            UPDATE CONTAS_RECEBER SET COD_NF = %1 WHERE COD_VENDA IS NULL;
            DELETE FROM NOTA_FISCAL;
            SELECT COD_VEN FROM VENDAS WHERE IMPORTADO_NFE = 'S' UNION SELECT 1 FROM REGISTRO_LIVRO_SAIDAS
            UNION SELECT 2 FROM CONTAS_RECEBER WHERE COD_VENDA IS NULL)")
                                  .arg(aNota),
            "1 /  / 3 / ");
        // The first day's gross sales are 130 - 100 = 30. The second call passes 0 as the opening
        // total and gets 130, which is both the closing total of the day before and 150 - 20.
        caso("summary map", R"(
            EXECUTE PROCEDURE SP_INSERT_MAPA_RESUMO(1, '2020-03-01', 1, 9, 100, 130, 4, 5, 6, 1, NULL, NULL);
            EXECUTE PROCEDURE SP_INSERT_MAPA_RESUMO(1, '2020-03-02', 10, 19, 0, 150, 5, 5, 6, 1, NULL, NULL, 20);
            SELECT GT_INICIAL, VENDA_BRUTA, CONT_REDUCAO, CONTADOR_REINICIO_OPERACAO FROM MAPA_RESUMO ORDER BY DATA)",
            "100|30|4|6; 130|20|5|6");
        // Punctuation is stripped from both registrations. Each of the two exits gets 25 under
        // 5102 and under 5929, but the one entered with 'S' does not count, so 5102 shows 25 and
        // not 50. Code 5929 stays listed, with zeros.
        caso("books", R"(
            EXECUTE PROCEDURE SP_INSERT_REG_ENTRADAS('2020-03-01', NULL, '11.222.333/0001-81', '08', '1', 7, 'T', 100, 'N', 1, NULL, 'SP',
                '244.100.200.110', NULL, 1, NULL);
            EXECUTE PROCEDURE SP_INSERT_REG_SAIDAS('2020-03-01', '', '55', '1', 1, 'P', 50, 'N', 1, NULL, 'SP', 'ISENTO', 1, NULL);
            EXECUTE PROCEDURE SP_INSERT_REG_SAIDAS('2020-03-01', '', '55', '1', 2, 'P', 70, 'S', 1, NULL, 'SP', 'ISENTO', 2, NULL);
            INSERT INTO ITENS_REGISTRO_LIVRO_ENTRADAS (CODIGO, ORDEM, CODIGO_EMPRESA, CFOP, VALOR_TOTAL, BASE_CALCULO, ALIQUOTA, VALOR_ICMS,
                ISENTA_NAO_TRIBUTADA, OUTRAS) SELECT CODIGO, 1, 1, 1353, 100, 70, 10, 7, 20, 10 FROM REGISTRO_LIVRO_ENTRADAS;
            INSERT INTO ITENS_REGISTRO_LIVRO_SAIDAS (CODIGO, ORDEM, CODIGO_EMPRESA, CFOP, VALOR_TOTAL)
            SELECT CODIGO, COD_CFO, 1, COD_CFO, 25 FROM REGISTRO_LIVRO_SAIDAS JOIN CFOP ON COD_CFO IN (5102, 5929);
            SELECT CNPJ, INSCRICAO FROM REGISTRO_LIVRO_ENTRADAS;
            SELECT * FROM SP_APURACAO_ICMS('2020-03-01', '2020-03-31', 1);
            SELECT TRIBUTADO_FRETE FROM SP_REL_PIS_COFINS('2020-03-01', '2020-03-31', 1))",
            "11222333000181|244100200110 / E|1353|100|70|7|20|10; S|5102|25|0|0|0|0; S|5929|0|0|0|0|0 / 100");
        // Sale 8 and the purchases are moved into the month, and every product is set as exempt or
        // not, so the sums do not depend on how the shop's data marks them.
        caso("PIS and COFINS net of the sale's discount", R"(
            UPDATE VENDAS SET DATA_VEN = '2020-03-01' WHERE COD_VEN = 8;
            UPDATE ENTRADAS SET DATAENT_ENT = '2020-03-01';
            UPDATE PRODUTO SET ISENTO_PIS_COFINS_PRO = IIF(COD_PRO IN (1, 12), 'S', 'N');
            SELECT * FROM SP_REL_PIS_COFINS('2020-03-01', '2020-03-31', 1))",
            "1025|475|0|9,5|28,5");
        // Product 25 shows the same 12 units and 51,48 as in the turnover report.
        caso("drinks", "SELECT CODPRO, QUANT, VALOR FROM SP_REL_BEBIDAS_FUMO(1, " + sempre + ")", "25|12|51,48; 26|6|209,4");
        caso("each register its series", "SELECT NFCE_SERIE, NFCE_NUMERO FROM CAIXA WHERE COD_EMP = 1 ORDER BY COD_CAI", "1|0; 2|0");
    }
    void fiscal() {
        // Runs before every row, so numbering starts with no notes present and `aNota` can only
        // mean one that the case created.
        loja.executa("DELETE FROM NOTA_FISCAL");
        confereCaso(loja.banco);
    }

    // Has its own columns: a change, the check that must notice it and a similar check that must
    // not. The checks are written as the end of a procedure's name with its arguments.
    void alteracoesExternas_data() {
        QTest::addColumn<QString>("mudanca");
        QTest::addColumn<QString>("atingido");
        QTest::addColumn<QString>("outro");
        const auto linha = [](const char* mudanca, const char* atingido, const char* outro) {
            QTest::newRow(mudanca) << mudanca << atingido << outro;
        };
        linha("UPDATE PRODUTO SET VALOR_PRO = 1 WHERE COD_PRO = 2", "PRO(2)", "PRO(3)");
        // A deleted product is noticed by the check on additions and removals, not by the one on
        // the product itself.
        linha("DELETE FROM PRODUTO WHERE COD_PRO = 54", "INCEXC_P1", "PRO(54)");
        // Stock tells changes ('U') from insertions and removals ('DI'), and the next row shows
        // that the latter are kept per company.
        linha("UPDATE ESTOQUE SET ESTOQUE = 1 WHERE COD_PRO = 2", "PRO_ESTOQUE('U', 1, 2)", "PRO_ESTOQUE('DI', 1, 2)");
        linha("DELETE FROM ESTOQUE WHERE COD_PRO = 2", "PRO_ESTOQUE('DI', 1, 0)", "PRO_ESTOQUE('DI', 2, 0)");
        linha("UPDATE EMPRESA SET RESP_EMP = 'X' WHERE COD_EMP = 2", "ALTERACA_EMPRESA(2)", "ALTERACA_EMPRESA(1)");
        linha("UPDATE CAIXA SET LINHA3 = 'X' WHERE COD_CAI = 2", "ALTERACAO_E3(1, 2)", "ALTERACAO_E3(1, 1)");
        linha("UPDATE PARAMETROS SET CIOT = 'X' WHERE COD_EMP = 2", "ALTERACAO_E3(2, 1)", "ALTERACAO_E3(1, 1)");
        linha("UPDATE MEIOS_PAGAMENTOS_ECF SET VALOR_PAGO = 1", "ALTERACAO_A2(1, 2, 7)", "ALTERACAO_A2(1, 2, 8)");
        linha("UPDATE TROCO_CARTAO_H2 SET VALOR = 1", "ALTERACAO_H2(1, 2, 30)", "ALTERACAO_H2(1, 1, 30)");
        linha("DELETE FROM TROCO_CARTAO_H2", "INCEXC_H2('2020-03-01', '2020-03-01')", "INCEXC_H2('2020-03-02', '2020-03-09')");
        linha("UPDATE ORCAMENTO SET TOTAL = 1", "ALTERACAO_D2(9, 1, 1)", "ALTERACAO_D2(1, 1, 2)");
        linha("UPDATE ITENS_ORCAMENTO SET QUANT = 1 WHERE ORDEM = 2", "ALTERACAO_D3(1, 2)", "ALTERACAO_D3(1, 1)");
        linha("DELETE FROM ORCAMENTO", "INCEXC_D1('2000-01-01', '2999-01-01')", "INCEXC_R01('2000-01-01', '2999-01-01')");
        linha("DELETE FROM VENDAS WHERE COD_VEN = 3", "INCEXC_R01('2000-01-01', '2999-01-01')", "INCEXC_D1('2000-01-01', '2999-01-01')");
        // The demonstration data is given a row for each of these two tables, with the keys that
        // the checks above ask about: company 1, register 2, codes 30 and 7. Without them the
        // updates would touch nothing and there would be no change to notice.
        loja.executa("INSERT INTO TROCO_CARTAO_H2 VALUES (1, 2, 30, 4, '2020-03-01', 5, '', '', '')");
        loja.executa(R"(INSERT INTO MEIOS_PAGAMENTOS_ECF (CODIGO, COD_EMP, COD_CAI, DATA, MEIO_PAGAMENTO, TIPO_DOCUMENTO, VALOR_PAGO)
                        VALUES (7, 1, 2, '2020-03-01', 'DINHEIRO', 'CUPOM FISCAL', 5))");
    }
    void alteracoesExternas() {
        QFETCH(QString, mudanca);
        QFETCH(QString, atingido);
        QFETCH(QString, outro);
        // The change and both checks share one transaction. The change itself answers nothing, so
        // two answers remain, for `atingido` and `outro`. The transaction ends with the call,
        // before the other connection touches the same rows.
        const auto depoisDaMudanca = [&](Banco& banco) {
            Transacao t(banco);
            return respostas(t, QString("%1; SELECT * FROM SP_VERIFICA_%2; SELECT * FROM SP_VERIFICA_%3").arg(mudanca, atingido, outro));
        };
        // The same change is no news when the shop's own connection makes it, and is reported when
        // the second connection does. In both cases the unrelated check stays at N.
        QCOMPARE(depoisDaMudanca(loja.banco), "N / N");
        QCOMPARE(depoisDaMudanca(estranho), "S / N");
    }

private:
    // Opens the same database with only the address given, so everything else keeps its default.
    // It must stay declared after `loja`: members are built in order, and the address is read from
    // it.
    Banco estranho{{.endereco = loja.conexao.endereco}};
};

// Runs without a display. The moc file has to be included below because the Q_OBJECT class is
// defined in this source file and not in a header.
QTEST_GUILESS_MAIN(TestEsquemaVendas)
#include "test_esquema_vendas.moc"
