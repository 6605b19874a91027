#include "diario.h"

#include <QFile>
#include <mutex>

#include "caminhos.h"
#include "datas.h"
#include "erro.h"

namespace {

constexpr qint64 tamanhoMaximo = 5 << 20;

void acrescenta(const QString& arquivo, const QByteArray& linha) {
    static std::mutex trava;
    const std::lock_guard exclusivo(trava);
    QFile diario(caminhoParaGravar(arquivo));
    if (diario.size() > tamanhoMaximo) {
        const QString anterior = diario.fileName() + ".1";
        QFile::remove(anterior);
        QFile::rename(diario.fileName(), anterior);
    }
    if (!diario.open(QIODevice::Append) || diario.write(linha) != linha.size() || !diario.flush()) throw Erro(diario.errorString());
}

}  // namespace

void anota(const QString& texto, const QString& arquivo) noexcept {
    try {
        const QString numaLinha = QString(texto).remove(u'\r').replace(u'\n', " | ");
        acrescenta(arquivo, (formataDataHora(QDateTime::currentDateTime()) + u' ' + numaLinha + "\r\n").toUtf8());
    } catch (const std::exception& falha) {
        qWarning("%s (%s: %s)", qUtf8Printable(texto), qUtf8Printable(arquivo), falha.what());
    }
}
