#include "impressos.h"

#include <zbar.h>

#include <QDir>
#include <QProcess>

#include "platform/base/erro.h"

namespace {

QByteArray saidaDe(const QString& programa, const QStringList& argumentos) {
    QProcess processo;
    processo.start(programa, argumentos);
    if (!processo.waitForFinished(-1) || processo.exitCode() != 0)
        throw Erro(programa + ": " + processo.errorString() + " " + processo.readAllStandardError());
    return processo.readAllStandardOutput();
}

}  // namespace

QString textoDoPdf(const QString& arquivo) { return QString::fromUtf8(saidaDe("pdftotext", {"-layout", arquivo, "-"})); }
QString textoCorridoDoPdf(const QString& arquivo) { return textoDoPdf(arquivo).simplified(); }

QStringList codigosDoPdf(const QString& arquivo, int pagina, int pontosPorPolegada) {
    const QString numero = QString::number(pagina);
    const QByteArray cinza = saidaDe("pdftoppm", {"-gray", "-r", QString::number(pontosPorPolegada), "-f", numero, "-l", numero, arquivo});
    const QByteArrayList cabecalho = cinza.left(32).simplified().split(' ');
    const unsigned largura = cabecalho.value(1).toUInt(), altura = cabecalho.value(2).toUInt();

    zbar::Image imagem(largura, altura, "Y800", cinza.constData() + cinza.size() - largura * altura, largura * altura);
    zbar::ImageScanner leitor;
    for (const auto semUso : {zbar::ZBAR_DATABAR, zbar::ZBAR_DATABAR_EXP}) leitor.set_config(semUso, zbar::ZBAR_CFG_ENABLE, 0);
    leitor.scan(imagem);
    QStringList lidos;
    for (auto simbolo = imagem.symbol_begin(); simbolo != imagem.symbol_end(); ++simbolo)
        lidos << QString::fromStdString(simbolo->get_data());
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
