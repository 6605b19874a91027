#include "relogio.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"
#include "platform/base/texto.h"

namespace relogio {
namespace {

constexpr char arquivoDoDesvio[] = "FAKETIME_TIMESTAMP_FILE";  // it holds the seconds by which the clock is moved
constexpr char semDesvio[] = "+0";

QByteArray bibliotecaDoFaketime() {
    QProcess faketime;
    faketime.start("faketime", {"-m", "-f", "+0", "printenv", "LD_PRELOAD"});
    if (!faketime.waitForFinished(-1) || faketime.exitCode() != 0) qFatal("The program faketime is needed: install its package.");
    return faketime.readAllStandardOutput().trimmed().split(':').last();
}

// Whoever was killed under a moved clock leaves its number taken: no later process that gets it could start.
void apagaRestos() {
    const QDir memoria("/dev/shm");
    for (const QString& resto : memoria.entryList({"faketime_shm_*", "sem.faketime_sem_*"}, QDir::Files | QDir::System))
        if (!QFileInfo::exists("/proc/" + resto.section('_', -1))) QFile::remove(memoria.filePath(resto));
}

}  // namespace

bool falso() { return qEnvironmentVariableIsSet(arquivoDoDesvio); }

int recomecaComRelogioFalso(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QTemporaryDir pasta;
    apagaRestos();
    gravaArquivo(pasta.filePath("desvio"), semDesvio);
    qputenv("LD_PRELOAD", bibliotecaDoFaketime());
    qputenv(arquivoDoDesvio, pasta.filePath("desvio").toLocal8Bit());
    qputenv("FAKETIME_CACHE_DURATION", "1");
    qputenv("FAKETIME_DONT_FAKE_MONOTONIC", "1");         // or every time-out would expire overnight
    qunsetenv("FAKETIME"), qunsetenv("FAKETIME_SHARED");  // of whoever runs the tests on another day: they would hold over the file
    return QProcess::execute(aplicacao.applicationFilePath(), aplicacao.arguments().mid(1));
}

void amanhece(QDate dia) {
    const QString arquivo = qEnvironmentVariable(arquivoDoDesvio);
    const auto falta = [dia] { return QDateTime::currentDateTime().secsTo({dia, QTime(8, 0)}); };
    gravaArquivo(arquivo, QString::asprintf("%+lld", leArquivo(arquivo).toLongLong() + falta()).toLatin1());
    if (!QTest::qWaitFor([&] { return qAbs(falta()) < 120; }, 60'000)) throw Erro("The clock has not moved.");
}

QString desvio() {
    if (!qgetenv("LD_PRELOAD").contains("faketime") || (falso() && leArquivo(qEnvironmentVariable(arquivoDoDesvio)) == semDesvio))
        return {};
    return "-relogio" + soDigitos(qEnvironmentVariable("FAKETIME"));
}

}  // namespace relogio
