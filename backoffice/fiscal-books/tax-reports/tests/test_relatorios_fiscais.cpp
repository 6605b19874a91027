/*
 * Prints the fiscal reports against a test database and compares the text on the paper. Some tests
 * start from a full month of bookkeeping through Escriturario, others from the common data or from
 * rows they write themselves. Within a test the SQL changes pile up, so each expected text depends
 * on the steps before it. A call to le prints the open report again and returns what follows the
 * given words. The official map is also tested on its own, with made-up rows and no database.
 */
#include "backoffice/fiscal-books/books/testing/mes_escriturado.h"
#include "backoffice/fiscal-books/tax-reports/mapa_oficial.h"
#include "core/reports/testing/leitor_de_relatorios.h"
#include "core/tax/book-record/registro_do_livro.h"
#include "platform/base/caminhos.h"

namespace {

// Writes a record with a single line, dated today. The record takes its total from that line, so
// the two agree.
void lanca(Livro livro, int numero, const QString& situacao, const Linha& linha) {
    Tabela linhas;
    linhas.acrescenta(linha);
    escreve([&](Transacao& t) {
        gravaNoLivro(t, livro,
            {{"CODIGO_EMPRESA", 1}, {"DATA", QDate::currentDate()}, {"CODIFICACAO_FISCAL", "01"}, {"NUMERO_NOTA", numero},
                {"VALOR_TOTAL", linha["VALOR_TOTAL"]}, {"SITUACAO", situacao}},
            linhas);
    });
}

// Builds a row as mapaOficial expects it. The movement is 104,70 whatever the total, and the
// register number is 100 plus the map, so each map can be told apart on the paper.
Linha totalDoMapa(int mapa, const char* tipo, Currency valor, int aliquota = 0) {
    return {{"CODIGO", mapa}, {"CHECKOUT", 100 + mapa}, {"COO_FINAL", 55}, {"CONT_REDUCAO", 7}, {"CONT_CANCEL", 2}, {"MOVIMENTO", 104.70_c},
        {"TIPO_GRP", tipo}, {"ALIQUOTA_GRP", aliquota}, {"VALOR", valor}};
}

// Reads the month's reports, and keeps their paper.
struct Escriturario : LeitorDeRelatorios {
    // The month is written on construction, so a test can ask for a report at once.
    Escriturario() { mesFiscal::escritura(*this); }

    // The start date is set in the first period field of the window, and the end date is then
    // typed from there.
    void pedeNovembro(const QString& relatorio) {
        pede(relatorio);
        preenche(tela->membros<TPeriodo>().front()->inicio, "01112026");
        digita("30112026\n");
    }

    // Copies the paper printed last, so it must follow the print it is meant to keep.
    void guarda(const QString& nome) { gravaArquivo(artefato("books/" + nome + ".pdf"), leArquivo(impressos.arquivos().last())); }

    QString leEGuarda(const QString& nome, const QString& aPartirDe) {
        const QString papel = le(aPartirDe);
        guarda(nome);
        return papel;
    }
};

}  // namespace

class TesteDosRelatoriosFiscais : public QObject {
    Q_OBJECT

private slots:
    void osLivrosDoMesEAApuracaoConcordam() {
        Escriturario u;
        // The tax on purchases is 23,12 on 136,00 at 17% plus 71,75 on 1.025,00 at 7%, which makes
        // 94,87. On the sales side 997,00 and 19,00 make 1.016,00.
        const QString entradas = "1.161,00 1.161,00 94,87 0,00 0,00", total = "1.016,00 1.027,00 174,59 0,00 19,00";
        const QString saidas = "5102 997,00 1.027,00 174,59 0,00 0,00 5405 19,00 0,00 0,00 0,00 19,00";
        u.pedeNovembro("TFrmRelRegEntradas");
        VERIFICA_TEXTO(u.leEGuarda("entradas", "Outras"), "4711 1102 136,00 136,00 17,00 23,12 0,00 0,00 Total " + entradas);
        u.escolhe("Res. p/CFOP");
        QCOMPARE(u.leEGuarda("entradas-por-cfop", "Outras"), QString("1102 %1 Total %1").arg(entradas));
        u.escolhe("Res. p/NF");
        VERIFICA_TEXTO(u.leEGuarda("entradas-por-nota", "Outras"), "4711 " + entradas);
        u.pedeNovembro("TFrmRelRegSaidas");
        VERIFICA_TEXTO(u.leEGuarda("saidas", "Outras"), "101 103 5102 27,00 27,00 17,00 4,59 0,00 0,00");
        u.escolhe("Resumido");
        QCOMPARE(u.leEGuarda("saidas-por-cfop", "Outras"), saidas + " Total " + total);
        u.pedeNovembro("TFrmRelApuracaoICMS");
        // Built from the very texts the two books were checked against, so the assessment cannot
        // drift from them.
        QCOMPARE(
            u.leEGuarda("apuracao-icms", "Outras"), QString("ENTRADAS 1102 %1 TOTAL %1 SAÍDAS %2 TOTAL %3").arg(entradas, saidas, total));

        // A note that was never sent stands in the book alone, a purchase that was never finished not even there.
        sql("UPDATE NOTA_FISCAL SET PROTOCOLO_NFE = NULL WHERE COD_EMP = 2");
        sql("DELETE FROM REGISTRO_LIVRO_ENTRADAS");
        VERIFICA_TEXTO(u.le(), "Compras que faltam nos livros");
        sql("UPDATE PARAMETROS SET GERAR_SINTEGRA = 'N'");
        // Without the note's 970,00 the 997,00 under CFOP 5102 falls to 27,00, and its base drops
        // from 1.027,00 to the same 27,00.
        VERIFICA_TEXTO(u.le("SAÍDAS"), "5102 27,00 27,00 4,59 0,00 0,00 5405");
        VERIFICA_TEXTO(u.le(), "\"Gerar Sintegra\" está desmarcado");
    }

    void asNotasForaDosLivrosSaoNomeadas() {
        Escriturario u;
        u.pedeNovembro("TFrmRelApuracaoICMS");
        // The opening of the notice. The book's name and the numbers of the notes follow it.
        const QString faltam = "Notas que faltam nos livros, e aqui, até que se digitem em Contábil, Livros Fiscais, ";
        // The type of the note decides which book it is missed in, or whether it is missed at all.
        const auto notaDoTipo = [](int tipo) {
            sql("UPDATE NOTA_FISCAL SET TIPO_NOTA_FISCAL = :T WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 1", {{"T", tipo}});
        };
        // Typed by hand, the record does not know its note.
        sql("UPDATE REGISTRO_LIVRO_SAIDAS SET CODIGO_SAIDA = NULL WHERE CODIFICACAO_FISCAL = '55'");
        // The record still answers for the note without the link between them.
        QVERIFY(!u.le().contains("Notas que faltam"));
        // With no link the value has to match, so 907 leaves note 1 without a record.
        sql("UPDATE REGISTRO_LIVRO_SAIDAS SET VALOR_TOTAL = 907 WHERE CODIFICACAO_FISCAL = '55'");
        VERIFICA_TEXTO(u.leEGuarda("apuracao-com-avisos", ""), faltam + "Saídas: 1.");
        notaDoTipo(6);
        VERIFICA_TEXTO(u.le(), faltam + "Entradas: 1.");
        notaDoTipo(1);
        QVERIFY(!u.le().contains("Notas que faltam"));

        // So many that their numbers alone would fill more than a page.
        sql("INSERT INTO NOTA_FISCAL (COD_EMP, DATA_EMISSAO_NF, NUMERO_NOTA_NF, CODIFICACAO_FISCAL, TIPO_NOTA_FISCAL, PROTOCOLO_NFE) "
            "SELECT FIRST 2000 2, DATE '2026-11-09', 1000 + ROW_NUMBER() OVER (ORDER BY P.COD_PRO, Q.COD_PRO), '55', 4, '1' "
            "FROM PRODUTO P CROSS JOIN PRODUTO Q");
        // Note 1 is of type 1 by now and no longer named, so the numbers begin at 1001.
        VERIFICA_TEXTO(u.le(), faltam + "Saídas: 1001, 1002, 1003");
        // Of the 2000 notes, 1001 to 3000, the first 100 are named and the other 1900 just
        // counted.
        VERIFICA_TEXTO(u.le(), ", 1100 e mais 1900.");
    }

    // NF-e 2 is a customer's return, and the purchase brought its goods back into stock.
    void aCompraQueRepeteUmaDevolucaoNaoEstaNosLivros() {
        Escriturario u;
        sql("UPDATE NOTA_FISCAL SET STATUS_CANCELADO = NULL, TIPO_NOTA_FISCAL = 7 WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 2");
        // The purchase now bears the key of NF-e 2, and its record the number and the value of
        // that note.
        sql("UPDATE ENTRADAS SET CHAVE_NFE = :C WHERE COD_EMP = 2", {{"C", QString("NFe" + mesFiscal::chave(55, 2))}});
        sql("UPDATE REGISTRO_LIVRO_ENTRADAS SET CODIFICACAO_FISCAL = '55', NUMERO_NOTA = 2, VALOR_TOTAL = 42");
        u.pedeNovembro("TFrmRelRegEntradas");
        // The purchase must be gone from each layout, not just from the detailed one.
        for (const char* tipo : {"Detalhado", "Res. p/CFOP", "Res. p/NF"}) {
            u.escolhe(tipo);
            QVERIFY(!u.le().contains("1.161,00"));
        }
        // The note itself was never entered in them.
        u.pedeNovembro("TFrmRelApuracaoICMS");
        VERIFICA_TEXTO(u.le(), "Livros Fiscais, Entradas: 2.");
        sql("DELETE FROM REGISTRO_LIVRO_ENTRADAS");
        // Even without its record the purchase is not reported, since the note of return stands
        // for it.
        QVERIFY(!u.le().contains("Compras que faltam"));
    }

    void oMapaDoMesNoPapel() {
        Escriturario u;
        u.pedeNovembro("TFrmRelResumoMapa");
        // The 46,00 are 27,00 taxed and 19,00 under ST; the base takes the taxed part alone.
        QCOMPARE(u.leEGuarda("resumo-por-aliquota", "VALOR BRUTO"), "46,00 VALOR CONTÁBIL 46,00 BASE ICMS 27,00");
        u.pedeNovembro("TFrmRelMapaDetalhado");
        QCOMPARE(u.leEGuarda("mapa-detalhado", "TOTAL"), "46,00");
        u.pede("TFrmRelMapaResumo");
        // Each line break ends a field, in the order date, number, person, function. The names are
        // typed in small letters and printed in capitals.
        u.digita("10112026\n12\nana lima\ngerente\n");
        u.clica("Imprimir");
        u.guarda("mapa-oficial");
        // After the number and date comes the line of the map, with 27,00 at 17% giving 4,59. The
        // seven totals follow, and the columns without amounts show 0,00.
        QCOMPARE(u.impressos.ultimo(),
            "000012 10/11/2026 001 000103 000058 000000 49,00 49,00 19,00 27,00 17,00 4,59 49,00 0,00 49,00 0,00 19,00 27,00 4,59 "
            "ANA LIMA GERENTE");
        // The confirmation is the one message, so no field was refused.
        QCOMPARE(u.mensagens(), QStringList{"Confirma a Impressão?"});

        // Every map gets a surcharge of 2,15 and a non-fiscal 150,00, and the three closing values
        // must stay as they were.
        for (const Linha& grupo : {Linha{{"G", 92}, {"T", "ACR"}, {"V", 2.15_c}}, {{"G", 93}, {"T", "ONF"}, {"V", 150}}}) {
            sql("INSERT INTO GRUPO_ICMS (COD_GRP, NOME_GRP, TIPO_GRP) VALUES (:G, :T, :T)", grupo);
            sql("INSERT INTO ITENS_MAPA_RESUMO (CODIGO, COD_GRP, COD_EMP, INDICE_R03, VALOR) SELECT CODIGO, :G, 2, :T, :V FROM MAPA_RESUMO",
                grupo);
        }
        u.pedeNovembro("TFrmRelResumoMapa");
        QCOMPARE(u.le("VALOR BRUTO"), "46,00 VALOR CONTÁBIL 46,00 BASE ICMS 27,00");
    }

    void aReceitaDoMesTemANotaDigitadaUmaVez() {
        Escriturario u;
        // With these two products exempt, each sale falls on a known side of the report.
        sql("UPDATE PRODUTO SET ISENTO_PIS_COFINS_PRO = IIF(COD_PRO IN (21, 27), 'S', 'N')");
        u.pedeNovembro("TFrmApuracaoPisCofins");
        // The counter sold 45,84 of taxed goods, and NF-e 1 another 950,00.
        VERIFICA_TEXTO(u.leEGuarda("apuracao-pis-cofins", "SAÍDAS"), "Isentas: R$ 49,06 Tributadas R$ 995,84");
        // Once the notes belong to a sale their goods already count there, so the 950,00 leave the
        // taxed sales.
        sql("UPDATE NOTA_FISCAL SET COD_VENDA = (SELECT MAX(COD_VEN) FROM VENDAS) WHERE COD_EMP = 2");
        VERIFICA_TEXTO(u.le("SAÍDAS"), "Tributadas R$ 45,84");
        // In Lucro Presumido what came in is no credit.
        VERIFICA_TEXTO(u.le(), "Isentas: R$ 1.161,00 Tributadas R$ 0,00");
        sql("UPDATE NOTA_FISCAL SET TIPO_EMP = 1 WHERE COD_EMP = 2");  // it was in Lucro Real that month
        sql("UPDATE ITENS_ENTRADA SET VALOR_SUB_TRIBUTARIA = 20, VALOR_TOTAL = VALOR_TOTAL + 20 WHERE COD_EMP = 2");  // no credit either
        // The 20,00 added to each item for tax substitution stay out, so the base is still
        // 1.161,00.
        VERIFICA_TEXTO(u.le(), "Isentas: R$ 0,00 Tributadas R$ 1.161,00");
        // A bonus gives no credit. Goods without a CFOP do.
        sql("UPDATE ITENS_ENTRADA SET COD_CFOP = IIF(COD_PRO = 12, 1910, NULL) WHERE COD_EMP = 2");
        // Product 12, now a bonus, accounts for the 136,00. The other 1.025,00 remain a credit
        // without a CFOP.
        VERIFICA_TEXTO(u.le(), "Isentas: R$ 136,00 Tributadas R$ 1.025,00");

        // NF-e 2 gives back 42,00, to a supplier or from a customer, and NF-e 3 reverses the first: 16,00.
        sql("UPDATE NOTA_FISCAL SET STATUS_CANCELADO = NULL, TIPO_NOTA_FISCAL = 3 WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 2");
        // As a return to a supplier, the note takes its 42,00 off the credit: 1.025,00 less 42,00
        // is 983,00.
        VERIFICA_TEXTO(u.le(), "Isentas: R$ 136,00 Tributadas R$ 983,00");
        sql("UPDATE NOTA_FISCAL SET TIPO_NOTA_FISCAL = 7 WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 2");
        // The goods came in with that note, or with one of the customer's own, which alone is a credit.
        sql("UPDATE ITENS_ENTRADA SET COD_CFOP = 1202 WHERE COD_EMP = 2 AND COD_PRO = 1");
        // The purchase now has the same total as NF-e 2, so number and key are left to decide
        // whether they are one return.
        sql("UPDATE ENTRADAS SET TOTAL_ENT = 42 WHERE COD_EMP = 2");
        const char semCredito[] = "Isentas: R$ 1.161,00 Tributadas R$ 0,00", comCredito[] = "Isentas: R$ 136,00 Tributadas R$ 1.025,00";
        // Number and key of the purchase, then the expected text. Without a key the number
        // decides, leading zeros aside: 0002 is NF-e 2 and gives no credit, 4711 is the customer's
        // own note and does. With a key the number no longer matters: the key of NF-e 2 denies the
        // credit under 4711, and the key of another note grants it under 2.
        const std::tuple<const char*, Valor, const char*> devolucoes[] = {{"0002", {}, semCredito}, {"4711", {}, comCredito},
            {"4711", QString("NFe" + mesFiscal::chave(55, 2)), semCredito}, {"2", QString("NFe" + mesFiscal::chave(55, 88)), comCredito}};
        for (const auto& [numero, chave, entradas] : devolucoes) {
            sql("UPDATE ENTRADAS SET NUMNF_ENT = :N, CHAVE_NFE = :C WHERE COD_EMP = 2", {{"N", numero}, {"C", chave}});
            VERIFICA_TEXTO(u.le(), entradas);
        }
        sql("UPDATE NOTA_FISCAL SET STATUS_INUTILIZADO = NULL, TIPO_NOTA_FISCAL = 6, CHAVE_NFE_ESTORNO = :C "
            "WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 3",
            {{"C", QString("NFe" + mesFiscal::chave(55, 1))}});
        // Sales of 45,84 less the return of 42,00 and the reversal of 16,00 come to -12,16.
        VERIFICA_TEXTO(u.le("SAÍDAS"), "Tributadas -R$ 12,16");
        // A reversal that was typed refers to the note instead.
        sql("UPDATE NOTA_FISCAL SET CHAVE_NFE_ESTORNO = NULL WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 3");
        // The key is stored here without the NFe prefix it has in the note's own column, and must
        // be matched all the same.
        sql("INSERT INTO NOTA_FISCAL_REF (COD_NF, COD_EMP, CHAVE) SELECT COD_NF, 2, :C FROM NOTA_FISCAL "
            "WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 3",
            {{"C", mesFiscal::chave(55, 1)}});
        VERIFICA_TEXTO(u.le("SAÍDAS"), "Tributadas -R$ 12,16");
        sql("UPDATE NOTA_FISCAL SET TIPO_NOTA_FISCAL = 4 WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 1");
        // With note 1 of type 4 the reversal takes nothing off any more, which leaves 45,84 less
        // 42,00.
        VERIFICA_TEXTO(u.le("SAÍDAS"), "Tributadas R$ 3,84");

        u.pedeNovembro("TFrmRelPisCofins");
        // 36,90 and 12,16 make the 49,06 that the assessment showed as exempt sales.
        QCOMPARE(u.leEGuarda("isentas-pis-cofins", "Total"), "BEBIDAS 36,90 HORTIFRUTI 12,16 Total: 49,06");
    }

    void livrosEApuracaoConcordamSemAsCanceladas() {
        LeitorDeRelatorios u;
        // The value splits into a base of 1.025,00, 100,00 exempt and 36,00 of others, and 7% of
        // the base is 71,75.
        const Linha compra{{"CFOP", 1102}, {"VALOR_TOTAL", 1161}, {"BASE_CALCULO", 1025}, {"ALIQUOTA", 7}, {"VALOR_ICMS", 71.75_c},
            {"ISENTA_NAO_TRIBUTADA", 100}, {"OUTRAS", 36}};
        // Each book gets one valid record and one cancelled record, marked S, whose amounts must
        // not reach any total.
        lanca(Livro::Entradas, 11, "N", compra);
        lanca(Livro::Entradas, 12, "S", compra);
        // The base is larger than the total here, which shows that the reports print what was
        // recorded and do not work it out again.
        lanca(Livro::Saidas, 21, "N", {{"CFOP", 5102}, {"VALOR_TOTAL", 970}, {"BASE_CALCULO", 1000}, {"VALOR_ICMS", 170}});
        lanca(Livro::Saidas, 22, "S", {{"CFOP", 5405}, {"VALOR_TOTAL", 19}, {"OUTRAS", 19}});
        const QString entradas = "1.161,00 1.025,00 71,75 100,00 36,00", saidas = "970,00 1.000,00 170,00 0,00 0,00";

        u.pede("TFrmRelRegEntradas");
        VERIFICA_TEXTO(u.le(), "11 1102 1.161,00 1.025,00 7,00 71,75 100,00 36,00");
        u.escolhe("Res. p/NF");
        // The cancelled note 12 keeps its line, with zeros, and the total is that of note 11
        // alone.
        VERIFICA_TEXTO(u.le(), " 12 0,00 0,00 0,00 0,00 0,00 Total " + entradas);
        u.pede("TFrmRelRegSaidas");
        u.escolhe("Resumido");
        // CFOP 5405 occurs in the cancelled note alone, so it does not appear at all.
        QCOMPARE(u.le("Outras"), "5102 " + saidas + " Total " + saidas);
        u.pede("TFrmRelApuracaoICMS");
        QCOMPARE(u.le("Outras"), QString("ENTRADAS 1102 %1 TOTAL %1 SAÍDAS 5102 %2 TOTAL %2").arg(entradas, saidas));
    }

    void pisECofinsAPagar() {
        LeitorDeRelatorios u;
        // Sets the rates the expected amounts rest on: 475,00 at 1,65 and 7,6 gives 7,84 and
        // 36,10.
        sql("UPDATE PARAMETROS SET ALIQUOTA_PIS = 1.65, ALIQUOTA_COFINS = 7.6");
        sql("UPDATE PRODUTO SET ISENTO_PIS_COFINS_PRO = IIF(COD_PRO IN (1, 21), 'S', 'N')");
        u.pede("TFrmApuracaoPisCofins");
        VERIFICA_TEXTO(u.le(), "ENTRADAS Isentas: R$ 1.025,00 Tributadas R$ 475,00 Pis: R$ 7,84 Cofins R$ 36,10 FRETES");
        // Product 21 was sold only in the cancelled sale.
        VERIFICA_TEXTO(
            u.le(), "Isentas: R$ 55,80 Tributadas R$ 677,23 Pis: R$ 11,17 Cofins R$ 51,47 RESULTADO Pis: R$ 3,34 Cofins R$ 15,37");
        u.pede("TFrmRelPisCofins");
        // The same 55,80 that the assessment gives as exempt sales.
        QCOMPARE(u.le("Total:"), "55,80");
        // Changes the origin from the sales to the items of the invoices, which have a total of
        // their own.
        u.escolhe("NOTA FISCAL");
        QCOMPARE(u.le("Total:"), "558,00");
    }

    void registroDoMesPelaChave() {
        LeitorDeRelatorios u;
        // An access key has 44 digits: two for the state, four for year and month, and here 38 to
        // fill it up.
        const QString desteMes = "32" + QDate::currentDate().toString("yyMM") + QString(38, '1');
        sql("UPDATE VENDAS SET NFCE_SERIE = 1, NFCE_NUM = 40 + COD_VEN, CHAVE_NFCE = :C WHERE COD_VEN IN (6, 8)", {{"C", desteMes}});
        // This key is of January 2001 though the sale is dated today, so the report must go by the
        // month in the key and leave the sale out.
        sql("UPDATE VENDAS SET NFCE_NUM = 9, CHAVE_NFCE = '320101' || LPAD('', 38, '1'), DATA_VEN = CURRENT_DATE WHERE COD_VEN = 2");
        u.pede("TFrmRelEntradaSaida");
        // The two totals differ by the 19,00 of cancelled documents.
        QCOMPARE(u.le("TOTAIS"), "Total nao canceladas 38,00 Total incluindo canceladas 57,00");
        VERIFICA_TEXTO(u.le(), "F (NFCe), N (NFe)");
        QVERIFY(!u.le().contains("E-3"));
        // Document E-3, absent just above, appears once this option is chosen.
        u.escolhe("Orçamento");
        VERIFICA_TEXTO(u.le(), "Documento: Todos");
        VERIFICA_TEXTO(u.le(), "E-3");
    }

    void cadaVendaContaUmaVezNoRegistro() {
        LeitorDeRelatorios u;
        // Sale 3 was invoiced and sale 8 copied; coupon 9 was copied as a coupon, and the invoice of sale 10 is voided.
        sql("UPDATE VENDAS SET DATA_VEN = IIF(COD_VEN IN (3, 8, 9, 10), CURRENT_DATE, CURRENT_DATE - 70), "
            "COD_NF = DECODE(COD_VEN, 3, 2, 10, 1), CUPOM_FISCAL_VEN = IIF(COD_VEN = 9, 79, 0)");
        // Ties sale 8 to note 3 and coupon 9 to note 4.
        sql("INSERT INTO NOTA_FISCAL_CF (COD_NF, COD_VEN) SELECT COD_VEN - 5, COD_VEN FROM VENDAS WHERE COD_VEN IN (8, 9)");
        // Note 5 brings goods back.
        sql("UPDATE NOTA_FISCAL SET VALOR_TOTAL_NF = 30 + COD_NF, TIPO_NOTA_FISCAL = DECODE(COD_NF, 4, 1, 5, 7, 0)");
        u.pede("TFrmRelEntradaSaida");
        u.escolhe("Orçamento");
        // Sales 9 and 10 count by their own totals, as note 4 just copies a coupon and note 1 is
        // voided. Sales 3 and 8 count through notes 2 and 3, worth 32 and 33.
        const Currency vendas = sql("SELECT SUM(TOTAL_VEN) V FROM VENDAS WHERE COD_VEN IN (9, 10)")["V"].moeda(), notas = 32 + 33;
        VERIFICA_TEXTO(u.le("TOTAIS"), "Total nao canceladas " + Currency(vendas + notas).formata());
        // The voided note 1 adds its 31 here.
        VERIFICA_TEXTO(u.le("TOTAIS"), "Total incluindo canceladas " + Currency(vendas + notas + 31).formata());
        QVERIFY(!u.le().contains("E-5"));
    }

    void mapaOficialNaoEscreveUmMapaSobreOutro() {
        Tabela totais;
        // Map 1 has DES and CAN, which share a column. Map 2 has two rates and an NT, so both maps
        // need more than one line.
        for (const Linha& total : {totalDoMapa(1, "DES", 5.98_c), totalDoMapa(1, "CAN", 44.90_c), totalDoMapa(1, "ST", 17.10_c),
                 totalDoMapa(2, "TRI", 25.11_c, 7), totalDoMapa(2, "TRI", 30, 17), totalDoMapa(2, "NT", 11.61_c)})
            totais.acrescenta(total);
        // Reads `totais` at each call, so rows added later are printed too. Runs of blanks are
        // reduced to one, which leaves the order of the values to compare but not their exact
        // columns.
        const auto linhas = [&] {
            QStringList impressas =
                QString::fromLatin1(livros::mapaOficial({QDate(2026, 11, 10), "12", "ANA", "GERENTE"}, totais).emEscP()).split("\r\n");
            for (QString& linha : impressas) linha = linha.simplified();
            return impressas;
        };
        QCOMPARE(linhas().mid(8, 4), QStringList({"101 000055 000007 000002 104,70 44,90 53,82 17,10", "5,98",
                                         "102 000055 000007 000002 104,70 104,70 25,11 7,00 1,76", "11,61 30,00 17,00 5,10"}));
        QCOMPARE(linhas().at(75), "209,40 50,88 158,52 11,61 17,10 55,11 6,86");
        // Adds 67 maps of one line each. With the 5 lines already taken they exceed the 67 lines
        // of a page.
        for (int mapa = 3; mapa < 70; ++mapa) totais.acrescenta(totalDoMapa(mapa, "ST", 1));
        // The first page leaves its line of totals empty, since another page follows.
        QCOMPARE(linhas().at(75), "");
        // The number of the form stands once on each of the two pages.
        QCOMPARE(linhas().filter("000012").size(), 2);
    }

    void notasSeuResumoESuaExportacao() {
        LeitorDeRelatorios u;
        // The text holds the field separator and a line break, the characters that could spoil the
        // exported file.
        sql("UPDATE NOTA_FISCAL SET COD_TRA = 2, VALOR_FRETE_NF = 20, INF_COMPL_NF = :T WHERE COD_NF = 3", {{"T", "A|B\r\nC"}});
        // Notes are cancelled through two different columns, and both must keep a note out of the
        // listing.
        sql("UPDATE NOTA_FISCAL SET CANCELADA_NF = 'S' WHERE COD_NF IN (2, 5)");
        sql("UPDATE NOTA_FISCAL SET STATUS_CANCELADO = 'S' WHERE COD_NF = 4");
        u.pede("TFrmRelNF");
        QCOMPARE(u.le("Notas :"), sql("SELECT VALOR_TOTAL_NF V FROM NOTA_FISCAL WHERE COD_NF = 3")["V"].moeda().formata());

        u.clica("Gerar TXT de notas e itens");
        // The first line of the message is its text; the names of the files follow, notes before
        // items.
        const QStringList arquivos = u.mensagem().split('\n').mid(1);
        const QStringList notas = QString::fromLatin1(leArquivo(arquivos.at(0))).split("\r\n", Qt::SkipEmptyParts);
        // All five notes are exported, the cancelled ones among them.
        QCOMPARE(notas.size(), 5);
        // One field for each column of the query. A separator left in the text would add another.
        QCOMPARE(notas[2].split('|').size(), 38);
        // The bar, the carriage return and the line feed each became a blank.
        QCOMPARE(notas[2].section('|', 11, 11) + '/' + notas[2].section('|', -1), "20/A B  C");
        // 27 separators stand between the 28 columns of the items.
        QCOMPARE(leArquivo(arquivos.at(1)).split('\n').first().count('|'), 27);

        u.pede("TFrmConsNFCFOP");
        u.clica("OK");
        Currency total;
        for (const Linha& cfop : u.tela->membros<TDBGrid>().front()->linhas()) total += cfop["TOTAL"].moeda();
        // The freight of 20 was set without touching the stored total, so the summary by CFOP must
        // exceed that total by 20.
        QCOMPARE(total, sql("SELECT VALOR_TOTAL_NF V FROM NOTA_FISCAL WHERE COD_NF = 3")["V"].moeda() + 20);  // the only one in force
    }
};

QTEST_MAIN(TesteDosRelatoriosFiscais)
#include "test_relatorios_fiscais.moc"
