#include "impressos.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QProcess>
#include <QThread>

#include "platform/base/erro.h"

namespace {

#ifdef Q_OS_WIN
// Tools are those of the machine around Wine: they see our files under other names, and cannot write into our pipes.
QString deFora(const QString& arquivo) {
    const QString absoluto = QFileInfo(arquivo).absoluteFilePath();
    return qEnvironmentVariable("WINEPREFIX") + "/dosdevices/" + absoluto.left(1).toLower() + absoluto.mid(1);
}

// Nor is there any waiting for them but for the file that they leave.
QByteArray saidaDe(const QString& roteiro, const QString& arquivo) {
    const QTemporaryDir pasta;
    QFile saida(pasta.filePath("saida")), falha(pasta.filePath("falha"));
    const QString comSaida = "cd \"$0\" && if (" + roteiro + ") > texto; then mv texto saida; else mv texto falha; fi";
    QProcess::execute("start", {"/unix", "/bin/sh", "-c", comSaida, deFora(pasta.path()), deFora(arquivo)});
    for (const QDeadlineTimer limite(60'000); !saida.exists() && !falha.exists() && !limite.hasExpired();) QThread::msleep(10);
    if (!saida.open(QIODevice::ReadOnly)) throw Erro(roteiro + ' ' + deFora(arquivo));
    return saida.readAll();
}
#else
QByteArray saidaDe(const QString& roteiro, const QString& arquivo) {
    QProcess shell;
    shell.start("/bin/sh", {"-c", roteiro, "sh", arquivo});
    if (!shell.waitForFinished(-1) || shell.exitCode() != 0)
        throw Erro(roteiro + ' ' + arquivo + ": " + shell.errorString() + ' ' + shell.readAllStandardError());
    return shell.readAllStandardOutput();
}
#endif

}  // namespace

QString textoDoPdf(const QString& arquivo) { return QString::fromUtf8(saidaDe("pdftotext -layout \"$1\" -", arquivo)); }
QString textoCorridoDoPdf(const QString& arquivo) { return textoDoPdf(arquivo).simplified(); }

QStringList codigosDoPdf(const QString& arquivo, int pagina, int pontosPorPolegada) {
    // Status 4: no code on the page.
    const char roteiro[] =
        "pdftoppm -gray -r %2 -f %1 -l %1 \"$1\" | zbarimg -q --raw -Sdatabar.disable -Sdatabar-exp.disable - || [ $? = 4 ]";
    QStringList lidos =
        QString::fromUtf8(saidaDe(QString(roteiro).arg(pagina).arg(pontosPorPolegada), arquivo)).split(u'\n', Qt::SkipEmptyParts);
    lidos.sort();
    return lidos;
}

Impressos::Impressos() : anterior_(qgetenv("PASTA_IMPRESSAO")) { qputenv("PASTA_IMPRESSAO", pasta_.path().toLocal8Bit()); }
Impressos::~Impressos() { anterior_.isEmpty() ? qunsetenv("PASTA_IMPRESSAO") : qputenv("PASTA_IMPRESSAO", anterior_); }

QStringList Impressos::arquivos() const {
    QStringList todos;
    for (const QString& nome : QDir(pasta_.path()).entryList(QDir::Files, QDir::Name)) todos << pasta_.filePath(nome);
    return todos;
}

QString Impressos::ultimo() const {
    const QStringList pdfs = arquivos().filter(".pdf");
    return pdfs.isEmpty() ? QString() : textoCorridoDoPdf(pdfs.last());
}
