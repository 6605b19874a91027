/*
 * Drives the Sintegra window by keyboard and clicks, then reads the written file back by column.
 * Contador books a month, opens the window and types November 2026; a test then alters data by
 * SQL, generates, and compares fields, messages and observations. The record boxes start ticked
 * and inverte toggles them, so a test must keep track of their state across its own runs. R74 is
 * switched off wherever the month has no inventory, as the window would refuse to start.
 */
#include <QTextDocument>

#include "backoffice/fiscal-books/books/geracao_das_saidas.h"
#include "backoffice/fiscal-books/books/testing/mes_escriturado.h"
#include "core/forms/testing/escolhe_arquivo.h"
#include "core/tax/book-record/registro_do_livro.h"
#include "fiscal/sintegra/testing/sintegra_leitor.h"
#include "platform/base/caminhos.h"
#include "platform/base/lista_threads.h"
#include "platform/base/texto.h"

namespace {

const QString sucesso = "Arquivo Criado com Êxito";

struct Contador : Usuario {
    TForm* tela = nullptr;
    QString arquivo = estacao.filePath("sintegra.txt");

    Contador() {
        // The month is booked before the window opens and before a test changes it by SQL.
        mesFiscal::escritura(*this);
        tela = abre("TFrmSintegra");
        digita("01112026\n30112026\n");
    }

    // By their place: 50, 54, 60M, 60A, 60D, 60I, 60R, 61, 61R, 70, 74, 75, cancelled items.
    enum Caixa { R60M = 2, R60A, R60D, R60I, R74 = 10, Cancelados = 12 };
    // Toggles, so a second call restores the box. The numbers in Caixa follow the order in which
    // the window declares its check boxes: a new one in between shifts those after it.
    void inverte(Caixa caixa) {
        tela->membros<TCheckBox>()[caixa]->controle()->setFocus();
        tecla(Key_Space);
    }

    // The answer to the dialog is set up before the click, because the click doesn't return while
    // the dialog is open. The lambda copies cancela, as it runs later.
    void pede(bool cancela = false) {
        na("Salvar", [=, this] { cancela ? tecla(Key_Escape) : escolheArquivo(*this, arquivo); });
        clica("OK");
    }

    // Gathers messages until one tells of success or failure, for at most 120 seconds, and returns
    // them joined by line breaks. A comparison with sucesso alone thus also proves that no other
    // message came.
    QString gera() {
        pede();
        QStringList ditas;
        const auto terminou = [&] { return (ditas << mensagens()).join('\n').contains(QRegularExpression("Êxito|não foi gerado")); };
        return QTest::qWaitFor(terminou, 120'000) ? ditas.join('\n') : "no end";
    }

    QString falhas() const { return falhasDoSintegra(leArquivo(arquivo)).join('\n'); }

    // Of each line of that type, the fields at these positions and widths, without their filling.
    QString campos(const QString& tipo, const std::vector<std::pair<int, int>>& lugares) const {
        QStringList linhas;
        for (const QString& linha : de1252(leArquivo(arquivo)).split("\r\n")) {
            QStringList valores;
            // Positions count from 1, as in the record layout. Leading zeros go, so 0000000102500
            // reads 102500, but a field of zeros keeps one 0, because the pattern wants a
            // character after them.
            for (const auto& [posicao, tamanho] : lugares)
                valores << linha.mid(posicao - 1, tamanho).trimmed().remove(QRegularExpression("^0+(?=.)"));
            // The type is a plain prefix: "60" takes all its subtypes, and "61 " needs its blank
            // to leave out 61R.
            if (linha.startsWith(tipo)) linhas << valores.join(' ');
        }
        return linhas.join('|');
    }
};

}  // namespace

class TesteDoSintegra : public QObject {
    Q_OBJECT

private slots:
    void oMesDaLoja() {
        Contador u;
        // Record 74 is still ticked and the month has no inventory, so the run is refused before
        // the file dialog.
        u.clica("OK");
        QCOMPARE(u.mensagem(), u"Não existe Inventário Gerando no dia 30/11/2026");
        u.inverte(u.R74);
        // A surcharge lies in its tax total too.
        sql("INSERT INTO GRUPO_ICMS (COD_GRP, NOME_GRP, TIPO_GRP) VALUES (92, 'ACRESCIMOS', 'ACR')");
        sql("INSERT INTO ITENS_MAPA_RESUMO (CODIGO, COD_GRP, COD_EMP, INDICE_R03, VALOR) SELECT CODIGO, 92, 2, 'AT', 2.15 FROM "
            "MAPA_RESUMO");
        u.arquivo = artefato("sintegra/retaguarda.txt");
        QCOMPARE(u.gera(), sucesso);
        mesFiscal::fotografaNosLivros(u, "sintegra");
        QCOMPARE(u.falhas(), "");
        // The period, 20261101 to 20261130, and then 331, whose last two digits are the nature 3
        // the window starts with and the purpose 1.
        QCOMPARE(u.campos("10", {{108, 19}}), "2026110120261130331");
        // Amounts are in cents and rates in hundredths of a percent: 102500 at 700 gives 7175, and
        // 13600 at 1700 gives 2312. Note 4711 has two rates and so two lines.
        QCOMPARE(u.campos("50", {{46, 6}, {52, 5}, {57, 13}, {70, 13}, {83, 13}, {122, 5}}).section('|', 0, 2),
            "4711 1102T 102500 102500 7175 700N|4711 1102T 13600 13600 2312 1700N|1 5102P 97000 100000 17000 1700N");
        // Five lines in all: the three above are normal, and the two marked S are cancelled notes.
        QCOMPARE(u.campos("50", {{126, 1}}), "N|N|N|S|S");
        QStringList itens = u.campos("54", {{22, 6}, {38, 14}, {52, 11}, {63, 12}, {75, 12}}).split('|');
        // Sorted, so the test doesn't depend on the order of the items. The two items of 4711,
        // 102500 and 13600, match its two lines of record 50.
        itens.sort();
        QCOMPARE(itens.join('|'), "1 12 100000 100000 0|4711 1 50000 102500 0|4711 12 20000 13600 0");
        // First and last coupon, two counters, the day's sales and the grand total. The 4600 is
        // the sum of the two 60A lines below, 1900 and 2700.
        QCOMPARE(u.campos("60M", {{37, 6}, {43, 6}, {49, 6}, {55, 3}, {58, 16}, {74, 16}}), "101 103 58 2 4600 804900");
        QCOMPARE(u.campos("60A", {{32, 4}, {36, 12}}), "F 1900|1700 2700");
        // Product 12 sold 3 units for 27.00, and 17% of that is the 459 at the end. Product 21
        // falls under F, with neither base nor tax.
        QCOMPARE(
            u.campos("60D", {{32, 14}, {46, 13}, {59, 16}, {75, 16}, {91, 4}, {95, 13}}), "12 3000 2700 2700 1700 459|21 2000 1900 0 F 0");
        QCOMPARE(u.campos("60I", {{34, 6}, {70, 13}, {99, 12}}), "101 2700 459|102 1900 0");
        QCOMPARE(u.campos("60R", {{4, 6}, {37, 16}, {53, 16}}), "112026 2700 2700|112026 1900 1900");
        // Product 12 is in both the invoices and the coupons, yet has one line.
        QCOMPARE(u.campos("75", {{19, 14}}), "1|12|21");
        QCOMPARE(u.campos("90", {{31, 95}, {126, 3}}), "50000000055400000003600000000975000000039900000023 1");
        // The file ends with the last line's own 1: no line break follows it.
        QVERIFY(leArquivo(u.arquivo).endsWith(" 1"));
    }

    void ipiDosItensComoNoLivro() {
        Contador u;
        const QString daCompra = " AND COD_ENT = (SELECT COD_ENT FROM ENTRADAS WHERE NUMNF_ENT = '4711' AND COD_EMP = 2)";
        // The discount is added back before the rate applies: 1000 + 25 = 1025, and 4% of it is
        // the 4100 expected below.
        sql("UPDATE ITENS_ENTRADA SET PERC_IPI = 4, VALOR_DESCONTO = 25, VALOR_TOTAL = 1000 WHERE COD_PRO = 1" + daCompra);
        // Here the stored amount is what must come out, as 730.
        sql("UPDATE ITENS_ENTRADA SET VALOR_IPI = 7.30 WHERE COD_PRO = 12" + daCompra);
        sql("UPDATE ITENS_NOTA_FISCAL SET ALIQ_IPI = 10, VALOR_IPI = 97 WHERE COD_EMP = 2");  // on the value less its discount
        u.inverte(u.R74);
        QCOMPARE(u.gera(), sucesso);
        QStringList itens = u.campos("54", {{22, 6}, {38, 14}, {111, 12}}).split('|');
        itens.sort();
        QCOMPARE(itens.join('|'), "1 12 9700|4711 1 4100|4711 12 730");
    }

    void soOQueAAutoridadeTemComoReal() {
        Contador u;
        u.inverte(u.R74);
        const auto notas = [&] { return u.campos("50", {{46, 6}, {52, 5}}) + ' ' + u.campos("54", {{22, 6}}); };
        // gera empties the memo at the start, so this holds the observations of the latest run
        // only.
        const auto observacoes = [&] { return u.tela->membros<TMemo>()[0]->texto(); };
        // Without its protocol, note 1 must be missing from both 50 and 54, and one observation
        // says so. Notes 2 and 3 stay.
        sql("UPDATE NOTA_FISCAL SET PROTOCOLO_NFE = NULL WHERE COD_EMP = 2 AND NUMERO_NOTA_NF = 1");
        QCOMPARE(u.gera(), sucesso);
        QCOMPARE(notas(), "4711 1102T|4711 1102T|2 5102P|3 5102P 4711|4711");
        QCOMPARE(observacoes(), "Nota fiscal 1, série 1, ficou fora do arquivo: não foi transmitida.");

        // All notes have a protocol again, but their AMBIENTE differs from the 'P' in PARAMETROS,
        // so just the purchase lines remain.
        sql("UPDATE NOTA_FISCAL SET PROTOCOLO_NFE = '332260000000001', AMBIENTE = 'H' WHERE COD_EMP = 2");
        sql("UPDATE PARAMETROS SET AMBIENTE_DANFE = 'P', GERAR_SINTEGRA = 'N'");
        QCOMPARE(u.gera(), sucesso);
        QCOMPARE(notas(), "4711 1102T|4711 1102T 4711|4711");
        VERIFICA_TEXTO(observacoes(), "\"Gerar Sintegra\" está desmarcado");

        sql("UPDATE PARAMETROS SET GERAR_SINTEGRA = 'S'");
        // With the purchases gone from the book, the observation has to name the entry by its
        // code.
        sql("DELETE FROM REGISTRO_LIVRO_ENTRADAS");
        QCOMPARE(u.gera(), sucesso);
        VERIFICA_TEXTO(observacoes(), "\"Finalizar\": entrada " + sql("SELECT COD_ENT FROM ENTRADAS WHERE COD_EMP = 2")["COD_ENT"].texto());
    }

    void canceladosOutrosSerieDFreteEInventario() {
        Contador u;
        // Two units of product 4 at 6.25 give the line N 1250 in 60A further down.
        sql("UPDATE PRODUTO SET ICMS_CF_EST = 8 WHERE COD_PRO = 4");
        sql("UPDATE PRODUTO SET VALOR_PRO = 6.25 WHERE COD_PRO IN (4, 11)");
        // No coupon number: the observation "sem COO" names this sale. Its cancelled item is the
        // CANC line of 60R, with a quantity of 7000 for 7 units.
        const int semCupom = mesFiscal::vende(u.banco, {}, {{4, 2}, {.produto = 12, .quantidade = 7, .cancelado = true}});
        mesFiscal::vende(u.banco, {{"CUPOM_FISCAL_VEN", 900}, {"DATA_VEN", QDate(2026, 11, 11)}}, {{5, 1}});  // a day without map
        // Notes 71 to 73 fall on the 21st to the 23rd with 1, 2 and 3 units of product 11. As 73
        // is cancelled, 61R totals 3 units and 3 x 6.25 = 18.75.
        for (const int numero : {71, 72, 73})
            mesFiscal::vende(u.banco,
                {{"CODIFICACAO_FISCAL", "02"}, {"SERIE_NOTA_FISCAL", "D"}, {"NUMERO_NOTA_FISCAL", numero},
                    {"DATA_VEN", QDate(2026, 11, numero - 50)}, {"CANCELADA_VEN", int(numero == 73)}},
                {{11, numero - 70}});
        escreve([](Transacao& t) {
            livros::geraSaidasDaSerieD(t, mesFiscal::empresa, mesFiscal::inicio, mesFiscal::fim);
            Linha nota{{"CODIGO_EMPRESA", 2}, {"DATA", QDate(2026, 11, 2)}, {"CNPJ", "11222333000181"}, {"INSCRICAO", ""}, {"UF", "ES"},
                {"CODIFICACAO_FISCAL", "01"}, {"SERIE_NOTA", "1"}, {"NUMERO_NOTA", 987654321}, {"VALOR_TOTAL", 0}};
            gravaNoLivro(t, Livro::Saidas, nota,
                {{{"CFOP", 5929}, {"VALOR_TOTAL", 30}, {"ALIQUOTA", 17}}, {{"CFOP", 5929}, {"VALOR_TOTAL", 5}, {"ALIQUOTA", 7}}});
            gravaNoLivro(
                t, Livro::Entradas, nota.junta({{"CODIFICACAO_FISCAL", "08"}, {"CIF_FOB", -1}}), {{{"CFOP", 1353}, {"VALOR_TOTAL", 80}}});
            const Linha inventario = t.insere("INVENTARIO_ESTOQUE", {{"COD_EMP", 2}, {"DATA_INVENTARIO", mesFiscal::fim}});
            // At a cost of 2.50, product 2 comes to 10.00 and product 10 to 7.50. Product 9 has a
            // negative stock and must appear only in the observations.
            for (const auto& [produto, quantidade] : {std::pair{2, 4}, {10, 3}, {9, -1}})
                t.insere("ITENS_INVENTARIO_ESTOQUE",
                    Linha{{"COD_EMP", 2}, {"COD_PRO", produto}, {"QUANT", quantidade}, {"CUSTO", 2.5_c}}.junta(inventario));
        });
        u.arquivo = artefato("sintegra/retaguarda-todos-os-registros.txt");
        QCOMPARE(u.gera(), sucesso);
        QCOMPARE(u.falhas(), "");
        QCOMPARE(u.tela->membros<TMemo>()[0]->texto(),
            QString("Venda - %1  10/11/2026  sem COO\r\nProduto: 9  com estoque negativo, fora do inventário").arg(semCupom));
        // Of the number 987654321 the last six digits remain, and the CFOP 5929 amounts of 30 and
        // 5 come out as value 0 and rate 0.
        QCOMPARE(u.campos("50", {{17, 14}, {46, 6}, {57, 13}, {122, 4}}).section('|', 0, 0), "ISENTO 654321 0 0");
        QCOMPARE(u.campos("60A", {{32, 4}, {36, 12}}), "F 1900|1700 2700|N 1250");
        // A cancelled item has its own line, apart from the 2700 that product 12 really sold.
        QCOMPARE(u.campos("60R", {{10, 14}, {37, 16}, {69, 4}}), "12 2700 1700|12 7000 CANC|21 1900 F|4 1250 N");
        QCOMPARE(u.campos("61 ", {{46, 6}, {58, 13}}), "71 625|72 1250");
        QCOMPARE(u.campos("61R", {{10, 14}, {24, 13}, {37, 16}}), "11 3000 1875");
        QCOMPARE(u.campos("70", {{56, 13}, {125, 1}}), "8000 0");
        QCOMPARE(u.campos("74", {{11, 14}, {38, 13}}), "10 750|2 1000");

        u.arquivo = u.estacao.filePath("menor.txt");
        // The second run leaves out 60M, 60A, 60I and the cancelled items; the other boxes stay
        // ticked.
        for (const auto caixa : {u.R60M, u.R60A, u.R60I, u.Cancelados}) u.inverte(caixa);
        // The map's amounts of group 1, F in the first run, now count under group 3 and show up as
        // N 1900.
        sql("UPDATE ITENS_MAPA_RESUMO SET COD_GRP = 3 WHERE COD_GRP = 1");
        QCOMPARE(u.gera(), sucesso);
        QCOMPARE(u.falhas(), "");
        QCOMPARE(u.campos("60", {{3, 1}}), "M|A|A|D|D|D|R|R|R");
        QCOMPARE(u.campos("60A", {{32, 4}, {36, 12}}), "N 1900|1700 2700");
    }

    void deUmCupomDeNoveAlgarismosVaoOsUltimosSeis() {
        Contador u;
        u.inverte(u.R74);
        sql("UPDATE MAPA_RESUMO SET COO_INICIAL = 123000101, COO_FINAL = 123000103");
        // Sales and map move by the same 123000000, so the coupons still lie within the map's
        // range. The file keeps 000101, read here as 101.
        sql("UPDATE VENDAS SET CUPOM_FISCAL_VEN = CUPOM_FISCAL_VEN + 123000000 WHERE COD_EMP = 2");
        QCOMPARE(u.gera(), sucesso);
        QCOMPARE(u.campos("60M", {{37, 6}, {43, 6}}) + ' ' + u.campos("60I", {{34, 6}}), "101 103 101|102");
    }

    void grupoDesconhecidoAvisaUmaVez() {
        Contador u;
        u.inverte(u.R74);
        sql("UPDATE GRUPO_ICMS SET TIPO_GRP = 'DES' WHERE COD_GRP = 1");
        // Product 21 feeds several records, but the exact comparison allows its warning just once,
        // and the file is still made.
        QCOMPARE(u.gera(), "Verifique Grupo de ICMS do produto: 21\n" + sucesso);
        QCOMPARE(u.campos("60A", {{32, 4}}), "DESC|1700");
        // The part after the bar is empty: product 21 has no rate in 60D, while 60A shows DESC.
        QCOMPARE(u.campos("60D", {{91, 4}}), "1700|");
    }

    void cancelarFalharOuFecharDeixaOArquivoAnterior() {
        Contador u;
        u.inverte(u.R74);
        gravaArquivo(u.arquivo, "anterior");
        // Escape in the file dialog starts no run, so the next call to gera is the first to reach
        // the generator.
        u.pede(true);
        sql("UPDATE MAPA_RESUMO SET CONTADOR_REINICIO_OPERACAO = 1234");
        VERIFICA_TEXTO(u.gera(), "possui 127 posições.");
        QCOMPARE(leArquivo(u.arquivo), "anterior");

        // The sale without coupon makes the worker wait for the window, which is closed first.
        sql("UPDATE MAPA_RESUMO SET CONTADOR_REINICIO_OPERACAO = 2");
        mesFiscal::vende(u.banco, {}, {{4, 2}});
        // Window.reject runs inside the signal, while the worker's observation is being added. The
        // signal comes from the text document, which the window's blocker on the memo itself
        // doesn't silence.
        QObject::connect(
            u.tela->membros<TMemo>()[0]->controle()->findChild<QTextDocument*>(), &QTextDocument::contentsChanged, u.tela,
            [&] { u.tela->reject(); }, Qt::DirectConnection);
        u.pede();
        // The window is closed and no message will tell of the end, so the test waits for the
        // worker to leave the list.
        QTRY_COMPARE_WITH_TIMEOUT(ListaThreads().Count(), 0, 120'000);
        QCOMPARE(leArquivo(u.arquivo), "anterior");
        // A run stopped by closing the window ends without a message.
        QCOMPARE(u.mensagem(), "");
    }

    void mesSemMovimento() {
        Contador u;
        u.inverte(u.R74);
        const auto dias = u.tela->membros<TDateEdit>();
        // Only the end date has changed so far, so the period would end before it starts and must
        // be refused.
        u.preenche(*dias[1], "31012020");
        u.clica("OK");
        QCOMPARE(u.mensagem(), u"A data final não pode ser menor que a data inicial");
        u.preenche(*dias[0], "01012020");
        QCOMPARE(u.gera(), sucesso);
        QCOMPARE(u.falhas(), "");
        // An empty month still has three lines, 10, 11 and 90, and so a total of 3.
        QCOMPARE(u.campos("90", {{31, 95}}), "9900000003");

        const QDate amanha = QDate::currentDate().addDays(1);
        // The end date goes first, so the period doesn't run backwards in between.
        for (int i : {1, 0}) u.preenche(*dias[i], amanha.toString("ddMMyyyy"));
        // A period in the future brings a warning but doesn't stop the file.
        QCOMPARE(u.gera(), "O período ainda não começou: confira o ano.\n" + sucesso);
        // With record 74 ticked again the missing inventory does stop the run, and the hint about
        // the year comes first in that message.
        u.inverte(u.R74);
        u.clica("OK");
        VERIFICA_TEXTO(u.mensagem(), "O período ainda não começou: confira o ano.\nNão existe Inventário");
    }
};

QTEST_MAIN(TesteDoSintegra)
#include "test_sintegra.moc"
