/*
 * Signs a fiscal text file by ending it with "EAD" and 256 hexadecimal digits, the raw RSA result
 * over the MD5 of all that precedes. AssinaturaDigital loads the key, finds where an earlier
 * signature starts, copies the content before it to a new file while hashing, appends the new line
 * and commits. The key functions share one PEM file, from which the public key is derived too.
 * Failures after OpenSSL calls go through falha, which empties its error queue.
 */
#include "assinatura_digital.h"

#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <QCryptographicHash>
#include <QFile>
#include <QRegularExpression>

#include "platform/base/arquivos_em_uso.h"
#include "platform/base/caminhos.h"
#include "platform/base/erro.h"

namespace {

using Chave = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Memoria = std::unique_ptr<BIO, decltype(&BIO_free)>;

constexpr int bitsDaChave = 1024, bytesDoBloco = bitsDaChave / 8;

// What is left in the library's queue of errors would be taken for its own by the next secure connection.
[[noreturn]] void falha(const QString& texto) {
    ERR_clear_error();
    throw Erro(texto);
}

Chave leChave() {
    const QString local = caminho(arquivoDaChavePAF);
    if (!existeArquivo(local)) falha("A chave de assinatura do PAF-ECF não foi encontrada: " + local);
    const QByteArray pem = leArquivo(local);
    // The BIO reads the bytes in place, so pem must outlive it.
    const Memoria origem(BIO_new_mem_buf(pem.constData(), int(pem.size())), BIO_free);
    char semSenha[] = "";  // or the library would ask for one at the terminal
    Chave chave(PEM_read_bio_PrivateKey(origem.get(), nullptr, nullptr, semSenha), EVP_PKEY_free);
    if (!chave || !EVP_PKEY_is_a(chave.get(), "RSA") || EVP_PKEY_get_bits(chave.get()) != bitsDaChave)
        falha("O arquivo " + local + " não contém uma chave privada RSA de 1024 bits, sem senha.");
    return chave;
}

QByteArray comoPem(const std::function<int(BIO*)>& escreve) {
    const Memoria destino(BIO_new(BIO_s_mem()), BIO_free);
    if (escreve(destino.get()) != 1) falha("Não foi possível gerar a chave do PAF-ECF.");
    char* bytes = nullptr;
    const long tamanho = BIO_get_mem_data(destino.get(), &bytes);
    // Copies the bytes, which belong to the BIO and go away with it.
    return {bytes, tamanho};
}

QByteArray linhaEAD(const Chave& chave, const QByteArray& resumo) {
    // The block is the length byte 16, the 16 bytes of the MD5 and 111 zeros: 128 in all. Without
    // padding, RSA needs exactly the size of the key, and a number below the modulus; the small
    // first byte ensures that.
    const QByteArray bloco = (char(resumo.size()) + resumo).leftJustified(bytesDoBloco, '\0');
    QByteArray cifrado(bytesDoBloco, '\0');
    size_t tamanho = bytesDoBloco;
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> rsa(EVP_PKEY_CTX_new(chave.get(), nullptr), EVP_PKEY_CTX_free);
    if (!rsa || EVP_PKEY_sign_init(rsa.get()) <= 0 || EVP_PKEY_CTX_set_rsa_padding(rsa.get(), RSA_NO_PADDING) <= 0 ||
        EVP_PKEY_sign(rsa.get(), reinterpret_cast<uchar*>(cifrado.data()), &tamanho, reinterpret_cast<const uchar*>(bloco.constData()),
            bytesDoBloco) <= 0)
        falha("Não foi possível calcular a assinatura do PAF-ECF.");
    return "EAD" + cifrado.toHex().toUpper() + "\r\n";
}

qint64 tamanhoSemEAD(QFile& arquivo) {
    // A line that merely starts with EAD does not match: it needs 256 hexadecimal digits and
    // nothing but line breaks after them.
    static const QRegularExpression ead("(?:^|(?<=\n))EAD[0-9A-Fa-f]{256}[\r\n]*\\z");
    // The last 512 bytes hold the 259 characters of a signature and spare room for line breaks.
    const qint64 inicio = std::max<qint64>(0, arquivo.size() - 4 * bytesDoBloco);
    arquivo.seek(inicio);
    // Latin-1 gives one character per byte, so the match position is also a byte offset.
    const auto achada = ead.match(QString::fromLatin1(arquivo.readAll()));
    return achada.hasMatch() ? inicio + achada.capturedStart() : arquivo.size();
}

}  // namespace

void AssinaturaDigital(const QString& arquivo) {
    const Chave chave = leChave();
    QFile origem(caminho(arquivo));
    ArquivoNovo destino(origem.fileName());
    const auto exige = [&](bool feito, const QFileDevice& onde) {
        if (!feito) falha(QString("Não foi possível assinar o arquivo %1: %2").arg(onde.fileName(), onde.errorString()));
    };
    exige(origem.open(QIODevice::ReadOnly), origem);
    exige(destino.open(QIODevice::WriteOnly | QIODevice::Unbuffered), destino);
    QCryptographicHash md5(QCryptographicHash::Md5);
    const auto grava = [&](const QByteArray& bytes) {
        // Hashing and writing the same bytes keeps the digest equal to the content, including a
        // line break added below.
        md5.addData(bytes);
        exige(destino.write(bytes) == bytes.size(), destino);
    };

    const qint64 tamanho = tamanhoSemEAD(origem);
    exige(origem.seek(0), origem);
    QByteArray fim;
    while (origem.pos() < tamanho) {
        const QByteArray bloco = origem.read(std::min<qint64>(tamanho - origem.pos(), 256 << 10));
        // An empty read before the end would otherwise loop for ever.
        exige(!bloco.isEmpty(), origem);
        grava(bloco);
        // Keeps the last two bytes across blocks, as "\r" may end one and "\n" start the next.
        fim = (fim + bloco.right(2)).right(2);
    }
    if (fim != "\r\n") grava("\r\n");
    grava(linhaEAD(chave, md5.result()));
    // Windows does not normally let an open file be replaced.
    origem.close();
    exige(destino.commit(), destino);
}

void criaChavePAF() {
    if (existeArquivo(arquivoDaChavePAF)) return;
    const Chave chave(EVP_RSA_gen(bitsDaChave), EVP_PKEY_free);
    gravaArquivo(arquivoDaChavePAF, comoPem([&](BIO* destino) {
        // A failed generation returns 0, so comoPem throws before gravaArquivo is called and no
        // file is written.
        return chave ? PEM_write_bio_PrivateKey(destino, chave.get(), nullptr, nullptr, 0, nullptr, nullptr) : 0;
    }));
    QFile::setPermissions(caminho(arquivoDaChavePAF), QFile::ReadOwner | QFile::WriteOwner);
}

QByteArray chavePublicaPAF() {
    const Chave chave = leChave();
    return comoPem([&](BIO* destino) { return PEM_write_bio_PUBKEY(destino, chave.get()); });
}
