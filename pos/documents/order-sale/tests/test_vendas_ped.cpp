/*
 * Drives the order sale screens by keyboard and mouse as a clerk would, and checks messages, focus
 * and the rows left in the database. ComPedido enters a sale ready to be paid; each test then
 * pays, abandons or cancels it. Work inside a dialog is passed as a function before the key that
 * opens it. Amounts are compared as text, with a comma for decimals and rows joined by semicolons.
 */
#include "platform/testing/relogio.h"
#include "pos/documents/quotes/testing/balconista.h"

using namespace pos;

namespace {

// Order sale 501 of 2 coffees and an olive oil, which is on promotion: 72,70.
struct ComPedido : Balconista {
    QString venda;

    // The keys follow the order of the header: Enter accepts the date, then come invoice number,
    // client, seller 2 and sale type. A client other than 1 brings up one more dialog, which must
    // be announced before the typing starts.
    explicit ComPedido(int cliente = 1, int tipoDeVenda = 1) {
        entra("TFrmVendasPED");
        if (cliente != 1) veSituacao();
        digita(QString("\n501\n%1\n2\n%2\n").arg(cliente).arg(tipoDeVenda));
        venda = QString::number(tela->codigo());
        item("4", "2", "\n"), item("10", "1", "\n");
    }

    // The keys are registered first, because F5 opens the dialog and they are played while it is
    // up.
    void paga(const Acao& teclas) { na("Formas Pagamento", teclas), tecla(Key_F5); }
    std::vector<TCurrencyEdit*> campos() const { return dynamic_cast<TForm*>(janela())->membros<TCurrencyEdit>(); }
    // The values are positions in the list of currency fields: the two discounts, then the payment
    // forms in their order on the screen. Hidden forms keep their place, so the numbers hold for
    // every client.
    enum Quantia { Desconto, Percentual, Dinheiro, Credito, Debito, Cheque, Promissoria, Pix };
    void poe(Quantia qual, const QString& valor) { preenche(*campos().at(qual), valor); }

    QString totais() const { return gravado("SELECT TOTAL_VEN, DESCONTO_VEN FROM VENDAS WHERE COD_VEN = " + venda); }
    QString pagamentos() const {
        return gravado("SELECT COD_FORMA, VALOR FROM VENDAS_FORMAS_PAGAMENTO WHERE COD_VENDA = " + venda + " ORDER BY 1");
    }
    QString parcelas() const { return gravado("SELECT VALOR_CTR FROM CONTAS_RECEBER WHERE COD_VENDA = " + venda); }
    static QString estoque() {
        return gravado("SELECT ESTOQUE FROM ESTOQUE_PRODUTO WHERE COD_EMP = 1 AND COD_PRO IN (4, 10) ORDER BY COD_PRO");
    }

    // Two steps down lead from the first search mode to the third, by invoice number, where 501 is
    // then searched.
    TFrmConsNovo* procura() {
        auto* consulta = dynamic_cast<TFrmConsNovo*>(abre("TFrmConsVendasPED"));
        tecla(Key_Down), tecla(Key_Down), digita("501\n");
        return consulta;
    }
};

const QString confirmaNota = "Confirma o Cancelamento da Nota Fiscal?";

}  // namespace

class TesteDasVendasPED : public QObject {
    Q_OBJECT

private slots:
    // Follows one sale through its whole life: an item added and cancelled, a discount, payment
    // with change, the search and the cancellation.
    void vendePagaECancela() {
        ComPedido u;
        // The third item is taken out again, so total and stock must come out as if it had never
        // been entered.
        u.item("1", "1", "\n"), u.cancelaItem(3);
        u.digita("7"), u.tecla(Key_Backspace);  // it holds up nothing
        QCOMPARE(u.total(), "72,70");
        u.fotografa("venda_ped");
        u.paga([&] {
            // 10% counts only on the 37,80 outside promotion: 3,78 off 72,70 leaves 68,92, which
            // lands in cash.
            u.poe(u.Percentual, "10");
            QCOMPARE(u.campos().at(u.Dinheiro)->quantia(), 68.92_c);
            u.digita("80\n");
            QCOMPARE(dynamic_cast<TForm*>(u.janela())->membros<TFigura>().at(1)->figura().texto(), "11,08");
            u.fotografa("pagamento_ped");
            u.tecla(Key_PageDown);
        });
        QCOMPARE(u.mensagens(), QStringList{"Confirma o Cancelamento do Item?"});
        QCOMPARE(u.totais(), "68,92|3,78");
        // Form 1 holds the 80 handed over and form 6 the change, 80 - 68,92 = 11,08.
        QCOMPARE(u.pagamentos(), "1|80; 6|11,08");
        QCOMPARE(gravado("SELECT NUMERO_NOTA_FISCAL, CODIFICACAO_FISCAL, SERIE_NOTA_FISCAL, COD_VEND, R04_NOME_CLIENTE FROM VENDAS "
                         "WHERE COD_VEN = " +
                         u.venda),
            "501|02|D|2|CONSUMIDOR FINAL");
        // The sale took two units of product 4 and one of product 10; the cancellation below
        // brings 98 and 100 back.
        QCOMPARE(u.estoque(), "96; 99");
        QCOMPARE(DM.venda.iCodVenda, 0);
        // After payment the screen stands ready for a new sale, so asking for payment again finds
        // no header.
        u.tecla(Key_F5);
        QCOMPARE(u.mensagens(), QStringList{"Primeiro gravar o cabeçalho da venda"});

        sql("UPDATE VENDAS SET NUMERO_NOTA_FISCAL = 501 WHERE COD_VEN = 1");  // not an order sale
        TFrmConsNovo* consulta = u.procura();
        QCOMPARE(emTexto(consulta->DBGrid.linhas(), {"COD_VEN"}), u.venda);
        // The first Enter cancels after the question; the second meets the row already cancelled
        // and gets only the refusal.
        u.digita("\n\n");
        u.fotografa("consulta_de_vendas_ped");
        QCOMPARE(u.mensagens(), QStringList({confirmaNota, "Nota Fiscal cancelada"}));
        QCOMPARE(u.estoque(), "98; 100");
    }

    void semNumeroNaoGrava() {
        Balconista u;
        u.entra("TFrmVendasPED");
        // The empty number gives the first message, and the 13 digits of a scanned barcode, far
        // above 999.999.999, give the second. No sale may have been started by then.
        u.digita("\n\n1\n1\n1\n7891234000019\n");
        QCOMPARE(u.mensagens(), QStringList({"Digite o Número da Nota Fiscal", "Verifique o Número da Nota Fiscal"}));
        QCOMPARE(u.tela->codigo(), 0);
        u.preenche("NUMERO_NOTA_FISCAL", "77"), u.digita("\n\n\n");
        QCOMPARE(u.tela->ficha.lida["NUMERO_NOTA_FISCAL"], Valor(77));
        // With the sale still open, No to the question about leaving must keep the screen up.
        u.responde(Resposta::Nao), u.tecla(Key_Escape);
        QVERIFY(u.tela && u.tela->isVisible());
    }

    // Goes through the refusals one by one in the same dialog, then shows that nothing was
    // recorded and that an exact split is accepted.
    void recusaPagamentosQueNaoFecham() {
        ComPedido u;
        u.paga([&] {
            QVERIFY(!u.campos().at(u.Promissoria)->visivel());
            const auto tenta = [&](const QString& dinheiro, const QString& cartao) {
                u.poe(u.Dinheiro, dinheiro), u.poe(u.Credito, cartao), u.tecla(Key_PageDown);
                return u.mensagens().join('/');
            };
            // In turn: 0,70 short; a card line after cash has already covered everything; a card
            // above the amount due; and 50 in cash beside a card that covers the sale by itself.
            QCOMPARE(tenta("65", "7"), "Verifique as formas de pagamento");
            QCOMPARE(tenta("72,70", "10"), "Verifique as formas de pagamento");
            QCOMPARE(tenta("0", "80"), "Verifique o total dos cartões");
            QCOMPARE(tenta("50", "72,70"), "Verifique as formas de pagamento: há valor a mais");
            // Without the decimal comma 7270 exceeds the 72,70 due by 7.197,30. After the No, the
            // focus must be back on PIX.
            u.poe(u.Pix, "7270"), u.responde(Resposta::Nao);
            QCOMPARE(tenta("0", "0"), "O PIX passa do valor a pagar. Dar R$ 7.197,30 de troco?");
            QVERIFY(u.campos().at(u.Pix)->temFoco());
            // One cent above the total is enough for the refusal.
            u.poe(u.Desconto, "72,71");
            QCOMPARE(u.mensagem(), "O desconto não pode ser maior que o total da venda");
            u.tecla(Key_Escape);
        });
        QCOMPARE(u.pagamentos(), "");
        u.paga([&] {
            // 50 + 12,70 + 10 make exactly 72,70, so form 6 records a change of zero. Only the
            // card part needs a dialog and a row in the card receivables.
            u.poe(u.Dinheiro, "50"), u.poe(u.Credito, "12,70"), u.poe(u.Pix, "10");
            u.na("Cartão", [&] { u.digita("1\n"), u.clica("OK"), u.tecla(Key_Escape); });
            u.tecla(Key_PageDown);
        });
        QCOMPARE(u.pagamentos(), "1|50; 2|12,7; 6|0; 7|10");
        QCOMPARE(gravado("SELECT VALOR FROM CONTAS_RECEBER_ADM_CARTAO WHERE COD_VEN = " + u.venda), "12,7");
    }

    void oQueSePassaNoPagamentoNaoOFecha() {
        ComPedido u;
        u.paga([&] {
            // A barcode scanned into the payment must neither change the amount in cash nor act as
            // the Enter that moves on or confirms.
            u.digita("7891234000026\n");
            QCOMPARE(u.campos().at(u.Dinheiro)->texto(), "72,7");
            QVERIFY(u.campos().at(u.Dinheiro)->temFoco());
            while (dynamic_cast<QLineEdit*>(u.janela()->focusWidget())) u.tecla(Key_Return);
            // The loop above has walked past the last text field, so this digit is typed where no
            // amount can take it.
            u.digita("7"), u.tecla(Key_Escape);
        });
        QCOMPARE(u.mensagens(), QStringList(2, "Nada do que foi passado aqui foi vendido.\nPasse tudo de novo na tela de vendas."));
        QCOMPARE(u.pagamentos(), "");
    }

    void aFormaApontadaSemValorPergunta() {
        ComPedido u;
        const auto fecha = [&u] {
            u.responde(Resposta::Nao), u.tecla(Key_PageDown);
            return u.mensagem();
        };
        u.paga([&] {
            // Three steps from cash reach PIX only because cheque and promissory note are hidden
            // for this client and are passed over.
            for (int i = 0; i < 3; ++i) u.tecla(Key_Down);
            QCOMPARE(fecha(), "PIX está com R$ 0,00. Fechar em DINHEIRO?");
            QVERIFY(u.campos().at(u.Pix)->temFoco());
            u.tecla(Key_Escape);
        });
        for (const int acima : {0, 10})  // there is its caption
            u.paga([&] {
                // Clicks once inside the debit field and once 10 pixels higher, on its caption;
                // both must count as pointing at the form.
                const QPoint lugar = u.campos().at(u.Debito)->quadro()->mapTo(u.janela(), QPoint(5, 5 - acima));
                QTest::mouseClick(u.janela()->childAt(lugar), Qt::LeftButton);
                u.responde(Resposta::Nao), u.clica("OK");
                QCOMPARE(u.mensagem(), "CARTAO DE DEBITO está com R$ 0,00. Fechar em DINHEIRO?");
                u.tecla(Key_Escape);
            });
        u.paga([&] { u.tecla(Key_Return), u.tecla(Key_PageDown); });  // Enter only passes over the card
        QCOMPARE(u.pagamentos(), "1|72,7; 6|0");
        QCOMPARE(u.mensagens(), QStringList());
    }

    // At first no form allows a discount, so F3 is answered with a message and has no effect. Then
    // only kind TI allows one, and the parameter locks the discount field until the release with
    // F4. The 7,20 off leaves 65,50, which must go to form 10, not to cash.
    void descontoVaiParaAFormaQueOConcede() {
        ComPedido u;
        sql("UPDATE FORMAS_PAGAMENTO SET CONCEDER_DESCONTO = 'N'");
        u.paga([&] { u.tecla(Key_F3); });
        QCOMPARE(u.mensagens(), QStringList{"Formas de Pagamento não concedem desconto"});
        sql("UPDATE FORMAS_PAGAMENTO SET CONCEDER_DESCONTO = 'S' WHERE TIPO = 'TI'");
        sql("UPDATE PARAMETROS SET DESCONTO_TOTAL_VENDA = 'N'");
        u.paga([&] {
            QVERIFY(!u.campos().at(u.Desconto)->podeEditar());
            u.na("Liberar Desconto", [&] { u.digita("DEMO\n"); });
            u.tecla(Key_F4), u.poe(u.Desconto, "7,20"), u.tecla(Key_PageDown);
        });
        QCOMPARE(u.totais(), "65,5|7,2");
        QCOMPARE(u.pagamentos(), "6|0; 10|65,5");
    }

    void oDescontoNaoFazDoCartaoDinheiro() {
        ComPedido u;
        u.paga([&] {
            // F3 takes 20% of 37,80, which is 7,56. The remaining 65,14 must stay on the credit
            // card the user chose, although a discount by itself puts everything on the first
            // form.
            u.poe(u.Dinheiro, "0"), u.poe(u.Credito, "72,70"), u.tecla(Key_F3);
            u.na("Cartão", [&] { u.digita("1\n"), u.clica("OK"), u.tecla(Key_Escape); });
            u.tecla(Key_PageDown);
        });
        QCOMPARE(u.totais(), "65,14|7,56");
        QCOMPARE(u.pagamentos(), "2|65,14; 6|0");
    }

    // Leaves a stored cheque behind by abandoning the first try, then pays in cash within the same
    // dialog.
    void chequeDeUmaTentativaAbandonadaNaoFica() {
        ComPedido u(2);
        sql("UPDATE CLIENTE SET TIPO_CREDITO_CLI = 'PC' WHERE COD_CLI = 2");
        const QString cheques = "SELECT VALOR_CHE FROM CHEQUE WHERE COD_VENDA = " + u.venda;
        u.paga([&] {
            u.poe(u.Dinheiro, "0"), u.poe(u.Cheque, "72,70");
            u.responde(Resposta::Nao);  // to cheques that miss the total
            u.na("Cheques", [&] { u.digita("30\n\n\n1\n\n\n\n\n\n50\n\n\n"), u.tecla(Key_Escape); });
            u.tecla(Key_PageDown);
            // Joining both results checks two things at once: the cheque of 50 is stored and there
            // is no payment yet. After the cash payment the same joined text must no longer begin
            // with a cheque.
            QCOMPARE(gravado(cheques) + u.pagamentos(), "50");
            u.poe(u.Cheque, "0"), u.poe(u.Dinheiro, "72,70"), u.tecla(Key_PageDown);
        });
        QCOMPARE(gravado(cheques) + u.pagamentos(), "1|72,7; 6|0");
    }

    void aPrazoSoDeveEnquantoVale() {
        ComPedido u(2, 2);
        const QString total = u.total();
        const auto aPrazo = [&] {
            u.poe(u.Dinheiro, "0"), u.poe(u.Promissoria, total);
            u.na("Informações do Cliente", [&] { u.clica("OK"), u.clica("Sair"); });
            u.tecla(Key_PageDown);
        };
        // 777 is more than the sale, and credit gives no change, so it is refused before any
        // instalment is entered.
        u.paga([&] { u.poe(u.Dinheiro, "0"), u.poe(u.Promissoria, "777"), u.tecla(Key_PageDown), u.tecla(Key_Escape); });
        QCOMPARE(u.mensagem(), "Pagamento a prazo não pode exceder valor a ser pago!");

        sql("UPDATE FORMAS_PAGAMENTO SET TIPO = 'TV' WHERE CODIGO = 6");  // the change cannot be written
        u.paga([&] { aPrazo(), u.tecla(Key_Escape); });
        QVERIFY(u.mensagem().startsWith("Erro ao Atualizar a Venda"));
        // The failed write must leave the sale without total, discount and payments. The
        // instalments were entered before that transaction, so it is the closing of the dialog
        // that has to remove them.
        QCOMPARE(u.totais() + u.pagamentos() + u.parcelas(), "0|0");

        sql("UPDATE FORMAS_PAGAMENTO SET TIPO = 'TR' WHERE CODIGO = 6");
        u.paga(aPrazo);
        QCOMPARE(Currency::deTexto(u.parcelas()), Currency::deTexto(total));
        // A payment date marks the instalment as received, which must block the cancellation. Once
        // the date is cleared, the same Enter goes through and removes the instalment and returns
        // the stock.
        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = DATA_CTR + 1 WHERE COD_VENDA = " + u.venda);
        u.procura(), u.tecla(Key_Return);
        QVERIFY(u.mensagens().join('/').contains("A venda tem parcelas recebidas"));
        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = NULL WHERE COD_VENDA = " + u.venda);
        u.tecla(Key_Return);
        QCOMPARE(u.parcelas(), "");
        QCOMPARE(u.estoque(), "98; 100");
    }

    // Enter passes over the date, and the sale would stand on a day that is closed.
    void aTelaQueEsperouANoiteVendeHoje() {
        Balconista u;
        u.entra("TFrmVendasPED");
        // The day turns while the header is still untouched, so Enter must move on with the new
        // date. Below it turns again after the number was typed, and then the date has to stay.
        relogio::amanhece(QDate::currentDate().addDays(1));
        u.digita("\n");
        QVERIFY(!u.tela->EdtData.temFoco());
        QCOMPARE(u.tela->EdtData.data(), QDate::currentDate());
        u.digita("501\n");
        relogio::amanhece(QDate::currentDate().addDays(1));
        u.digita("\n");
        QCOMPARE(u.tela->EdtData.data(), QDate::currentDate().addDays(-1));  // begun on that day
    }
};

int main(int argc, char** argv) {
    // Without the fake clock the program starts itself again with it. This must happen before the
    // application object exists, and the return code is that of the new run.
    if (!relogio::falso()) return relogio::recomecaComRelogioFalso(argc, argv);
    const QApplication aplicacao(argc, argv);
    TesteDasVendasPED teste;
    return QTest::qExec(&teste, argc, argv);
}
#include "test_vendas_ped.moc"
