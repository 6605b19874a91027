#include "servidor_de_teste.h"

#include <QDeadlineTimer>
#include <QStandardPaths>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUuid>

#include "platform/base/caminhos.h"
#include "platform/database/motor_embutido.h"

#ifdef Q_OS_WIN
#include "platform/testing/maquina.h"
#else
#include <sys/prctl.h>

#include <csignal>
#endif

namespace {

constexpr int limiteEmMs = 120'000;

quint16 portaLivre() {
    QTcpServer sonda;
    if (!sonda.listen(QHostAddress::LocalHost)) throw Erro("Não há porta livre: " + sonda.errorString());
    return sonda.serverPort();
}

bool atende(quint16 porta) {
    QTcpSocket sonda;
    sonda.connectToHost(QHostAddress::LocalHost, porta);
    return sonda.waitForConnected(1000) && sonda.localPort() != porta;
}

}  // namespace

#ifdef Q_OS_WIN

// The server is the one of the machine around Wine. It ends itself when the test crashes and cannot end it.
ServidorDeTeste::ServidorDeTeste() : senha_(QUuid::createUuid().toString(QUuid::Id128).left(20)), porta_(portaLivre()) { inicia(); }

ServidorDeTeste::~ServidorDeTeste() { derruba(); }

Conexao ServidorDeTeste::conexao(const QString& arquivo) const {
    const QString noServidor = nomeNaMaquina(QDir(pasta_.path()).absoluteFilePath(arquivo));
    return {QString("127.0.0.1/%1:%2").arg(porta_).arg(noServidor), "SYSDBA", senha_};
}

void ServidorDeTeste::inicia() {
    constexpr char roteiro[] = R"(
        export FIREBIRD="$1" FIREBIRD_LOCK="$1/lock" && cd "$1" && mkdir -p intl lock || exit 1
        printf '%s\n' "ServerMode = Super" "Providers = Engine12" "RemoteBindAddress = 127.0.0.1" "RemoteServicePort = $2" \
            "SecurityDatabase = $1/usuarios.fdb" > firebird.conf
        installed=/usr/lib/x86_64-linux-gnu/firebird/3.0
        cp -L $installed/intl/* intl && cp -L $installed/firebird.msg . || exit 1
        [ -e usuarios.fdb ] || isql-fb -quiet -bail -user SYSDBA << END || exit 1
CREATE DATABASE '$1/usuarios.fdb';
CREATE USER SYSDBA PASSWORD '$3';
COMMIT;
END
        timeout --foreground -s KILL 900 /usr/sbin/firebird > /dev/null 2>&1 &
        echo $!)";
    servidor_ = saidaDaMaquina(roteiro, {nomeNaMaquina(pasta_.path()), QString::number(porta_), senha_}).trimmed();
    for (const QDeadlineTimer limite(limiteEmMs); !atende(porta_);)
        if (limite.hasExpired()) throw Erro("O servidor de teste não iniciou.");
}

void ServidorDeTeste::derruba() {
    saidaDaMaquina("pkill -KILL -P $1; while kill -0 $1; do sleep 0.1; done 2> /dev/null; true", {servidor_});
}

#else

namespace {

QString programa(const QString& nome) {
    const QString achado = QStandardPaths::findExecutable(nome, {"/usr/sbin", "/usr/bin", pastaDoFirebird(), pastaDoFirebird() + "/bin"});
    if (achado.isEmpty()) throw Erro(QString("O programa %1 não foi encontrado. Instale o pacote firebird3.0-server.").arg(nome));
    return achado;
}

}  // namespace

ServidorDeTeste::ServidorDeTeste() : senha_(QUuid::createUuid().toString(QUuid::Id128).left(20)), porta_(portaLivre()) {
    for (const QString nome : {"intl/libfbintl.so", "intl/fbintl.conf", "firebird.msg"})
        gravaArquivo(pasta_.filePath(nome), leArquivo(pastaDoFirebird() + '/' + nome));
    QDir(pasta_.path()).mkdir("lock");
    configura();
    criaUsuario();
    // Another test may take the port between our look and the server's start.
    for (int tentativa = 0; tentativa < 3; ++tentativa) {
        if (tentaIniciar()) return;
        porta_ = portaLivre();
        configura();
    }
    inicia();
}

ServidorDeTeste::~ServidorDeTeste() { derruba(); }

Conexao ServidorDeTeste::conexao(const QString& arquivo) const {
    return {QString("127.0.0.1/%1:%2").arg(porta_).arg(QDir(pasta_.path()).absoluteFilePath(arquivo)), "SYSDBA", senha_};
}

void ServidorDeTeste::derruba() {
    processo_.kill();
    processo_.waitForFinished(limiteEmMs);
}

void ServidorDeTeste::inicia() {
    if (!tentaIniciar()) throw Erro("O servidor de teste não iniciou: " + QString::fromLocal8Bit(processo_.readAll()));
}

void ServidorDeTeste::configura() {
    const QString texto =
        "ServerMode = Super\nProviders = Engine12\nRemoteBindAddress = 127.0.0.1\nRemoteServicePort = %1\nSecurityDatabase = %2\n";
    gravaArquivo(pasta_.filePath("firebird.conf"), texto.arg(porta_).arg(pasta_.filePath("usuarios.fdb")).toUtf8());
}

void ServidorDeTeste::criaUsuario() {
    QProcess isql;
    prepara(isql);
    isql.start(programa("isql-fb"), {"-quiet", "-bail", "-user", "SYSDBA"});
    const QString script = "CREATE DATABASE '%1';\nCREATE USER SYSDBA PASSWORD '%2';\nCOMMIT;\n";
    isql.write(script.arg(pasta_.filePath("usuarios.fdb"), senha_).toUtf8());
    isql.closeWriteChannel();
    if (!isql.waitForFinished(limiteEmMs) || isql.exitCode() != 0)
        throw Erro("O usuário do servidor de teste não foi criado: " + QString::fromLocal8Bit(isql.readAll()));
}

void ServidorDeTeste::prepara(QProcess& processo) const {
    QProcessEnvironment ambiente = QProcessEnvironment::systemEnvironment();
    ambiente.insert("FIREBIRD", pasta_.path());
    ambiente.insert("FIREBIRD_LOCK", pasta_.filePath("lock"));
    processo.setProcessEnvironment(ambiente);
    processo.setProcessChannelMode(QProcess::MergedChannels);
    processo.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });  // also when the test crashes
}

bool ServidorDeTeste::tentaIniciar() {
    prepara(processo_);
    processo_.start(programa("firebird"), QStringList());
    const QDeadlineTimer limite(limiteEmMs);
    while (processo_.state() != QProcess::NotRunning && !processo_.waitForFinished(20) && !limite.hasExpired())
        if (atende(porta_)) return true;
    derruba();
    return false;
}

#endif
