#include "imagem_impressa.h"

#include "platform/base/caminhos.h"

QImage papel::leFigura(const Valor& origem) {
    constexpr int maiorCaminho = 1024;
    if (origem.tipo() == Valor::Bytes) return QImage::fromData(origem.bytes());
    const QString texto = origem.texto();
    if (texto.trimmed().isEmpty()) return {};
    if (texto.size() < maiorCaminho && !texto.contains(QChar::Null) && existeArquivo(texto.trimmed()))
        return QImage::fromData(leArquivo(texto.trimmed()));
    const QImage figura = QImage::fromData(texto.toLatin1());
    return figura.isNull() ? QImage::fromData(QByteArray::fromBase64(texto.toLatin1())) : figura;
}
