#include "confere_assinatura.h"

#include <QCryptographicHash>
#include <QProcess>
#include <QTemporaryDir>

#include "fiscal/paf/assinatura_digital.h"
#include "platform/base/caminhos.h"

bool assinaturaConfere(const QString& arquivo) {
    constexpr int bytesDaLinha = 3 + 256 + 2;
    const QByteArray tudo = leArquivo(arquivo), linha = tudo.right(bytesDaLinha), assinado = tudo.left(tudo.size() - linha.size());
    const QByteArray cifrado = QByteArray::fromHex(linha.mid(3, 256));
    if (linha != "EAD" + cifrado.toHex().toUpper() + "\r\n" || !assinado.endsWith("\r\n")) return false;

    const QTemporaryDir pasta;
    gravaArquivo(pasta.filePath("publica.pem"), chavePublicaPAF());
    gravaArquivo(pasta.filePath("cifrado"), cifrado);
    QProcess openssl;
    openssl.setWorkingDirectory(pasta.path());
    openssl.start(
        "openssl", {"pkeyutl", "-verifyrecover", "-pubin", "-inkey", "publica.pem", "-in", "cifrado", "-pkeyopt", "rsa_padding_mode:none"});
    openssl.waitForFinished(-1);
    return openssl.readAllStandardOutput() == '\x10' + QCryptographicHash::hash(assinado, QCryptographicHash::Md5) + QByteArray(111, '\0');
}
