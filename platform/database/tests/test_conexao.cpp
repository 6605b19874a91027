/*
 * Tests connections, shared files, backups and lost servers against real databases, both embedded
 * files and a private server. Where a second program is needed, OutroPrograma starts this same
 * executable with a role; main then runs fazPapel instead of the tests and prints the error text,
 * which the parent compares. Where a line must break, erroNaLinha relays the traffic between
 * station and server and interferes halfway. The tests share one folder and one server, so file
 * names differ between tests, and a test that brings the server down starts it again.
 */
#include <QScopeGuard>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTest>
#include <csignal>
#include <future>

#ifdef Q_OS_UNIX
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>
#else
#include <fcntl.h>
#include <io.h>
#include <share.h>
#endif

#include "platform/base/caminhos.h"
#include "platform/database/banco.h"
#include "platform/database/cliente_firebird.h"
#include "platform/database/copia_de_seguranca.h"
#include "platform/database/erros_do_banco.h"
#include "platform/database/testing/servidor_de_teste.h"
#include "platform/testing/maquina.h"
#include "platform/testing/teste.h"

namespace {

// Each run of vendeMuito lowers the balance by this much, so the final balance tells how many runs
// got through whole.
constexpr int vendasPorPrograma = 50;

void criaLoja(const Conexao& conexao) {
    Banco::cria(conexao);
    Banco banco(conexao);
    // The table is committed before the row is inserted, because the engine lets a new table be
    // used only after that.
    Transacao(banco).script("CREATE TABLE ESTOQUE (SALDO INT, NOME VARCHAR(9)); COMMIT; INSERT INTO ESTOQUE VALUES (0, 'Pão'); COMMIT;");
}

int saldo(Transacao& t) { return t.valor("SELECT SALDO FROM ESTOQUE").inteiro(); }
// The row holds 'Pão', so this also depends on a comparison that ignores case and accents; without
// it no row would match and the balance would stay at 0.
void vende(Transacao& t) { t.executa("UPDATE ESTOQUE SET SALDO = SALDO - 1 WHERE NOME = 'PAO'"); }

// About a megabyte of a backup.
void anotaMuito(const Conexao& conexao) {
    Banco banco(conexao);
    Transacao(banco).script(R"(CREATE TABLE NOTAS (CHAVE CHAR(36)); COMMIT; SET TERM ^;
        EXECUTE BLOCK AS DECLARE I INT = 0; BEGIN WHILE (I < 20000) DO
            BEGIN INSERT INTO NOTAS VALUES (UUID_TO_CHAR(GEN_UUID())); I = I + 1; END END^ COMMIT^)");
}

// One transaction for each sale, and one that waits: programs selling at once compete for the same
// row, and queue up instead of failing.
void vendeMuito(const Conexao& conexao) {
    Banco banco(conexao);
    for (int vendas = 0; vendas < vendasPorPrograma; ++vendas) {
        Transacao t(banco, Transacao::Espera);
        vende(t);
        t.confirma();
    }
}

#ifdef Q_OS_UNIX
constexpr bool emUnix = true;

// With the signal ignored, a write beyond the limit fails with an error instead of killing the
// process. Only the soft limit changes, so a call without argument can raise it again.
void limitaArquivos(rlim_t bytes = RLIM_INFINITY) {
    signal(SIGXFSZ, SIG_IGN);
    rlimit limite{};
    getrlimit(RLIMIT_FSIZE, &limite);
    limite.rlim_cur = std::min(bytes, limite.rlim_max);
    setrlimit(RLIMIT_FSIZE, &limite);
}

// The group goes first, since after setuid the process has no right to change it. Whoever is not
// root has nothing to give up.
void perdePrivilegios() {
    constexpr uid_t ninguem = 65534;
    if (geteuid() == 0 && (setgid(ninguem) != 0 || setuid(ninguem) != 0)) throw Erro("setuid");
}

// The lock lasts as long as the file object stays open.
bool prende(QFile& arquivo) { return arquivo.open(QIODevice::ReadOnly) && flock(arquivo.handle(), LOCK_EX | LOCK_NB) == 0; }
#else
constexpr bool emUnix = false;

void limitaArquivos(int = 0) {}
void perdePrivilegios() {}
bool prende(QFile& arquivo) {
    const int aberto = _wsopen(reinterpret_cast<const wchar_t*>(arquivo.fileName().utf16()), _O_RDWR, _SH_DENYRW);
    return arquivo.open(aberto, QIODevice::ReadWrite, QFile::AutoCloseHandle);
}
#endif

// What this program does when a test starts it as another one.
void fazPapel(const QString& papel, const Conexao& conexao) {
    // An error thrown in a role travels up to main, which prints it for the parent.
    if (papel == "vende") vendeMuito(conexao);
    if (papel == "atualiza") {
        Banco banco(conexao);
        Transacao(banco).script(R"(ALTER TABLE ESTOQUE ADD MINIMO INT; COMMIT; CREATE INDEX POR_NOME ON ESTOQUE (NOME); COMMIT;
            CREATE TRIGGER VAZIO FOR ESTOQUE BEFORE UPDATE AS BEGIN END; COMMIT;)");
    }
    if (papel == "cria-sem-privilegios") {
        perdePrivilegios();
        // Creating and selling both happen after the rights are gone, so the folders that the
        // engine needs must be within reach of an ordinary user too.
        criaLoja(conexao);
        vendeMuito(conexao);
    }
    if (papel == "cria-sem-espaco") {
        // The limit holds for the whole process, which is why this is a role and not done among
        // the tests.
        limitaArquivos(1'200'000);
        Banco::cria(conexao);
    }
    if (papel == "enche") {
        limitaArquivos(4'000'000);
        Banco banco(conexao);
        Transacao t(banco);
        // All rows go in within a single transaction, so running out of room must leave none of
        // them behind.
        t.executa(
            "EXECUTE BLOCK AS DECLARE I INT = 0; BEGIN WHILE (I < 500000) DO BEGIN INSERT INTO ESTOQUE VALUES (:I, 'X'); I = I + 1; END "
            "END");
        t.confirma();
    }
}

// Starts without what this program has prepared for itself.
class OutroPrograma {
public:
    OutroPrograma(const QString& papel, const QString& arquivo, const QString& pastaDeTravas = {}) {
        QProcessEnvironment ambiente = QProcessEnvironment::systemEnvironment();
        ambiente.remove("FIREBIRD");
        // An empty value counts as unset on Unix, and the child then finds the common lock folder
        // by itself; a path makes it look like a program of another user.
        ambiente.insert("FIREBIRD_LOCK", pastaDeTravas);
        processo_.setProcessEnvironment(ambiente);
        processo_.start(QCoreApplication::applicationFilePath(), {"--papel", papel, arquivo});
    }
    // Waits for the end without limit. An empty text means success; a child that dies tells
    // nothing itself, hence the word of its own.
    QString erro() {
        processo_.waitForFinished(-1);
        return processo_.exitStatus() == QProcess::NormalExit ? QString::fromUtf8(processo_.readAllStandardOutput()) : "crashed";
    }

private:
    QProcess processo_;
};

// The line between a server and the station that `usa` it. After half a megabyte of answers, with the next one still to come, `acontece`
// runs and tells whether the line holds.
QString erroNaLinha(Conexao conexao, const std::function<QString(const Conexao&)>& usa, const std::function<bool()>& acontece) {
    const qsizetype inicio = conexao.endereco.indexOf(u'/') + 1, tamanho = conexao.endereco.indexOf(u':') - inicio;
    QTcpSocket servidor;
    servidor.connectToHost(QHostAddress::LocalHost, conexao.endereco.sliced(inicio, tamanho).toUShort());
    QTcpServer entrada;
    if (!servidor.waitForConnected() || !entrada.listen(QHostAddress::LocalHost)) return "There is no line.";
    conexao.endereco.replace(inicio, tamanho, QString::number(entrada.serverPort()));
    // The station works in another thread because this one has to keep passing its bytes on.
    std::future<QString> erro = std::async(std::launch::async, usa, conexao);
    entrada.waitForNewConnection(60'000);
    const std::unique_ptr<QTcpSocket> estacao(entrada.nextPendingConnection());
    // Passes on what has arrived within a millisecond. No event loop runs here, so the bytes must
    // be pushed out by waiting before the next turn.
    const auto passa = [](QTcpSocket& de, QTcpSocket& para) {
        de.waitForReadyRead(1);
        const QByteArray bytes = de.readAll();
        para.write(bytes);
        while (para.bytesToWrite() > 0 && para.waitForBytesWritten()) {
        }
        return bytes.size();
    };
    bool aconteceu = false;
    for (qsizetype vindos = 0; estacao->state() == QTcpSocket::ConnectedState && servidor.state() == QTcpSocket::ConnectedState;) {
        // The exchange lets acontece run a single time. If it returns false the line is cut at
        // once; otherwise the relay goes on until one side hangs up.
        if (vindos > 500'000 && !std::exchange(aconteceu, true) && !acontece()) break;
        passa(*estacao, servidor);
        vindos += passa(servidor, *estacao);
    }
    // Hanging up comes before the wait for the result: a station still expecting an answer would
    // otherwise keep its thread, and this one, waiting.
    estacao->close();
    // The prefix marks a run that was over before acontece had its turn.
    return aconteceu ? erro.get() : "It ended too early. " + erro.get();
}

QString erroAoAbrir(const Conexao& conexao) {
    return erroDe([&] { Banco(conexao).conecta(); });
}

}  // namespace

class TestConexao : public QObject {
    Q_OBJECT
    QTemporaryDir pasta;
    // Starts along with the test object, before the first test runs.
    ServidorDeTeste servidor;

private slots:
    void variosProgramasNoMesmoArquivo() {
        const Conexao conexao{pasta.filePath("comum.fdb")};
        criaLoja(conexao);
        Banco banco(conexao);
        Transacao t(banco);
        QCOMPARE(saldo(t), 0);
        // Two other programs and this one sell at the same time while t stays open, so the balance
        // must end at -150. A lost update would leave it higher.
        OutroPrograma um("vende", conexao.endereco), dois("vende", conexao.endereco);
        vendeMuito(conexao);
        QCOMPARE(um.erro() + dois.erro(), "");
        QCOMPARE(saldo(t), -3 * vendasPorPrograma);

        // The open transaction has read ESTOQUE, so it ends before another program alters that
        // table. The connection itself stays.
        t.confirma();
        QCOMPARE(OutroPrograma("atualiza", conexao.endereco).erro(), "");

        // The connection of banco still reserves the file for its own lock folder, so a program
        // with another folder must be turned away.
        const QTemporaryDir travasDeOutroUsuario;
        const QString erro = OutroPrograma("vende", conexao.endereco, travasDeOutroUsuario.path()).erro();
        QCOMPARE(erro.contains("bloqueado por outro programa"), emUnix);  // Windows has one folder for all
    }

    void usuarioSemPrivilegios() {
        if (!emUnix) QSKIP("Only Unix lets a process change its user.");
        const QTemporaryDir deTodos("/tmp/loja-XXXXXX");
        // In Qt's flags 0x7777 is every right for everyone, so the child can still create files
        // here after it has stopped being root.
        QFile::setPermissions(deTodos.path(), QFile::Permissions(0x7777));
        QCOMPARE(OutroPrograma("cria-sem-privilegios", deTodos.filePath("loja.fdb")).erro(), "");
    }

    void arquivoAusenteDanificadoOuBloqueado() {
        const QString bom = pasta.filePath("bom.fdb");
        criaLoja({bom});
        const QByteArray conteudo = leArquivo(bom);
        gravaArquivo(pasta.filePath("vazio.fdb"), "");
        gravaArquivo(pasta.filePath("texto.fdb"), QByteArray(100'000, 'x'));
        gravaArquivo(pasta.filePath("cortado.fdb"), conteudo.left(30'000));
        // The beginning is intact and zeros follow, so the damage shows up only past the first
        // 8192 bytes.
        gravaArquivo(pasta.filePath("rasurado.fdb"), conteudo.left(8192) + QByteArray(conteudo.size(), 0));
        QFile preso(bom);
        // Held until the method ends, for the last case of the table.
        QVERIFY(prende(preso));

        const std::pair<QString, QString> casos[] = {{"ausente.fdb", "não foi encontrado"}, {"vazio.fdb", "danificado"},
            {"texto.fdb", "danificado"}, {"cortado.fdb", "danificado"}, {"rasurado.fdb", "danificado"}, {"bom.fdb", "bloqueado"}};
        for (const auto& [nome, trecho] : casos) {
            // The same fault must be told in the same words whether the embedded engine or a
            // server meets it.
            VERIFICA_TEXTO(erroAoAbrir({pasta.filePath(nome)}), trecho);
            // Wine's locks hold nobody outside.
            if (emUnix || trecho != "bloqueado") VERIFICA_TEXTO(erroAoAbrir(servidor.conexao(pasta.filePath(nome))), trecho);
        }
    }

    // The file goes back and forth between embedded engine and server, and a restore replaces it
    // in between. Two rounds of 50 sales must survive all of it, so the balance ends at -100.
    void arquivoPassaParaOServidor() {
        const QString arquivo = pasta.filePath("muda.fdb"), copia = pasta.filePath("muda.bck");
        const auto noServidor = [&] { return servidor.conexao(arquivo); };  // in Wine the file's name changes
        criaLoja({arquivo});
        vendeMuito(noServidor());
        copiaBanco({arquivo}, copia);
        restauraBanco({arquivo}, copia, Restauracao::Substitui);
        vendeMuito(noServidor());
        Banco banco({arquivo});
        Transacao t(banco);
        QCOMPARE(saldo(t), -2 * vendasPorPrograma);
    }

    void criarNuncaSobrescreve() {
        for (const Conexao& conexao : {Conexao{pasta.filePath("unico.fdb")}, servidor.conexao("unico.fdb")}) {
            criaLoja(conexao);
            VERIFICA_TEXTO(erroDe([&] { Banco::cria(conexao); }), "já existe");
            Banco banco(conexao);
            // The refused creation must also have left the contents alone.
            QCOMPARE(Transacao(banco).valor("SELECT NOME FROM ESTOQUE"), Valor("Pão"));
        }
    }

    void criacaoInterrompidaNaoDeixaNada() {
        const QTemporaryDir disco;
        const QString arquivo = disco.filePath("loja.fdb");
        for (const Conexao& conexao : {Conexao{arquivo}, servidor.conexao(arquivo)}) {
            const auto cria = [&](const QString& resto) {
                Banco::cria(conexao, [&](Banco& novo) { Transacao(novo).script("CREATE TABLE T (N INTEGER NOT NULL); COMMIT;" + resto); });
            };
            // NULL in a NOT NULL column makes the filling step fail after the table is already
            // committed; the half-made file must still disappear.
            QVERIFY(!erroDe([&] { cria("INSERT INTO T VALUES (NULL);"); }).isEmpty());
            QVERIFY(QDir(disco.path()).isEmpty());

            cria("INSERT INTO T VALUES (7); COMMIT;");
            {
                Banco banco(conexao);
                // The join yields a row only if forced writes are on, so a single comparison
                // checks both the value and that setting.
                QCOMPARE(Transacao(banco).valor("SELECT N FROM T CROSS JOIN MON$DATABASE WHERE MON$FORCED_WRITES = 1"), Valor(7));
            }
            // Clears the folder so that the next pass, through the server, can use the same name.
            QVERIFY(QFile::remove(arquivo));
        }
    }

    void discoCheio() {
        if (!emUnix) QSKIP("Only Unix limits the size of a process's files.");
        const QTemporaryDir disco;
        const Conexao conexao{disco.filePath("loja.fdb")};
        VERIFICA_TEXTO(OutroPrograma("cria-sem-espaco", conexao.endereco).erro(), "cheio");
        QVERIFY(QDir(disco.path()).isEmpty());

        criaLoja(conexao);
        VERIFICA_TEXTO(OutroPrograma("enche", conexao.endereco).erro(), "cheio");
        Banco banco(conexao);
        // The row from criaLoja is all that remains: the rows inserted before the disk was full
        // have been undone.
        QCOMPARE(Transacao(banco).consulta("SELECT * FROM ESTOQUE").tamanho(), 1);
    }

    void senhaErrada() {
        Conexao conexao = servidor.conexao("senha.fdb");
        // Created with the right password, so that nothing but the password can be the cause of
        // the refusal.
        Banco::cria(conexao);
        conexao.senha = "errada";
        VERIFICA_TEXTO(erroAoAbrir(conexao), "usuário ou a senha");
    }

    // It may ask for any method that the station offers, and the old one's digest can be cracked.
    void servidorFalso() {
        // A bare listener stands in for the server. It reads the station's first message, in which
        // the login methods are named, and hangs up.
        QTcpServer falso;
        QVERIFY(falso.listen(QHostAddress::LocalHost));
        const Conexao conexao{QString("127.0.0.1/%1:loja.fdb").arg(falso.serverPort()), "SYSDBA", "masterkey"};
        std::future<QString> erro = std::async(std::launch::async, [&] { return erroAoAbrir(conexao); });
        QVERIFY(falso.waitForNewConnection(60'000));
        QTcpSocket& estacao = *falso.nextPendingConnection();
        QVERIFY(estacao.waitForReadyRead(60'000));
        const QByteArray oferta = estacao.readAll();
        // Without this the station would go on waiting for an answer, and erro.get() with it.
        estacao.close();
        QVERIFY(!erro.get().isEmpty());
        QVERIFY(oferta.contains("Srp256") && !oferta.contains("Legacy"));
    }

    void instantaneoNaoVeOQueVeioDepois() {
        const Conexao conexao{pasta.filePath("instantaneo.fdb")};
        criaLoja(conexao);
        Banco banco(conexao);
        Transacao relatorio(banco, Transacao::Instantaneo), venda(banco);
        QCOMPARE(saldo(relatorio), 0);
        vende(venda);
        venda.confirma();
        QCOMPARE(saldo(relatorio), 0);
        // The row has changed since the snapshot was taken, so writing to it must fail rather than
        // overwrite the sale unseen.
        QVERIFY(!erroDe([&] { vende(relatorio); }).isEmpty());
        relatorio.desfaz();
        // After the rollback the next use takes a new snapshot, which includes the sale.
        QCOMPARE(saldo(relatorio), -1);
    }

    // Both connections end, along with the uncommitted sale. Using outro connects it anew, and
    // that must be the one attachment the server counts; the engine's own are left out by the
    // flag.
    void desconectaTodos() {
        const Conexao conexao = servidor.conexao("todos.fdb");
        criaLoja(conexao);
        Banco um(conexao), outro(conexao);
        Transacao aberta(um);
        vende(aberta);
        outro.conecta();

        Banco::desconectaTodos();
        Transacao depois(outro);
        QCOMPARE(depois.valor("SELECT COUNT(*) FROM MON$ATTACHMENTS WHERE MON$SYSTEM_FLAG = 0"), Valor(1));
        // The owner of the lost sale has to be told when confirming, since nothing was saved.
        VERIFICA_TEXTO(erroDe([&] { aberta.confirma(); }), "foi perdida");
        QCOMPARE(saldo(depois), 0);
    }

    void copiaERestaura_data() {
        QTest::addColumn<bool>("embutido");
        QTest::newRow("embedded") << true;
        QTest::newRow("server") << false;
    }
    void copiaERestaura() {
        QFETCH(bool, embutido);
        const QTemporaryDir disco;
        const Conexao loja = embutido ? Conexao{disco.filePath("loja.fdb")} : servidor.conexao(disco.filePath("loja.fdb"));
        const QString naPasta = disco.filePath("ensaio.fdb");
        // On the server the second database needs its path as the server's machine sees it.
        const Conexao ensaio = noMesmoServidor(loja, embutido ? naPasta : nomeNaMaquina(naPasta));
        const QString copia = disco.filePath("cópia de hoje.bck"), cortada = disco.filePath("cortada.bck");
        criaLoja(loja);
        anotaMuito(loja);
        Banco banco(loja);
        const auto le = [&](const QString& sql) { return Transacao(banco).valor(sql).inteiro(); };

        Transacao venda(banco);
        // Left unconfirmed during the backup, so the copy holds a balance of 0 and the database
        // ends up with -1. From here on the balance tells the two apart.
        vende(venda);
        QStringList linhas;
        const auto anota = [&](const QString& linha) { linhas << linha; };
        copiaBanco(loja, copia, anota);
        venda.confirma();
        // Progress lines are required of the embedded engine only.
        QVERIFY(!embutido || (linhas.size() > 10 && linhas.last().contains("closing file")));
        VERIFICA_TEXTO(erroDe([&] { copiaBanco(loja, disco.filePath("sem pasta/a.bck")); }), "Não foi possível gravar a cópia");

        VERIFICA_TEXTO(erroDe([&] { restauraBanco(loja, copia, Restauracao::BancoNovo); }), "já existe");
        // The connection of banco is what keeps the file in use.
        VERIFICA_TEXTO(erroDe([&] { restauraBanco(loja, copia, Restauracao::Substitui); }), "está em uso");
        VERIFICA_TEXTO(erroDe([&] { restauraBanco(loja, cortada, Restauracao::Substitui); }), "Não foi possível ler");
        // Still -1: none of the refused restores has touched the database.
        QCOMPARE(le("SELECT SALDO FROM ESTOQUE"), -1);

        const QByteArray inteira = leArquivo(copia);
        // Nothing at all, half, and nearly everything: even a copy that lacks just its last 2000
        // bytes must not pass for a good one.
        for (const qsizetype tamanho : {qsizetype(0), inteira.size() / 2, inteira.size() - 2000}) {
            gravaArquivo(cortada, inteira.left(tamanho));
            VERIFICA_TEXTO(erroDe([&] { restauraBanco(ensaio, cortada, Restauracao::BancoNovo); }), "Não foi possível restaurar");
            // An empty copy fails before a database exists; the others leave an unfinished one,
            // which apagaBanco must be able to remove.
            if (tamanho > 0) apagaBanco(ensaio);
            QVERIFY(!QFile::exists(disco.filePath("ensaio.fdb")));
        }

        // Frees the file, so that this time the replacement is allowed.
        Banco::desconectaTodos();
        linhas.clear();
        restauraBanco(loja, copia, Restauracao::Substitui, anota);
        QVERIFY(!linhas.filter("20000 records restored").isEmpty());
        QCOMPARE(le("SELECT SALDO FROM ESTOQUE"), 0);
        // The count is 20000 only if the database is also online again with forced writes on;
        // otherwise the join is empty and gives 0.
        QCOMPARE(le("SELECT COUNT(*) FROM NOTAS CROSS JOIN MON$DATABASE WHERE MON$SHUTDOWN_MODE = 0 AND MON$FORCED_WRITES = 1"), 20000);
    }

    void copiaInterrompida() {
        Conexao loja = servidor.conexao("interrompida.fdb");
        criaLoja(loja);
        anotaMuito(loja);
        const QString copia = pasta.filePath("interrompida.bck");
        const auto erroCom = [&](const Conexao& conexao) {
            // However the backup fails, an unfinished copy must not stay on the disk, where it
            // could be taken for a good one.
            const QString erro = erroDe([&] { copiaBanco(conexao, copia); });

            return QFile::exists(copia) ? "A file is left." : erro;
        };
        // Goes straight to the server, past the relay, and ends every connection but its own. The
        // line itself holds, so the station hears of it from the server.
        const auto administradorDesliga = [&] {
            Banco banco(loja);
            Transacao(banco).script("DELETE FROM MON$ATTACHMENTS WHERE MON$ATTACHMENT_ID <> CURRENT_CONNECTION; COMMIT;");
            return true;
        };
        const auto faltaLuz = [&] { return servidor.derruba(), true; };

        VERIFICA_TEXTO(erroNaLinha(loja, erroCom, [] { return false; }), "foi perdida");
        VERIFICA_TEXTO(erroNaLinha(loja, erroCom, administradorDesliga), "foi perdida");
        VERIFICA_TEXTO(erroNaLinha(loja, erroCom, faltaLuz), "foi perdida");
        // The server is still down here, so this time the connection cannot even begin.
        VERIFICA_TEXTO(erroCom(loja), "não responde");
        servidor.inicia();
        if (emUnix) {
            // Half of what the backup takes. The server is already running and keeps its own
            // limits, so it is the copy written by this process that meets the bound.
            limitaArquivos(500'000);
            // Lifts the limit even if the check fails and leaves the method early; later tests
            // write files as well.
            const auto aoFim = qScopeGuard([] { limitaArquivos(); });
            VERIFICA_TEXTO(erroCom(loja), "espaço no disco");
        }
        loja.senha = "errada";
        VERIFICA_TEXTO(erroCom(loja), "usuário ou a senha");
    }

    // Where an answer breaks off decides what the client calls it, and some of these places are hardly ever hit.
    void respostaInterrompida() {
        // The errors are put together by hand from their codes, so no line has to break at the
        // right moment.
        Situacao situacao;
        for (const intptr_t codigo : {isc_net_read_err, isc_net_write_err, isc_req_sync}) {
            const intptr_t erros[] = {isc_arg_gds, codigo, isc_arg_end};
            VERIFICA_TEXTO(erroDeComando(Firebird::FbException(&situacao, erros), "loja.fdb", "SELECT").texto(), "foi perdida");
        }
    }

#ifdef Q_OS_UNIX
    // Nobody here can cut a line, but the system says how long it would wait.
    void servidorMudo() {
        const Conexao conexao = servidor.conexao("muda.fdb");
        criaLoja(conexao);
        Banco banco(conexao);
        banco.conecta();
        int vigiados = 0;
        // Tries every descriptor up to 999 and counts the sockets that carry the one-minute limit.
        // On anything that is not a TCP socket the question fails and adds nothing.
        for (int soquete = 0, limite = 0; soquete < 1000; ++soquete, limite = 0) {
            socklen_t tamanho = sizeof limite;
            vigiados += getsockopt(soquete, IPPROTO_TCP, TCP_USER_TIMEOUT, &limite, &tamanho) == 0 && limite == 60'000;
        }
        QCOMPARE(vigiados, 1);
    }
#endif

    void quedaDoServidor() {
        Conexao conexao = servidor.conexao("queda.fdb");
        criaLoja(conexao);
        // Leaves a mark in the session as soon as it begins. A connection made anew has the mark
        // only if this has run again.
        conexao.aoConectar = "SELECT RDB$SET_CONTEXT('USER_SESSION', 'CAIXA', '7') FROM RDB$DATABASE";
        Banco banco(conexao), ocioso(conexao), semPressa(conexao);
        ocioso.conecta();
        const auto caixa = [&] {
            return semPressa.le([](Transacao& t) { return t.valor("SELECT RDB$GET_CONTEXT('USER_SESSION', 'CAIXA') FROM RDB$DATABASE"); });
        };
        QCOMPARE(caixa(), Valor("7"));
        Transacao venda(banco), leitura(banco);
        vende(venda);
        venda.confirma();
        // One sale is confirmed and a second is pending when the server falls; the pending one has
        // to be reported as lost.
        vende(venda);
        QCOMPARE(saldo(leitura), -1);

        servidor.derruba();
        VERIFICA_TEXTO(erroDe([&] { saldo(leitura); }), "foi perdida");
        QVERIFY(!banco.conectado());
        // The first use discovered the loss, so this one tries to connect again and finds nobody.
        VERIFICA_TEXTO(erroDe([&] { saldo(leitura); }), "não responde");

        servidor.inicia();
        // A transaction that has only read goes on over a new connection without a complaint, now
        // that its loss has been reported.
        QCOMPARE(saldo(leitura), -1);
        // One that had written keeps failing until its end has been asked for, so that the rest of
        // a sale is not saved without its beginning. After that it starts afresh.
        VERIFICA_TEXTO(erroDe([&] { vende(venda); }), "foi perdida");
        VERIFICA_TEXTO(erroDe([&] { venda.confirma(); }), "foi perdida");
        vende(venda);
        venda.confirma();
        // The confirmed sales are the first and the last; the pending one is gone.
        QCOMPARE(saldo(leitura), -2);
        // This connection broke unnoticed while idle, and le must get over that without an error.
        QCOMPARE(caixa(), Valor("7"));
        // Connected before the fall but not used until now, so its first transaction has to
        // replace the dead connection.
        QCOMPARE(Transacao(ocioso).valor("SELECT RDB$GET_CONTEXT('USER_SESSION', 'CAIXA') FROM RDB$DATABASE"), Valor("7"));
    }
};

int main(int argc, char** argv) {
    QCoreApplication aplicacao(argc, argv);
    // Decided before the test object exists, so a program started for a role brings up no server
    // of its own.
    if (argc == 4 && qstrcmp(argv[1], "--papel") == 0)
        return fputs(qUtf8Printable(erroDe([&] { fazPapel(argv[2], {argv[3]}); })), stdout) < 0;
    TestConexao teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_conexao.moc"
