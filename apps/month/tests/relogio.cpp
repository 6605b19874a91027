/*
 * Lets the test move its own date, with libfaketime. The first process keeps the real clock: it
 * writes an offset to a file, starts itself again with the library loaded, and waits. In the
 * second, amanhece rewrites that file, whose name comes through the environment.
 */
#include "relogio.h"

#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

#include "caderno.h"
#include "platform/base/caminhos.h"
#include "platform/base/erro.h"

namespace relogio {
namespace {

constexpr char arquivoDoDesvio[] = "FAKETIME_TIMESTAMP_FILE";

// The file says by how many seconds the clock differs from the machine's.
void adiantaAte(QDate dia, const QString& arquivo) {
    const qint64 desvio = existeArquivo(arquivo) ? leArquivo(arquivo).toLongLong() : 0;
    // Measured on the clock as already shifted, so it is added to the old offset: at +100, with
    // eight o'clock 50 seconds away, "+150" is written.
    const qint64 falta = QDateTime::currentDateTime().secsTo({dia, QTime(8, 0)});
    gravaArquivo(arquivo, QString::asprintf("%+lld", desvio + falta).toLatin1());
}

QByteArray bibliotecaDoFaketime() {
    QProcess faketime;
    faketime.start("faketime", {"-m", "-f", "+0", "printenv", "LD_PRELOAD"});
    if (!faketime.waitForFinished(-1) || faketime.exitCode() != 0) qFatal("The program faketime is needed: install its package.");
    return faketime.readAllStandardOutput().trimmed();
}

}  // namespace

bool falso() { return qEnvironmentVariableIsSet(arquivoDoDesvio); }

int recomecaComRelogioFalso(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QTemporaryDir pasta;
    // Three hours behind UTC, without summer time. Set before the offset is worked out, as eight
    // o'clock is local.
    qputenv("TZ", "BRT3");
    adiantaAte(caderno::primeiroDia, pasta.filePath("desvio"));
    qputenv("LD_PRELOAD", bibliotecaDoFaketime());
    qputenv(arquivoDoDesvio, pasta.filePath("desvio").toLocal8Bit());
    qputenv("FAKETIME_CACHE_DURATION", "1");
    qputenv("FAKETIME_DONT_FAKE_MONOTONIC", "1");  // or every time-out would expire overnight
    qunsetenv("FAKETIME");                         // it would hold over the file
    return QProcess::execute(aplicacao.applicationFilePath(), aplicacao.arguments().mid(1));
}

void amanhece(QDate dia) {
    adiantaAte(dia, qEnvironmentVariable(arquivoDoDesvio));
    if (!QTest::qWaitFor([dia] { return QDate::currentDate() == dia; }, 60'000)) throw Erro("The clock has not moved.");
}

}  // namespace relogio
