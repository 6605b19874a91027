/*
 * Kills a working register fifty times at random moments and then checks that no sale, invoice,
 * card or stock movement was lost or doubled. The program plays both parts: started with --caixa
 * it is the register, otherwise the test that starts and kills it. The register tells its progress
 * on standard output, which the test gathers into one long text. The test reads the starting stock
 * and last sale first, closes its connections while registers run, and compares the database with
 * invoices, papers and cards only after the last one has ended.
 */
#include <QApplication>
#include <QElapsedTimer>
#include <QRandomGenerator>
#include <QThread>

#include "conferencia.h"
#include "platform/testing/impressos.h"
#include "pos/counter/screen/UVendasCaixa.h"
#include "pos/station/partida_do_pdv.h"
#include "pos/testing/caixa_de_teste.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"
#include "tools/tef/tef_local.h"

using namespace pos;

namespace {

constexpr int quedas = 50;
constexpr quint32 semente = 20'240'615;  // the variable SEMENTE gives other moments
constexpr char opcaoDoCaixa[] = "--caixa";

// One message is one line, flushed at once: what still sat in the output buffer would be lost when
// the process is killed.
void diz(const QString& linha) {
    std::puts(qPrintable(linha.simplified()));
    std::fflush(stdout);
}

// Sorts what the register showed on its screen. Finding that a sale already had its invoice is the
// expected recovery and becomes "concluiu", which is counted at the end; TEF notices pass as they
// are. Whatever else turns up is marked ERRO, and queixaEm fails the test on it.
QString noticiaDe(const QString& mensagem) {
    if (mensagem.contains("já tinha NFC-e")) return "concluiu";
    return mensagem.contains(QRegularExpression("^(Confirmado|Cancelado|Transação TEF cancelada):")) ? mensagem : "ERRO " + mensagem;
}

// Everybody buys the same, 87,00 in all. After a power cut the cashier scans what the screen does not list, and charges what it shows.
void atendeUmCliente(Usuario& u) {
    // The basket is 27,90 + 24,20 + 34,90 = 87,00. The loop starts at the number of items the
    // recovered sale already holds, so after a cut with one item kept only two are scanned.
    const QString cesta[] = {"7891234000019\n", "2003700024208\n", "7891234000101\n"};
    for (size_t i = DM.venda.itens.size(); i < std::size(cesta); ++i) u.digita(cesta[i]);
    const int venda = DM.venda.iCodVenda;
    // Said before the payment and matched by "fechou" after it; from the two the test can tell
    // whether a closed sale was charged again.
    diz(QString("cobra %1.").arg(venda));
    // The sale's number picks the payment, so a sale taken up after a cut is paid the same way as
    // before it. With TEF the amounts are 50 + 37 or 17 + 30 + 40, both 87; numbers divisible by 3
    // pay in cash in either mode, 100 with 13 of change.
    if (DM.terminal.bCaixaUsaTEF && venda % 3 != 0) {
        u.na("Fechamento da Venda", [&] { u.digita(venda % 3 == 1 ? "50\n37" : "17\n30\n40"), u.tecla(Key_F5); });
    } else if (venda % 3 == 0) {
        u.na("Fechamento da Venda", [&] { u.digita("100"), u.tecla(Key_F5); });
        u.na("Troco", [&] { u.tecla(Key_Return); });
    } else if (venda % 3 == 1) {
        // F6 puts what is still owed, 37 after the 50 typed, on the line the cursor has reached.
        u.na("Fechamento da Venda", [&] { u.digita("50\n"), u.tecla(Key_F6), u.tecla(Key_F5); });
        // The card is still listed when the power failed after it was typed.
        u.na("Cartão", [&] {
            if (dynamic_cast<TForm*>(u.janela())->membros<TDBGrid>()[0]->linhas().vazia()) u.digita("1\n\n3\n\n\n");
            u.tecla(Key_Escape);
        });
    } else {
        // A sale on credit meets the customer dialog twice, from F11 and again on closing. The
        // second answer is laid down only after the first has been used.
        u.na("Informações do Cliente", [&] { u.digita("2\n5\n\n"); });
        u.tecla(Key_F11);
        u.na("Fechamento da Venda", [&] { u.tecla(Key_F5); });
        u.na("Informações do Cliente", [&] { u.digita("\n\n\n\n"); });
    }
    u.tecla(Key_F5);
    diz(DM.venda.iCodVenda ? "ERRO a venda ficou aberta" : QString("fechou %1.").arg(venda));
}

// The register that is killed: this same program, started again on the parent's station, with the database engine inside it.
int caixa(int clientes) {
    // Read before Usuario is built and put back after it, so that the register works in the
    // parent's folders whatever that constructor sets.
    const QByteArray estacao = qgetenv("PASTA_PROGRAMA"), impressao = qgetenv("PASTA_IMPRESSAO");
    Usuario u(BancoDeTeste::Novo);
    qputenv("PASTA_PROGRAMA", estacao), qputenv("PASTA_IMPRESSAO", impressao);
    const auto principal = abrePontoDeVenda({"caixa", "caixa"});
    // Said before the sales screen opens, since the test starts its clock here: kills can then
    // also fall on the recovery of the previous cut, not just on new sales.
    diz("pronto");
    const bool abriu = principal && Tela::abre("TFrmVendasCaixa");
    // Goes round once more than there are customers, so that messages left by the last one are
    // passed on too.
    for (int i = 0; i <= clientes; ++i) {
        for (const QString& mensagem : u.mensagens()) diz(noticiaDe(mensagem));
        if (abriu && i < clientes) atendeUmCliente(u);
    }
    diz(abriu ? "terminou" : "ERRO não abriu");
    return 0;
}

struct Caixa : QProcess {
    Caixa(int clientes, const QString& temporarios) {
        QProcessEnvironment ambiente = QProcessEnvironment::systemEnvironment();
        ambiente.insert("TMPDIR", temporarios);  // who is killed does not tidy up
        setProcessEnvironment(ambiente);
        // Standard error is merged in because an uncaught exception's "terminate" arrives there,
        // and queixaEm looks for it in the same text.
        setProcessChannelMode(MergedChannels);
        start(QCoreApplication::applicationFilePath(), {opcaoDoCaixa, QString::number(clientes)});
    }
    // Gives up when the process ends or stays silent for two minutes; the missing word then shows
    // in the checks on the text.
    void espera(const QByteArray& palavra) {
        while (!dito.contains(palavra) && waitForReadyRead(120'000)) dito += readAll();
    }
    // The comma makes the wait come first, so what was written up to the end, or up to the kill,
    // is read as well.
    QString fim() { return waitForFinished(300'000), QString::fromUtf8(dito + readAll()); }
    QByteArray dito;
};

QString queixaEm(const QString& dito) {
    const auto onde = dito.indexOf(QRegularExpression("ERRO|Nobody expected|terminate"));
    return onde < 0 ? QString() : dito.mid(onde, 600);
}

// "sale amount" of each, sorted.
QStringList cartoesConfirmados(const TEFLocal& tef) {
    // Only the payments, command CRT, are listed. Equal entries are kept, so a card confirmed
    // twice makes this list differ from cartoesGravados.
    QStringList cartoes;
    for (const TEFLocal::Lancamento& cartao : tef.emVigor("confirmada"))
        if (cartao.comando == u"CRT") cartoes << cartao.documento + ' ' + cartao.valor.formata();
    return cartoes.sort(), cartoes;
}
QStringList cartoesGravados(const Valor& anterior) {
    QStringList cartoes;
    for (const Linha& cartao :
        leTabela("SELECT P.COD_VENDA, P.VALOR FROM VENDAS_FORMAS_PAGAMENTO P JOIN VENDAS V ON V.COD_VEN = P.COD_VENDA "
                 "JOIN FORMAS_PAGAMENTO F ON F.CODIGO = P.COD_FORMA WHERE F.TIPO = 'CA' AND V.CANCELADA_VEN <> 1 AND V.COD_VEN > :V",
            {{"V", anterior}}))
        cartoes << cartao["COD_VENDA"].texto() + ' ' + cartao["VALOR"].moeda().formata();
    return cartoes.sort(), cartoes;
}

}  // namespace

class TesteDoCaixaDerrubado : public QObject {
    Q_OBJECT

private slots:
    void cinquentaQuedasNaoPerdemNemRepetemNada_data() {
        QTest::addColumn<bool>("comTEF");
        QTest::newRow("sem TEF") << false;
        QTest::newRow("com TEF") << true;
    }
    void cinquentaQuedasNaoPerdemNemRepetemNada() {
        QFETCH(bool, comTEF);
        CaixaDeTeste u;
        const TEFLocal tef(u.estacao.filePath("simulado"));
        if (comTEF) sql("UPDATE CAIXA SET TEF_CAI = 'S', ID_LOJA_TEF = '1'");
        u.configura("CNPJ_CREDENCIADORA", comTEF ? "01425787000104" : "");
        const SefazDeTeste sefaz;
        const Impressos impressos;
        const QTemporaryDir temporarios;
        u.emiteCom(sefaz);
        sql("UPDATE CLIENTE SET CONTROLAR_LIMITE = 'N'");  // how much is sold on credit depends on the machine's speed
        // Stock and last sale number are read before any register runs; everything later is
        // measured from these two.
        Estoque estoque = estoqueDaLoja();
        const Valor anterior = leValor("SELECT MAX(COD_VEN) FROM VENDAS");
        sessao().banco->desconecta(), u.banco.banco.desconecta();

        // The moments are spread over what the recovery and the first sales take on this machine, as it is loaded now.
        Caixa ensaio(2, temporarios.path());
        ensaio.espera("pronto");
        QElapsedTimer relogio;
        relogio.start();
        ensaio.espera("terminou");
        const qint64 duracaoMs = relogio.elapsed();
        QString dito = ensaio.fim();

        // A fixed seed draws the same fractions on each run, though the moments still stretch with
        // the measured duration.
        QRandomGenerator sorte(qEnvironmentVariableIsSet("SEMENTE") ? qEnvironmentVariableIntValue("SEMENTE") : semente);
        for (int i = 0; i < quedas; ++i) {
            QCOMPARE(queixaEm(dito), "");
            // Six customers against the two of the rehearsal, so the register should still be at
            // work when the kill comes.
            Caixa caixa(6, temporarios.path());
            caixa.espera("pronto");
            // Milliseconds times 0 to 999 give microseconds: with a rehearsal of 4000 ms, a draw
            // of 500 waits 2 seconds, and the longest wait stays just under 4.
            QThread::usleep(duracaoMs * sorte.bounded(1000));
            caixa.kill();
            dito += caixa.fim();
        }
        // The last register is left to finish, so that whatever the fiftieth kill interrupted is
        // recovered before the counting.
        dito += Caixa(1, temporarios.path()).fim();
        QCOMPARE(queixaEm(dito), "");

        QStringList papeis, chaves;
        for (const QString& arquivo : impressos.arquivos().filter(QRegularExpression("\\.pdf$"))) papeis << textoCorridoDoPdf(arquivo);
        for (const Linha& venda : leTabela("SELECT * FROM VENDAS WHERE COD_VEN > :V ORDER BY COD_VEN", {{"V", anterior}})) {
            const QString chave = venda["CHAVE_NFCE"].texto(), codigo = venda["COD_VEN"].texto();
            chaves << chave;
            QCOMPARE(venda["TOTAL_VEN"].moeda(), 87);
            // In the order of the sales, the invoice numbers must run 1, 2, 3 without a gap: a
            // kill may neither use up a number nor give it twice.
            QCOMPARE(venda["NFCE_NUM"].inteiro(), chaves.size());
            // The lambda takes each text by value because remove changes it. A sale without paper
            // goes on with an empty text, which divergencias reports.
            const auto papel = std::ranges::find_if(papeis, [&](QString texto) { return texto.remove(' ').contains(chave); });
            QCOMPARE(divergencias(venda, papel == papeis.end() ? "" : *papel, estoque), "");
            // A kill can fall between the closing and its line, so a missing "fechou" is accepted.
            // The full stop keeps sale 12 from matching sale 123.
            const auto fechou = dito.indexOf("fechou " + codigo + '.');
            QVERIFY2(fechou < 0 || dito.indexOf("cobra " + codigo + '.', fechou) < 0, "A closed sale was charged again");
        }
        QStringList autorizadas = sefaz.chaves();
        autorizadas.sort(), chaves.sort();
        // Equal lists rule out both an authorised invoice without a sale and a sale whose invoice
        // never arrived.
        QCOMPARE(autorizadas, chaves);
        // By now divergencias has taken each invoice's items out of `estoque`, so equality means
        // that stock left once for each sale.
        QVERIFY(estoqueDaLoja() == estoque);
        if (comTEF) {
            QCOMPARE(cartoesConfirmados(tef), cartoesGravados(anterior));
            // No card may be left approved yet neither confirmed nor undone.
            QVERIFY(tef.emVigor("aprovada").empty());
            qInfo("%d cards stand, %d were undone, %d cancelled", int(cartoesConfirmados(tef).size()), int(tef.emVigor("desfeita").size()),
                int(tef.emVigor("cancelada").size()));
        }
        // A sale says "cobra" once for each attempt, so the surplus over the number of sales is
        // the attempts that had to be repeated: 5 lines for 3 sales make 2.
        qInfo("%d sales; %d closes were cut short before the invoice, %d after it", int(chaves.size()),
            int(dito.count("cobra ") - chaves.size()), int(dito.count("concluiu")));
    }
};

int main(int argc, char** argv) {
    const QApplication aplicacao(argc, argv);
    // Decided before any test object exists, since the child must become a register and not start
    // the test again.
    if (QApplication::arguments().value(1) == opcaoDoCaixa) return caixa(QApplication::arguments().value(2).toInt());
    TesteDoCaixaDerrubado teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_caixa_derrubado.moc"
