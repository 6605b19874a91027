/*
 * Reads printed PDF files back through command line tools, and collects them in a temporary folder
 * while an Impressos lives. The folder is announced through PASTA_IMPRESSAO, which belongs to the
 * whole process, so nested objects must end in reverse order.
 */
#include "impressos.h"

#include <QDir>

#include "maquina.h"
#include "teste.h"

namespace {

// "$1" is the file, "$2" the folder with the limits of its pictures.
QString respostaSobre(const QString& arquivo, const QString& roteiro) {
    const QString limites = pastaDoProjeto() + "/platform/testing/magick";
    return QString::fromUtf8(saidaDaMaquina(roteiro, {nomeNaMaquina(arquivo), nomeNaMaquina(limites)}));
}

}  // namespace

QString textoDoPdf(const QString& arquivo) { return respostaSobre(arquivo, "pdftotext -layout \"$1\" -"); }
QString textoCorridoDoPdf(const QString& arquivo) { return textoDoPdf(arquivo).simplified(); }

QStringList codigosDoPdf(const QString& arquivo, int pagina, int pontosPorPolegada) {
    // Status 4: no code on the page.
    const char roteiro[] =
        "pdftoppm -gray -r %2 -f %1 -l %1 \"$1\" | MAGICK_CONFIGURE_PATH=\"$2\" zbarimg -q --raw --nodbus -Sdatabar.disable "
        "-Sdatabar-exp.disable - || [ $? = 4 ]";
    // arg fills both %1 with the page, then %2: page 1 at 300 gives "-r 300 -f 1 -l 1". Status 4
    // was turned into success by the script, so a page without codes gives an empty list instead
    // of an Erro.
    QStringList lidos = respostaSobre(arquivo, QString(roteiro).arg(pagina).arg(pontosPorPolegada)).split(u'\n', Qt::SkipEmptyParts);
    lidos.sort();
    return lidos;
}

Impressos::Impressos() : anterior_(qgetenv("PASTA_IMPRESSAO")) { qputenv("PASTA_IMPRESSAO", pasta_.path().toLocal8Bit()); }
// A variable that was set but empty counts as unset and is removed.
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
