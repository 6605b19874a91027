#include "foto_do_produto.h"

#include <QDir>

#include "platform/base/caminhos.h"

QString guardaFotoDoProduto(const QString& arquivo) {
    const QByteArray foto = leArquivo(arquivo);
    const QFileInfo origem(caminho(arquivo));
    for (int vez = 1;; ++vez) {
        const QString nome = vez == 1 ? origem.fileName() : origem.completeBaseName() + '-' + QString::number(vez) + '.' + origem.suffix();
        const QString copia = caminhoDentroDe("FOTOS\\PRODUTOS", nome);
        if (!existeArquivo(copia)) gravaArquivo(copia, foto);
        if (leArquivo(copia) == foto) return QDir::toNativeSeparators(copia);
    }
}
