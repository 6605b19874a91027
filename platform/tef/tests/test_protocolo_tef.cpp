/*
 * Plays payments through TFiscTEFD against a simulated client and compares the history which that
 * client kept with the expected one. Each scene builds its own Estacao, tells the client how to
 * behave, then charges, confirms or gives up. The scenes that fail midway go on to call
 * CancelarTransacoesPendentes, which has to settle what was left from the backup folder.
 */
#include <QTemporaryDir>
#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/tef/fisc_tefd.h"
#include "platform/testing/teste.h"
#include "tools/tef/tef_local.h"

using M = MensagemTEF;

namespace {

struct Estacao {
    QTemporaryDir pasta;
    // Members are initialised in the order of declaration: the variable must name the new folder
    // before the client and tef below are built.
    bool pronta = qputenv("PASTA_PROGRAMA", pasta.path().toUtf8());
    TEFLocal cliente{pasta.filePath("simulado")};
    TFiscTEFD tef;

    explicit Estacao(int numero = 1) : tef(*clientePorArquivo(numero), "copias") {}
    TransacaoTEF cobra(Currency valor) { return tef.pede(pedidoCRT(valor, 77), 5, 2); }
};

}  // namespace

class TesteDoProtocoloTEF : public QObject {
    Q_OBJECT

private slots:
    void osArquivos() {
        QCOMPARE(pedidoCRT(63.80_c, 12).poe(M::Numero, "7").arquivo(),
            "000-000 = CRT\r\n001-000 = 7\r\n002-000 = 12\r\n003-000 = 6380\r\n004-000 = 0\r\n999-999 = 0\r\n");
        // The literal is split after \xC9 because the D that follows is a hexadecimal digit and
        // would be taken into the escape.
        M resposta = M::de(
            "000-000 = CRT\r\n003-000 = 12000\r\n010-000 = REDE\r\n013-000 = 022167\r\n029-001 = \"  CR\xC9"
            "DITO \"\r\n029-002 = \"\"\r\n713-002 = x = y\r\n999-999 = 0\r\n");
        QCOMPARE(resposta.valor(), 120);
        QCOMPARE(resposta[M::Autorizacao], "022167");
        QCOMPARE(resposta.administradora(), "REDE");
        QCOMPARE(resposta.comprovante(), (QStringList{"  CRÉDITO ", ""}));
        QCOMPARE(resposta.le(713, 2), "x = y");
        // Without field 729 the receipt lines ask for the confirmation; a "1" there overrules
        // them. The order matters, since poe changes resposta itself.
        QVERIFY(resposta.pedeConfirmacao() && !resposta.poe(M::PedeConfirmacao, "1").pedeConfirmacao());
    }

    void cadaClienteNasSuasPastas() {
        for (const ClienteTEF& cliente : clientesPorArquivo()) {
            Estacao e(cliente.numero);
            e.tef.confirma(e.cobra(12.34_c));
            QCOMPARE(e.cliente.historico(), "aprovada 12,34; confirmada 12,34");
            QVERIFY(e.tef.RespostasPendentes().empty() && !e.tef.haRespostaPorLer());
        }
    }

    void oQueNaoServeEDesfeito() {
        // erro is a part of the message expected from the charge, historico what the client has
        // done once the cleanup is over. It stays empty after a refusal, as nothing was approved.
        const struct {
            const char *cena, *erro, *historico;
        } casos[] = {{"recusa SEM SALDO", "SEM SALDO", ""}, {"morre", "Inconsistência no campo 999", "aprovada 30,00; desfeita 30,00"},
            {"outro-numero", "Inconsistência no campo 001", "aprovada 30,00; desfeita 30,00"},
            {"saque -4,00", "O TEF aprovou 26,00", "aprovada 26,00; desfeita 26,00"},
            {"mudo", "interrompida", "aprovada 30,00; desfeita 30,00"}, {"lento 1", "interrompida", "aprovada 30,00; desfeita 30,00"}};
        for (const auto& caso : casos) {
            Estacao e;
            e.cliente.diz(caso.cena);
            bool esc = QString(caso.erro) == u"interrompida";
            // When esc is set, the first wait for an answer gets false and clears it, so the
            // cleanup that follows can wait undisturbed. Waits for a status are not interrupted.
            e.tef.OnAguardaResp = [&](const EsperaDoTEF& espera) { return !(espera.pelaResposta && std::exchange(esc, false)); };
            QVERIFY2(erroDe([&] { e.cobra(30); }).contains(caso.erro), caso.cena);
            e.tef.CancelarTransacoesPendentes();
            QCOMPARE(e.cliente.historico(), caso.historico);
            QVERIFY2(e.tef.RespostasPendentes().empty() && !e.tef.haRespostaPorLer(), caso.cena);
        }
    }

    void escNaoInterrompeAConfirmacao() {
        Estacao e;
        const TransacaoTEF cartao = e.cobra(30);
        // Set only after the charge, so that it is the confirmation alone whose waits are all told
        // to stop.
        e.tef.OnAguardaResp = [](auto&) { return false; };
        e.tef.confirma(cartao);
        QCOMPARE(e.cliente.historico(), "aprovada 30,00; confirmada 30,00");
    }

    void umEstornoRecusadoEDitoUmaVez() {
        Estacao e;
        // The second request confirms the first payment. Giving up both therefore leaves 20.00 to
        // be undone and 30.00 to be cancelled by a new operation, which is the one the client can
        // refuse.
        e.cobra(30), e.cobra(20);
        for (const TransacaoTEF& cartao : e.tef.RespostasPendentes()) e.tef.desiste(cartao);
        e.cliente.diz("recusa FORA DO PRAZO");
        QVERIFY(erroDe([&] { e.tef.CancelarTransacoesPendentes(); }).startsWith(u"FORA DO PRAZO\nO cartão continua cobrado."));
        // The refused payment has left the backup folder too, so a further cleanup would not
        // report it again.
        QVERIFY(e.tef.RespostasPendentes().empty());
    }

    void umEstornoEsperaPeloCliente() {
        Estacao e;
        e.cobra(30), e.cobra(20);
        for (const TransacaoTEF& cartao : e.tef.RespostasPendentes()) e.tef.desiste(cartao);
        e.cliente.diz("ausente");
        // A short wait keeps the scene quick while nobody answers; the former value is put back
        // before the client returns.
        const auto espera = std::exchange(e.tef.esperaDoStatus, std::chrono::milliseconds(100));
        QCOMPARE(erroDe([&] { e.tef.CancelarTransacoesPendentes(); }), "TEF não responde");
        // The request must not stay behind, or the client would find it on its return, after the
        // cashier was told of the failure.
        QVERIFY(!existeArquivo(clientePorArquivo(1)->pedido));

        e.tef.esperaDoStatus = espera;
        e.cliente.diz("normal"), e.cliente.diz("morre");
        QVERIFY(erroDe([&] { e.tef.CancelarTransacoesPendentes(); }).startsWith("Inconsistência"));
        // The run before broke off with an incomplete answer. This one finishes from what was
        // stored, and the history shows 30.00 cancelled just once.
        e.tef.CancelarTransacoesPendentes();
        QCOMPARE(e.cliente.historico(), "aprovada 30,00; confirmada 30,00; aprovada 20,00; desfeita 20,00; cancelada 30,00");
        QVERIFY(e.tef.RespostasPendentes().empty());
    }
};

QTEST_GUILESS_MAIN(TesteDoProtocoloTEF)
#include "test_protocolo_tef.moc"
