/*
 * Runs one long day through a single test: the terminal is configured, the cashier logs in, the
 * cash is opened, and vende calls the customers one after another. The dialogs are answered by
 * actions laid down with u.na before the key that opens them. The customers share state: paga
 * notes the sale number that linha, nota and confere then read, and `estoque` carries the expected
 * stock from sale to sale. Their order therefore matters, and a failure stops the rest.
 */
#include <QProgressBar>

#include "conferencia.h"
#include "core/forms/testing/usuario.h"
#include "platform/testing/impressos.h"
#include "pos/counter/nfce/envia_nfce.h"
#include "pos/counter/screen/UVendasCaixa.h"
#include "pos/station/UPrincipal.h"
#include "pos/station/partida_do_pdv.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

using namespace pos;

namespace {

const QString arroz = "7891234000019\n", feijao = "7891234000026\n", cafe = "7891234000040\n";  // 27,90  8,50  18,90
const QString azeiteEmPromocao = "7891234000101\n", etiquetaDeQueijo = "2003700024208\n";       // 34,90  24,20
constexpr char perguntaOffline[] = "Deseja Imprimir em modo Offline?";

}  // namespace

// A cashier's day by keys alone, on a terminal that knows nothing yet. After every sale all its money is counted again.
class TesteDoDiaNoCaixa : public QObject {
    Q_OBJECT

    Usuario u;
    SefazDeTeste sefaz;
    Impressos impressos;
    // Read from the database that `u` prepares, so it must stay declared after `u`.
    Estoque estoque = estoqueDaLoja();
    TFrmVendasCaixa* tela = nullptr;
    int venda = 0;

    void teclas(std::initializer_list<Qt::Key> apertadas) {
        for (const Qt::Key tecla : apertadas) u.tecla(tecla);
    }
    void com(Qt::Key tecla, const QString& texto) { u.tecla(tecla), u.digita(texto); }
    // The text holds the kind of sale and the customer, each on its line, as in "1\n2".
    void escolheCliente(const QString& tipoECliente) {
        u.na("Informações do Cliente", [=, this] { u.digita(tipoECliente + "\n\n"); });
        u.tecla(Key_F11);
    }
    void paga(const QString& totalNaTela, const Acao& pagamento) {
        QCOMPARE(tela->painel.texto(PainelDoCaixa::Total), totalNaTela);
        // Noted before the closing, which sets the current number to zero or, when the next
        // customer is already being served, to another sale.
        venda = DM.venda.iCodVenda;
        u.na("Fechamento da Venda", pagamento);
        u.tecla(Key_F5);
    }
    void pagaOProposto(const QString& totalNaTela) {
        paga(totalNaTela, [this] { u.tecla(Key_F5); });
    }
    Linha linha() const { return leLinha("SELECT * FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}}); }
    NotaGravada nota() const { return NotaGravada::daChave(linha()["CHAVE_NFCE"].texto()); }

    // Payments as the invoice has them: "kind:amount".
    void confere(Currency total, const QString& pagamentos, int situacao = 100) {
        // To be called once for each sale: divergencias takes the invoice's items out of
        // `estoque`, and a second call would take them out again. That is also why it comes before
        // the stock comparison.
        QCOMPARE(u.mensagens().join(" | "), "");
        QCOMPARE(linha()["TOTAL_VEN"].moeda(), total);
        QCOMPARE(divergencias(linha(), impressos.ultimo(), estoque), "");
        QStringList naNota;
        for (const NotaGravada& pago : nota().grupos("detPag")) naNota << pago.texto("tPag") + ':' + pago.texto("vPag");
        QCOMPARE(naNota.join(' '), pagamentos);
        QCOMPARE(sefaz.situacao(linha()["CHAVE_NFCE"].texto()), situacao);
        // While another sale is open the comparison is left out, because `estoque` knows invoiced
        // items only.
        if (DM.venda.iCodVenda == 0) QVERIFY(estoqueDaLoja() == estoque);
        QVERIFY(tela->EdtCodBarra.temFoco() && u.janela() == tela);
    }

    void configuraOTerminal() {
        // Empties the session and keeps just the database's address, so that the terminal has to
        // connect by what is typed into its settings.
        const QString banco = std::exchange(sessao(), {}).banco->conexao().endereco;
        // Nothing happens yet: these answers wait until abrePontoDeVenda opens the dialogs. The
        // invoice settings open from within the terminal's, so their answer is nested in the
        // other.
        u.na("Configuração do Terminal", [=, this] {
            auto& f = dynamic_cast<TfrmPrincipal&>(*u.janela());
            u.preenche(f.EdtCaminho, banco), u.preenche(f.EdtCodCaixa, "5"), u.digita("frente\n");
            u.na("Configuração NFCe", [this] {
                u.digita(QStringList{SefazDeTeste::senha, sefaz.numeroSerie(), ""}.join('\n'));
                u.preenche("NFCE_ID_TOKEN", SefazDeTeste::idCsc), u.digita(SefazDeTeste::csc);
                u.tecla(Key_C, Qt::AltModifier);
            });
            u.tecla(Key_G, Qt::AltModifier);
        });
    }

    void emDinheiroComDeTudoUmPouco() {
        // Rice 27,90, three beans 25,50 and cheese 24,20 make 77,60; the coffee is item 3 and is
        // cancelled. The oil on promotion, after its own discount, adds 31,91, hence 109,51.
        u.digita(arroz), com(Key_F6, "3\n" + feijao + cafe + etiquetaDeQueijo), com(Key_F7, "7,5\n" + azeiteEmPromocao);
        u.na("Cancelamento de Item", [this] {
            u.na("Supervisor", [this] { u.digita("adm\ndemo\n"); });
            u.digita("3\n");
        });
        u.tecla(Key_F9);
        u.fotografa("dia-venda");
        // The coffee scanned over the change window begins the sale that rapidaComCpf goes on
        // with, so that customer must come next.
        u.na("Troco", [this] { u.fotografa("dia-troco"), u.digita(cafe); });  // the next customer does not wait
        paga("109,51", [this] {
            u.na("Supervisor", [this] { u.digita("adm\ndemo\n"); });
            // Five per cent of 77,60 is 3,88, and 109,51 less that is the 105,63 expected below.
            com(Key_F4, "5\n\n150");  // of the 77,60 that are not on promotion
            u.fotografa("dia-pagamento"), u.tecla(Key_F5);
        });
        confere(105.63_c, "01:150.00");
        QProcess::execute("pdftoppm", {"-png", "-singlefile", impressos.arquivos().last(), artefato("telas/dia-danfce")});
    }

    void rapidaComCpf() {
        u.na("Dados do Cliente", [this] { u.digita("ana\n\n45317828791\n\n"); });
        u.tecla(Key_C, Qt::ControlModifier);
        // Leaving the customer dialog with Escape must not lose the CPF typed before, which the
        // check on the invoice proves.
        u.na("Informações do Cliente", [this] { u.tecla(Key_Escape); });
        u.tecla(Key_F11);
        // F3 closes the sale without the payment window, so paga is not used and the number has to
        // be noted here.
        venda = DM.venda.iCodVenda;
        u.tecla(Key_F3);
        confere(18.90_c, "01:18.90");
        QCOMPARE(nota().texto("CPF"), "45317828791");
        QCOMPARE(tela->painel.texto(PainelDoCaixa::Produto), "CAIXA LIVRE");
    }

    void noCartao() {
        u.digita(arroz + azeiteEmPromocao);
        u.na("Cartão", [this] { u.digita("1\n\n3\n\n\n\n"); });
        // Down reaches the card's line and F6 puts the whole amount there.
        paga("62,80", [this] { teclas({Key_Down, Key_F6, Key_F5}); });
        confere(62.80_c, "03:62.80");
        // The CPF given by the previous customer must not pass to this one.
        QCOMPARE(nota().texto("CPF"), "");
    }

    void comCheque() {
        u.digita(cafe + cafe);
        escolheCliente("1\n2");
        QCOMPARE(tela->painel.texto(PainelDoCaixa::Cliente), "Cliente : MARIA APARECIDA SILVA");
        u.na("Cheques", [this] { u.digita("30\n\n\n237\n12\n34\n1001\n\n\n\n\n\n\n"); });
        paga("37,80", [this] { teclas({Key_Down, Key_Down, Key_Down, Key_F6, Key_F5}); });
        confere(37.80_c, "99:37.80");
        QCOMPARE(nota().texto("CPF"), "52998224725");
    }

    void aPrazoPelaTabelaDePrazo() {
        // The customer is chosen before the products are scanned, and they come at the credit
        // prices: 29,30 + 41,90 = 71,20.
        escolheCliente("3\n2");
        u.digita(arroz + azeiteEmPromocao);  // 29,30 and 41,90
        u.na("Informações do Cliente", [this] { u.digita("\n\n\n\n"); });
        pagaOProposto("71,20");
        confere(71.20_c, "99:71.20");
    }

    void mista() {
        com(Key_F6, "0,333\n30\n"), com(Key_F8, "1,01\n" + arroz);
        u.na("Cartão", [this] { u.digita("2\n\n\n\n\n\n"); });
        // 20,00 and 5,55 are typed, and F6 puts the remaining 4,30 of 29,85 on the last kind.
        paga("29,85", [this] { u.digita("20\n\n5,55\n"), teclas({Key_F6, Key_F5}); });
        confere(29.85_c, "01:20.00 04:5.55 17:4.30");
    }

    void rejeitadaECorrigida() {
        u.digita(feijao + cafe);
        // The service is told to reject item 2, the coffee, and the cashier must be shown the
        // product's own code. The sale stays open, so the item can be cancelled and rice sold
        // instead: 8,50 + 27,90 = 36,40.
        sefaz.diz("NFeAutorizacao4 778 Informado NCM inexistente [nItem:2]");
        u.responde(Resposta::Nao);
        paga("27,40", [this] { teclas({Key_F5, Key_Escape}); });
        QVERIFY(u.mensagens().join(' ').contains("Produto código: 4"));
        u.na("Cancelamento de Item", [this] {
            u.na("Supervisor", [this] { u.digita("adm\ndemo\n"); });
            u.digita("2\n");
        });
        u.tecla(Key_F9), u.digita(arroz);
        pagaOProposto("36,40");  // the money that was taken for the first try counts once
        confere(36.40_c, "01:36.40");
    }

    void offlineEEnviadaDepois() {
        u.digita(arroz + etiquetaDeQueijo);
        sefaz.desliga();
        pagaOProposto("52,10");
        // Reading the messages also takes them away, so the question is checked here, before
        // confere expects none to be left.
        QCOMPARE(u.mensagens().last(), perguntaOffline);
        confere(52.10_c, "01:52.10", 217);
        QVERIFY(impressos.ultimo().contains("CONTINGÊNCIA"));

        // The key is noted before the sending: the invoice already printed has to be the one
        // authorised, not a new one under another key.
        const QString impressa = linha()["CHAVE_NFCE"].texto();
        sefaz.liga();
        QVERIFY(EnviaNFCe(venda, {.Reenvio = true}).emitida);
        QCOMPARE(sefaz.situacao(impressa), 100);
    }

    void aRespostaSePerde() {
        u.digita(feijao);
        // Neither the authorisation nor the query brings an answer, so the program cannot know
        // whether the invoice was accepted. With the offline printing refused, the sale has to
        // stay open.
        sefaz.diz("NFeAutorizacao4 mudo"), sefaz.diz("* NFeConsultaProtocolo4 surdo");
        u.responde(Resposta::Nao);
        paga("8,50", [this] { teclas({Key_F5, Key_Escape}); });
        QCOMPARE(u.mensagens().last(), perguntaOffline);
        // Adding a product would make the sale differ from an invoice that may already exist, so
        // it is refused until the sale is closed.
        u.digita(cafe);
        QVERIFY(u.mensagem().contains("Finalize-a (F5)"));
        sefaz.diz("normal");
        // The second F5 finds the invoice of the first try and finishes the sale with it instead
        // of issuing another.
        pagaOProposto("8,50");
        QVERIFY(u.mensagem().contains("já tinha NFC-e"));
        confere(8.50_c, "01:8.50");
    }

    void cancelada() {
        u.digita(arroz + feijao);
        u.na("Supervisor", [this] { u.digita("adm\ndemo\n"); });
        u.tecla(Key_F10);
        // No invoice comes of this sale, so confere is not used; the stock must simply be back
        // where it was.
        QVERIFY(estoqueDaLoja() == estoque);
    }

    void vende() {
        using T = TesteDoDiaNoCaixa;
        tela = dynamic_cast<TFrmVendasCaixa*>(u.janela());
        QCOMPARE(u.mensagens(),
            QStringList({"Caixa ainda não foi aberto, deseja abrir o caixa?", "Deseja abrir o Caixa com R$ 150,00 de suprimento?"}));
        // A failed check returns only from the function it stands in, so the test's state is asked
        // before each customer; going on with a wrong `estoque` would only add misleading
        // failures.
        for (const auto cliente :
            {&T::emDinheiroComDeTudoUmPouco, &T::rapidaComCpf, &T::noCartao, &T::comCheque, &T::aPrazoPelaTabelaDePrazo, &T::mista,
                &T::cancelada, &T::rejeitadaECorrigida, &T::offlineEEnviadaDepois, &T::aRespostaSePerde})
            if (!QTest::currentTestFailed()) (this->*cliente)();
        u.tecla(Key_F1);
    }

private slots:
    void doTerminalVazioAoCupomImpresso() {
        configuraOTerminal();
        u.na("Usuário e Senha", [this] { u.digita("caixa\ncaixa\n"); });
        // Called without user and password, so the login dialog appears and takes the answer
        // above.
        const std::unique_ptr<QWidget> principal = abrePontoDeVenda({});
        QCOMPARE(u.mensagens().join(" | "), "");
        QVERIFY(principal);
        principal->show();
        QTRY_VERIFY_WITH_TIMEOUT(!principal->findChild<QProgressBar*>(), 60000);  // the notice of the stock has Alt+M for itself
        u.na("Abertura do Caixa", [this] { u.digita("\n\n150\n\n"); });
        // The sales window is opened by the keys on the next line and does not give control back
        // before vende closes it with F1: the whole day runs inside that Enter.
        u.na("Vendas", [this] { vende(); });
        u.tecla(Key_M, Qt::AltModifier), u.tecla(Key_Return);
        if (QTest::currentTestFailed()) return;

        const Linha numeros = leLinha("SELECT COUNT(NFCE_PROTOCOLO) AS NOTAS, MAX(NFCE_NUM) AS ULTIMO FROM VENDAS WHERE COD_CAI = 5");
        // Ten customers less the cancelled one make nine. The highest number being 9 too, the
        // rejected and the lost attempts used up no number.
        QCOMPARE(numeros, Linha({{"NOTAS", 9}, {"ULTIMO", 9}}));
        QCOMPARE(sefaz.chaves().size(), 9);
        QVERIFY(principal->isVisible());
    }
};

QTEST_MAIN(TesteDoDiaNoCaixa)
#include "test_dia_no_caixa.moc"
