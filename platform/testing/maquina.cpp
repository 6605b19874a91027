#include "maquina.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QThread>

#include "platform/base/erro.h"

#ifdef Q_OS_WIN

QString nomeNaMaquina(const QString& arquivo) {
    const QString absoluto = QFileInfo(arquivo).absoluteFilePath();
    return (absoluto.startsWith("C:") ? qEnvironmentVariable("WINEPREFIX") + "/drive_c" : QString()) + absoluto.mid(2);
}

// A program of the machine cannot write into our pipe, and there is no waiting for it but for the file that it leaves.
QByteArray saidaDaMaquina(const QString& roteiro, const QStringList& argumentos) {
    const QTemporaryDir pasta;
    QFile saida(pasta.filePath("saida")), falha(pasta.filePath("falha"));
    const QString comSaida =
        "if (" + roteiro + ") > \"$0/texto\"; then mv \"$0/texto\" \"$0/saida\"; else mv \"$0/texto\" \"$0/falha\"; fi";
    QProcess::execute("start", QStringList{"/unix", "/bin/sh", "-c", comSaida, nomeNaMaquina(pasta.path())} + argumentos);
    for (const QDeadlineTimer limite(60'000); !saida.exists() && !falha.exists() && !limite.hasExpired();) QThread::msleep(10);
    if (!saida.open(QIODevice::ReadOnly)) throw Erro(roteiro + ' ' + argumentos.join(u' '));
    return saida.readAll();
}

#else

QString nomeNaMaquina(const QString& arquivo) { return arquivo; }

QByteArray saidaDaMaquina(const QString& roteiro, const QStringList& argumentos) {
    QProcess shell;
    shell.start("/bin/sh", QStringList{"-c", roteiro, "sh"} + argumentos);
    if (!shell.waitForFinished(-1) || shell.exitCode() != 0)
        throw Erro(roteiro + ' ' + argumentos.join(u' ') + ": " + shell.errorString() + ' ' + shell.readAllStandardError());
    return shell.readAllStandardOutput();
}

#endif
