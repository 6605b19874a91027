/*
 * Checks a signature by a second route, so that a mistake in the signing code is not repeated
 * here. It splits off the last line, has the openssl program recover the block with the public
 * key, and compares that with a digest computed from the rest.
 */
#include "confere_assinatura.h"

#include <QCryptographicHash>
#include <QProcess>
#include <QTemporaryDir>

#include "fiscal/paf/assinatura_digital.h"
#include "platform/base/caminhos.h"

bool assinaturaConfere(const QString& arquivo) {
    const QByteArray marca = "EAD", fimDeLinha = "\r\n";
    constexpr int digitosDaAssinatura = 256;  // of a key of 1024 bits, in hexadecimal
    const QByteArray tudo = leArquivo(arquivo);
    const QByteArray linha = tudo.right(marca.size() + digitosDaAssinatura + fimDeLinha.size());
    const QByteArray assinado = tudo.chopped(linha.size());
    const QByteArray cifrado = QByteArray::fromHex(linha.mid(marca.size(), digitosDaAssinatura));
    // fromHex skips invalid characters, so the line is rebuilt and compared to prove its exact
    // form. A file too short leaves assinado empty and fails too.
    if (linha != marca + cifrado.toHex().toUpper() + fimDeLinha || !assinado.endsWith(fimDeLinha)) return false;

    const QTemporaryDir pasta;
    gravaArquivo(pasta.filePath("publica.pem"), chavePublicaPAF());
    gravaArquivo(pasta.filePath("cifrado"), cifrado);
    QProcess openssl;
    openssl.setWorkingDirectory(pasta.path());
    openssl.start(
        "openssl", {"pkeyutl", "-verifyrecover", "-pubin", "-inkey", "publica.pem", "-in", "cifrado", "-pkeyopt", "rsa_padding_mode:none"});
    openssl.waitForFinished(-1);
    const QByteArray resumo = QCryptographicHash::hash(assinado, QCryptographicHash::Md5);
    // 128 - 1 - 16 = 111 zeros, which openssl returns as well because no padding is removed.
    const QByteArray enchimento(digitosDaAssinatura / 2 - 1 - resumo.size(), '\0');
    return openssl.readAllStandardOutput() == char(resumo.size()) + resumo + enchimento;
}
