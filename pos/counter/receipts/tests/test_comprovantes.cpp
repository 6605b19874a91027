/*
 * Prints receipts and tickets from sales made on a test register, then looks for pieces of text in
 * the printed files and counts them. Each test builds its own CaixaDeTeste and Impressos, and
 * sales pass through fecha, which pays and closes them. Settings are changed by SQL, so ligaFichas
 * has to reload the terminal before they count. Several results are also handed to guarda under a
 * name.
 */
#include "platform/testing/guarda.h"
#include "pos/counter/receipts/dm_relatorios.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/venda_em_curso.h"
#include "pos/testing/caixa_de_teste.h"

using namespace pos;

namespace {

// The sale's code is read before novaVenda replaces the open sale. It is 0 when the sale could not
// be finished.
int fecha(Currency pago = 200) {
    SubtotalizaCupomSemECF();
    pagaExemplo(1, pago);
    const int venda = FinalizaCupom() ? DM.venda.iCodVenda : 0;
    DM.novaVenda();
    return venda;
}

void ligaFichas() {
    sql("UPDATE CAIXA SET IMPRIME_FICHA = 'S'");
    sql("UPDATE PARAMETROS SET CODIGO_FICHA = 'K7X'");
    // ImprimeFicha looks at DM.terminal, not at the table, so without this reload tickets would
    // stay off.
    DM.carregaTerminal();
}

void confere(const QString& texto, const QStringList& trechos) {
    for (const QString& trecho : trechos) QVERIFY2(texto.contains(trecho), qPrintable(trecho + " em " + texto));
}

}  // namespace

class TestComprovantes : public QObject {
    Q_OBJECT

private slots:
    void linhasLivres() {
        CaixaDeTeste u;
        const Impressos impressos;
        DMRelatorios.Abre_Simula();
        // Opened and closed without a line, so no file may appear.
        DMRelatorios.Fecha_Simula();
        QVERIFY(impressos.arquivos().isEmpty());

        DMRelatorios.Abre_Simula();
        DMRelatorios.Imprime_Strings({"               CONTRA-VALE", "", "VALOR [R$]:                        12,50"});
        // 47 characters: the first 40 fill the width and "CORTADO" is cut off.
        DMRelatorios.Imprime_Linha(QString("1234567890").repeated(4) + "CORTADO");
        DMRelatorios.Fecha_Simula();
        // The second call finds no lines left, so the count below stays at one.
        DMRelatorios.Fecha_Simula();
        QCOMPARE(impressos.arquivos().size(), 1);
        // The amount was set apart with many spaces, yet it is looked for with one: the text read
        // back has its runs of spaces collapsed.
        confere(
            impressos.ultimo(), {"LOJA DEMONSTRACAO", "VITORIA / ES - 29010-002", "VALOR [R$]: 12,50", QString("1234567890").repeated(4)});
        QVERIFY(!impressos.ultimo().contains("CORTADO"));
        guarda(impressos, "comprovantes/simulado");
    }

    void comprovanteDaVenda() {
        CaixaDeTeste u;
        const Impressos impressos;
        vendaDeExemplo({{1}, {2, 2, 1}, {3}, {4, 0.355_c}, {2}});
        // The cancelled item still appears on the receipt, marked as such, but is not part of the
        // subtotal.
        CancelaItem(3, usuarioDaSessao());
        DM.vendaParaMudar().cDescontoVenda = 2;
        DM.vendaParaMudar().sNomeClienteVenda = "MARIA DA CONCEIÇÃO";
        DM.vendaParaMudar().sDocumentoClienteVenda = "529.982.247-25";
        const int venda = fecha(100);
        // 59.11 - 2.00 = 57.11, and 100.00 - 57.11 = 42.89 in change. In the weighed line, 18.90 *
        // 0.355 = 6.7095 is charged as 6.71.
        const QStringList somas{"Subtotal 59,11", "Desconto -2,00", "TOTAL R$ 57,11", "DINHEIRO 100,00", "TROCO 42,89"};

        DMRelatorios.ImprimirCupom(venda, 0);
        // nTag 0 asks for a ticket as well, but tickets are still off on this register, so there
        // is one file.
        QCOMPARE(impressos.arquivos().size(), 1);
        confere(impressos.ultimo(), somas + QStringList{"529.982.247-25", "7891234000019", "x 18,90 6,71", "ITEM CANCELADO", "Op.: ADM"});
        guarda(impressos, "comprovantes/venda");

        // Switches to the other template and merges equal items: the 2 and 1 of product 2 become
        // one line of 3, or 25.50 at 8.50 each.
        sql("UPDATE PARAMETROS SET TIPO_COMPROVANTE = 1, PDV_AGRUPAR_ITENS = 'S'");
        // A document of nines only counts as none, hence "NÃO IDENTIFICADO". Linking the sale to
        // an account brings in the texts for table and conference.
        sql("UPDATE VENDAS SET R04_CNPJ_CLIENTE = '999.999.999-99', COD_CONTA = (SELECT MAX(CODIGO) FROM CONTA_CLIENTE)");
        ligaFichas();
        // Tickets are on by now, so it is nTag 1 that keeps one from following the receipt.
        DMRelatorios.ImprimirCupom(venda, 1);
        QCOMPARE(impressos.arquivos().size(), 2);
        confere(
            impressos.ultimo(), somas + QStringList{"NÃO IDENTIFICADO", "3 FEIJAO CARIOCA 1KG 8,50 25,50", "MESA: ", "SEM CONFERÊNCIA"});
        QVERIFY(!impressos.ultimo().contains("7891234000019"));
        guarda(impressos, "comprovantes/venda-curta");
    }

    void fichas() {
        CaixaDeTeste u;
        ligaFichas();
        const Impressos impressos;
        vendaDeExemplo({{1}, {2}});
        // Leaves one unit to hand out, so the ticket comes without a question: one receipt and one
        // ticket.
        CancelaItem(2, usuarioDaSessao());
        DMRelatorios.ImprimirCupom(fecha(), 0);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(impressos.arquivos().size(), 2);
        confere(impressos.ultimo(), {"CV: K7X", "1 x ARROZ"});
        QVERIFY(!impressos.ultimo().contains("FEIJAO"));

        // Three pieces and one weighed item make four tickets, taking the files from 2 to 6. Index
        // 4 is therefore the third ticket, the last of the pieces.
        vendaDeExemplo({{2, 3}, {4, 0.355_c}});
        const int venda = fecha();
        DMRelatorios.ImprimeFicha(venda);
        QCOMPARE(u.mensagem(), "Imprimir FICHAS Separadamente?");
        QCOMPARE(impressos.arquivos().size(), 6);
        confere(textoCorridoDoPdf(impressos.arquivos()[4]), {QString("FICHA %1-3").arg(venda), "1 x FEIJAO"});
        confere(impressos.ultimo(), {QString("FICHA %1-4").arg(venda), "0,355 x CAFÉ"});

        // With No, both items share a single ticket and keep their full quantities.
        u.responde(Resposta::Nao);
        DMRelatorios.ImprimeFicha(venda);
        QCOMPARE(impressos.arquivos().size(), 7);
        confere(impressos.ultimo(), {"3 x FEIJAO", "0,355 x CAFÉ"});
        guarda(impressos, "comprovantes/ficha");
    }

    void reimpressaoDeFicha() {
        CaixaDeTeste u;
        const Impressos impressos;
        // The comma keeps both calls inside the loop, so each product gets a closed sale of its
        // own. The sale after the loop stays open and must not be listed.
        for (const int produto : {1, 2, 4}) vendaDeExemplo({{produto}}), fecha();
        vendaDeExemplo({{3}});
        TForm* tela = u.abre("TfrmConsVendaFicha");
        // Tickets are still off, so the form opens with an empty grid although there are closed
        // sales.
        QVERIFY(tela->membros<TDBGrid>()[0]->linhas().vazia());
        u.tecla(Key_Escape);

        ligaFichas();
        tela = u.abre("TfrmConsVendaFicha");
        // Three sales are closed but only the newest two are listed, products 4 and 2. Key_Down
        // moves to the older one, and the items grid must follow.
        QCOMPARE(tela->membros<TDBGrid>()[0]->linhas().tamanho(), 2);
        u.tecla(Key_Down);
        QCOMPARE(tela->membros<TDBGrid>()[1]->atual()["COD_PRO"].inteiro(), 2);
        u.fotografa("TfrmConsVendaFicha");
        // Return on the row prints without the button. The sale has one unit, so the form's own
        // question is the only one.
        u.tecla(Key_Return);
        QCOMPARE(u.mensagem(), "Deseja imprimir a ficha?");
        confere(impressos.ultimo(), {"1 x FEIJAO"});
    }

    void contaSemConsumo() {
        CaixaDeTeste u;
        const Impressos impressos;
        DMRelatorios.ImprimirSemConsumo(99999);
        QVERIFY(impressos.arquivos().isEmpty());

        // Only the second item gets a table of origin, which is what "Transf. Mesa" on the paper
        // comes from.
        sql("UPDATE ITENS_CONTA_CLIENTE SET CANCELADO = 1, CONTA_ORIGEM = IIF(ORDEM = 2, 3, NULL)");
        // A COO above zero turns the conference text into "COO CONFERÊNCIA:77" instead of "SEM
        // CONFERÊNCIA".
        sql("UPDATE CONTA_CLIENTE SET TOTAL = 0, COO = 77, COD_CLI = 2, DATA_FECHAMENTO = '2025-03-04', HORA_FECHAMENTO = '21:30'");
        DMRelatorios.ImprimirSemConsumo(leValor("SELECT MAX(CODIGO) FROM CONTA_CLIENTE").inteiro());
        confere(impressos.ultimo(), {"CLIENTE..:", "04/03/2025 21:30:00", "SEM CONSUMO", "Transf. Mesa", "ITEM CANCELADO", "TOTAL 0,00",
                                        "COO CONFERÊNCIA:77", "CX:00"});
        guarda(impressos, "comprovantes/sem-consumo");
    }
};

// Unlike the payment rules, these tests open forms and send keys, so they need the application
// object that this macro creates.
QTEST_MAIN(TestComprovantes)
#include "test_comprovantes.moc"
