/*
 * Runs a private Firebird server for tests out of a temporary folder that holds its settings,
 * message files, locks and user database. The constructor copies the files, writes the settings,
 * creates the user through the embedded engine and starts the server, in that order, as each step
 * needs the one before. The port is part of the settings, so they are written again whenever it
 * changes.
 */
#include "servidor_de_teste.h"

#include <QDeadlineTimer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUuid>

#include "platform/base/caminhos.h"
#include "platform/database/motor_embutido.h"

namespace {

constexpr int limiteEmMs = 120'000;

#ifdef Q_OS_WIN
const QString instalado = "Z:/usr/lib/x86_64-linux-gnu/firebird/3.0";
#else
const QString instalado = pastaDoFirebird();
#endif

// "$1" is the server's folder, "$2" that of the installed one.
const QString ambiente = "export FIREBIRD=\"$1\" FIREBIRD_LOCK=\"$1/lock\" PATH=\"$PATH:/usr/sbin:/usr/bin:$2:$2/bin\"; ";

// The system picks the port; it is free again as soon as the probe goes out of scope.
quint16 portaLivre() {
    QTcpServer sonda;
    if (!sonda.listen(QHostAddress::LocalHost)) throw Erro("Não há porta livre: " + sonda.errorString());
    return sonda.serverPort();
}

bool atende(quint16 porta) {
    QTcpSocket sonda;
    sonda.connectToHost(QHostAddress::LocalHost, porta);
    // A connection to a local port that nobody serves can by chance get that same port as its own
    // and reach itself; this does not count as an answer.
    return sonda.waitForConnected(1000) && sonda.localPort() != porta;
}

}  // namespace

ServidorDeTeste::ServidorDeTeste() : senha_(QUuid::createUuid().toString(QUuid::Id128).left(20)), porta_(portaLivre()) {
    for (const QString nome : {"intl/libfbintl.so", "intl/fbintl.conf", "firebird.msg"})
        gravaArquivo(pasta_.filePath(nome), leArquivo(instalado + '/' + nome));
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

Conexao ServidorDeTeste::conexao(const QString& arquivo) const {
    return {QString("127.0.0.1/%1:%2").arg(porta_).arg(nomeNaMaquina(QDir(pasta_.path()).absoluteFilePath(arquivo))), "SYSDBA", senha_};
}

void ServidorDeTeste::derruba() { processo_.reset(); }

void ServidorDeTeste::inicia() {
    if (!tentaIniciar()) throw Erro("O servidor de teste não iniciou. O pacote firebird3.0-server está instalado?");
}

void ServidorDeTeste::configura() {
    const QString texto =
        "ServerMode = Super\nProviders = Engine12\nRemoteBindAddress = 127.0.0.1\nRemoteServicePort = %1\nSecurityDatabase = %2\n";
    gravaArquivo(pasta_.filePath("firebird.conf"), texto.arg(porta_).arg(nomeNaMaquina(pasta_.filePath("usuarios.fdb"))).toUtf8());
}

// Needs no running server: the path has no host, so isql creates the file itself.
void ServidorDeTeste::criaUsuario() {
    const char roteiro[] =
        "echo \"CREATE DATABASE '$1/usuarios.fdb'; CREATE USER SYSDBA PASSWORD '$3'; COMMIT;\" | isql-fb -quiet -bail -user SYSDBA";
    saidaDaMaquina(ambiente + roteiro, {nomeNaMaquina(pasta_.path()), nomeNaMaquina(instalado), senha_});
}

bool ServidorDeTeste::tentaIniciar() {
    // With exec the server takes the place of the shell, so that ending the process ends the
    // server and not just its parent.
    processo_.emplace(ambiente + "exec firebird", QStringList{nomeNaMaquina(pasta_.path()), nomeNaMaquina(instalado)});
    // Gives up early if the process ends, as it does when the port is taken.
    for (const QDeadlineTimer limite(limiteEmMs); !processo_->terminou(20) && !limite.hasExpired();)
        if (atende(porta_)) return true;
    derruba();
    return false;
}
