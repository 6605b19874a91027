#include "teste.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QFileInfo>

namespace {

// "Today" must not change under a test. One that starts late in the evening lives an hour to the west, with all that it starts.
const bool longeDaMeiaNoite = [] {
    const QDateTime agora = QDateTime::currentDateTime();
    if (agora.time() < QTime(23, 30)) return true;
    const int aOeste = 3600 - agora.offsetFromUtc();
    return qputenv("TZ", (aOeste < 0 ? "TST-" : "TST+") + QTime(0, 0).addSecs(std::abs(aOeste)).toString("hh:mm").toLatin1());
}();

#ifdef Q_OS_WIN
// On the drive of the machine around Wine: C: belongs to each station (see Usuario).
const bool temporariosForaDoC = qputenv("TEMP", "Z:\\tmp") && qputenv("TMP", "Z:\\tmp");
#endif

}  // namespace

QString pastaDoProjeto() { return BV_SOURCE; }

QString pastaDaCompilacao() { return BV_BUILD; }

QString programaCompilado(const QString& nome) { return QCoreApplication::applicationDirPath() + '/' + nome; }

QString pastaDosEsquemas() { return QFileInfo(BV_SCHEMAS).canonicalFilePath(); }

QString artefato(const QString& nome) {
    const QString arquivo = pastaDaCompilacao() + "/artifacts/" + nome;
    QDir().mkpath(QFileInfo(arquivo).path());
    return arquivo;
}
