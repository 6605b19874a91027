#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTest>
#include <future>

#ifdef Q_OS_UNIX
#include <fcntl.h>
#include <poll.h>
#include <unistd.h>
#endif

#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/devices/balanca.h"
#include "platform/devices/porta.h"
#include "platform/testing/teste.h"

#ifdef Q_OS_UNIX
// The other end of COM3: a pseudo-terminal.
class BalancaDeTeste {
public:
    // The master side is already open here, because member initialisers run before this body.
    // Writing the slave's name under COM3 makes a later `Balanca{..., "COM3"}` open this terminal.
    BalancaDeTeste() {
        if (grantpt(mestre_) != 0 || unlockpt(mestre_) != 0) qFatal("no pseudo-terminal");
        GravaIni(iniDaEstacao, "Portas", "COM3", ptsname(mestre_));
        escravo_ = open(ptsname(mestre_), O_RDWR | O_NOCTTY);  // keeps the line up until the reader opens it
    }
    ~BalancaDeTeste() {
        close(escravo_);
        close(mestre_);
    }

    // Byte by byte, as a slow line delivers them. False when it was not asked by ENQ.
    bool responde(const QByteArray& resposta) const {
        pollfd espera{mestre_, POLLIN, 0};
        char pedido = 0;
        // Waits up to a minute for a single ENQ byte (0x05), so a reader that never asks gives
        // false instead of a hang.
        if (poll(&espera, 1, 60'000) != 1 || read(mestre_, &pedido, 1) != 1 || pedido != '\x05') return false;
        return std::all_of(resposta.begin(), resposta.end(), [&](char byte) { return usleep(1000) == 0 && write(mestre_, &byte, 1) == 1; });
    }

    bool envia(const QByteArray& bytes) const { return write(mestre_, bytes.data(), size_t(bytes.size())) == bytes.size(); }

private:
    int mestre_ = posix_openpt(O_RDWR | O_NOCTTY);
    int escravo_ = -1;
};
#endif

class TestPortas : public QObject {
    Q_OBJECT

    std::optional<QTemporaryDir> pasta_;

private slots:
    // Runs before each test. Replacing the folder deletes the previous one with its ini file, and
    // clearing PASTA_IMPRESSAO keeps one test's print folder from catching the next test's output.
    void init() {
        qputenv("PASTA_PROGRAMA", pasta_.emplace().path().toLocal8Bit());
        qunsetenv("PASTA_IMPRESSAO");
    }

    void impressoraDeRede() {
        QTcpServer impressora;
        QVERIFY(impressora.listen(QHostAddress::LocalHost));
        Porta porta(QString("127.0.0.1:%1").arg(impressora.serverPort()));
        // No second thread is needed: the system completes the connection while the server is
        // merely listening, and keeps the bytes until it is accepted below.
        porta.escreve("etiqueta");
        porta.fecha();
        QVERIFY(impressora.waitForNewConnection(60'000));
        QTcpSocket* conexao = impressora.nextPendingConnection();
        QVERIFY(conexao->waitForDisconnected(60'000));
        QCOMPARE(conexao->readAll(), "etiqueta");
    }

    void pastaDeImpressaoRecebeCadaTrabalho() {
        qputenv("PASTA_IMPRESSAO", pasta_->filePath("saida").toLocal8Bit());
        // Each pass makes its own port for the same printer name, so the two files show that a
        // second job does not overwrite the first.
        for (int i = 0; i < 2; ++i) Porta::deImpressao("LPT1").escreve("x");
        QCOMPARE(QDir(pasta_->filePath("saida")).entryList(QDir::Files).size(), 2);
    }

#ifdef Q_OS_UNIX
    void portaQueFaltaDizOQueFazer() {
        QVERIFY(erroDe([] { Porta("LPT1:"); }).contains("\"LPT1=dispositivo\" na seção [Portas]"));
        GravaIni(iniDaEstacao, "Portas", "LPT1", "/dev/impressora-desligada");
        // The entry is stored as LPT1 but asked for as lpt1: the lookup ignores case, and the
        // message repeats the name as the caller wrote it.
        QVERIFY(erroDe([] { Porta("lpt1"); }).contains("abrir a porta lpt1"));
        QVERIFY(erroDe([] { Porta("/dev/full").escreve("x"); }).contains("enviar dados"));
    }

    void filaSoRecebeOTrabalhoInteiro() {
        // The fake `lp` appends its arguments and then its input to `fila`. Since it appends, a
        // job sent by mistake would stay visible next to the right one.
        gravaArquivo("lp", "#!/bin/sh\n{ echo \"$@\"; cat; } >> \"$PASTA_PROGRAMA/fila\"\n");
        QFile::setPermissions(caminho("lp"), QFile::ReadOwner | QFile::ExeOwner);
        qputenv("PATH", pasta_->path().toLocal8Bit() + ':' + qgetenv("PATH"));
        GravaIni(iniDaEstacao, "Portas", "\\\\estacao\\ETIQUETA", "fila:ETIQUETA");
        // This port goes away without `fecha`, so its text must not reach the queue.
        Porta("\\\\estacao\\ETIQUETA").escreve("abandonado");
        Porta porta("\\\\estacao\\ETIQUETA");
        porta.escreve("inteiro");
        porta.fecha();
        QCOMPARE(leArquivo("fila"), "-d ETIQUETA -o raw\ninteiro");
    }

    void balancaPesa() {
        // '<' and '>' stand for STX and ETX. "<01250>" is 1.25, with three implied decimals;
        // "50><00333>" starts with the tail of an earlier frame, which must be skipped; "<0125>"
        // is one digit short and counts as nothing read.
        const std::tuple<QByteArray, Currency, Pesagem::Codigo> casos[] = {{"<01250>", 1.25_c, Pesagem::Pesou},
            {"50><00333>", 0.333_c, Pesagem::Pesou}, {"<IIIII>", 0, Pesagem::Instavel}, {"<NNNNN>", 0, Pesagem::Negativo},
            {"<SSSSS>", 0, Pesagem::Sobrepeso}, {"<00000>", 0, Pesagem::NadaLido},
            { "<0125>",
                0,
                Pesagem::NadaLido }};
        for (auto [resposta, peso, codigo] : casos) {
            const BalancaDeTeste aparelho;
            auto respondeu = std::async(&BalancaDeTeste::responde, &aparelho, resposta.replace('<', '\x02').replace('>', '\x03'));
            const Pesagem pesagem = Balanca{2, "COM3"}.le(60'000);
            QVERIFY(respondeu.get());
            QCOMPARE(pesagem.peso, peso);
            QCOMPARE(pesagem.codigo, codigo);
        }
    }

    void balancaContinua() {
        // '\xB0' is '\x30' with the top bit set, and must give the same weight. The digits sent
        // are the same in every case, so a zero weight comes from the status byte alone.
        const std::tuple<char, Currency, Pesagem::Codigo> casos[] = {{'\x30', 1.25_c, Pesagem::Pesou}, {'\xB0', 1.25_c, Pesagem::Pesou},
            {'\x38', 0, Pesagem::Instavel}, {'\x32', 0, Pesagem::Negativo}, {'\x34', 0, Pesagem::Sobrepeso},
            { '\x20',
                0,
                Pesagem::NadaLido }};
        for (const auto& [estado, peso, codigo] : casos) {
            const BalancaDeTeste aparelho;
            // The explicit launch policy matters: a deferred task would never become ready, and
            // the loop below would not end.
            auto leitura = std::async(std::launch::async, [] { return Balanca{3, "COM3"}.le(60'000); });
            while (leitura.wait_for(std::chrono::milliseconds(20)) != std::future_status::ready)
                QVERIFY(aparelho.envia(QByteArray("00\r,\x02-") + estado + "   1250000000\r,"));
            const Pesagem pesagem = leitura.get();
            QCOMPARE(pesagem.peso, peso);
            QCOMPARE(pesagem.codigo, codigo);
        }
    }

    void balancaMudaOuDesconhecida() {
        const BalancaDeTeste aparelho;
        // Nobody answers on the terminal, so the reading has to give up after its 50 ms. The outer
        // parentheses keep the comma between the braces from splitting the macro's arguments.
        QCOMPARE((Balanca{1, "COM3"}.le(50).codigo), Pesagem::NadaLido);
        QVERIFY(erroDe([] { Balanca{4, "COM3"}.ativa(); }).contains("protocolo"));
        QVERIFY(erroDe([] { Balanca{1, "COM4"}.ativa(); }).contains("COM4"));
    }
#else
    void portaQueFaltaDizOQueFazer() {
        VERIFICA_TEXTO(erroDe([] { Porta("LPT9:"); }), "\"LPT9=fila:IMPRESSORA\" na seção [Portas]");
        Porta porta("\\\\outra\\ETIQUETA");
        porta.escreve("x");
        // Opening and writing pass for an unknown network printer; the failure comes only when the
        // job is closed.
        VERIFICA_TEXTO(erroDe([&] { porta.fecha(); }), "não há impressora com este nome");
    }

    void balanca() { QSKIP("Windows has no pseudo-terminal to play the scale."); }
#endif
};

QTEST_GUILESS_MAIN(TestPortas)
#include "test_portas.moc"
