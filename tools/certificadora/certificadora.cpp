/*
 * A small certificate authority for tests. The constructor fills a folder with a root, its key and
 * a certificate for localhost; tlsDoServidor serves TLS with the latter, and emite signs company
 * certificates with the former and packs them as PKCS#12. cria builds and signs all of them, and
 * guarda and le carry an identity to and from a PEM file.
 */
#include "certificadora.h"

#include <openssl/pem.h>
#include <openssl/pkcs12.h>
#include <openssl/x509v3.h>

#include <QDir>
#include <QRandomGenerator>
#include <QSslConfiguration>
#include <QSslKey>

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"
#include "platform/xml/openssl_posse.h"

namespace {

using Chave = Posse<EVP_PKEY, EVP_PKEY_free>;
using Publico = Posse<X509, X509_free>;
using Extensoes = std::vector<std::pair<int, QByteArray>>;

struct Identidade {
    Chave chave;
    Publico certificado;
};

// OpenSSL reports failure by a zero or null result; this turns it into an exception.
void exige(bool feito) {
    if (!feito) throw Erro("Não foi possível criar o certificado de teste.");
}

Chave chaveDeCurva() { return Chave(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256")); }

// Finding an RSA key takes long; the companies of one run share it.
Chave chaveDeEmpresa() {
    // Each Chave frees one reference when it goes, so one is added for the caller and the static
    // keeps its own.
    static const Chave unica(EVP_PKEY_Q_keygen(nullptr, nullptr, "RSA", size_t(2048)));
    exige(unica && EVP_PKEY_up_ref(unica.get()));
    return Chave(unica.get());
}

// Without an emissor the certificate signs itself, as the root does. The key is moved in first,
// because assinante may refer to nova.
Identidade cria(
    Chave chave, const QString& nome, const Extensoes& extensoes, const Identidade* emissor, const PedidoDeCertificado& pedido = {}) {
    Identidade nova{std::move(chave), Publico(X509_new())};
    X509* certificado = nova.certificado.get();
    const Identidade& assinante = emissor ? *emissor : nova;
    X509_set_version(certificado, X509_VERSION_3);
    // The shift leaves 63 bits, so the number is positive and fits in eight bytes:
    // 0xFFFFFFFFFFFFFFFF becomes 0x7FFFFFFFFFFFFFFF. A numeroSerie of zero means one is drawn.
    const quint64 sorteado = QRandomGenerator::system()->generate64() >> 1;
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificado), pedido.numeroSerie ? pedido.numeroSerie : sorteado);
    ASN1_TIME_set(X509_getm_notBefore(certificado), QDateTime(pedido.validoDesde, QTime(12, 0)).toSecsSinceEpoch());
    ASN1_TIME_set(X509_getm_notAfter(certificado), QDateTime(pedido.validoAte, QTime(12, 0)).toSecsSinceEpoch());
    exige(X509_NAME_add_entry_by_txt(
        X509_get_subject_name(certificado), "CN", MBSTRING_UTF8, reinterpret_cast<const uchar*>(nome.toUtf8().constData()), -1, -1, 0));
    // Comes after the subject is set: in a self-signed certificate this copies that same name.
    X509_set_issuer_name(certificado, X509_get_subject_name(assinante.certificado.get()));
    exige(X509_set_pubkey(certificado, nova.chave.get()));
    for (const auto& [tipo, valor] : extensoes) {
        const Posse<X509_EXTENSION, X509_EXTENSION_free> extensao(X509V3_EXT_conf_nid(nullptr, nullptr, tipo, valor));
        exige(extensao && X509_add_ext(certificado, extensao.get(), -1));
    }
    // Signed last, since the signature covers every field and extension above.
    exige(X509_sign(certificado, assinante.chave.get(), EVP_sha256()));
    return nova;
}

QByteArray certificadoEmPem(const Identidade& identidade) {
    return escritoPor([&](BIO* saida) { PEM_write_bio_X509(saida, identidade.certificado.get()); });
}

void guarda(const Identidade& identidade, const QString& arquivo) {
    const QByteArray chave =
        escritoPor([&](BIO* saida) { PEM_write_bio_PrivateKey(saida, identidade.chave.get(), nullptr, nullptr, 0, nullptr, nullptr); });
    // The key goes first because le reads in that order from one buffer: looking for a key skips
    // other blocks, so a certificate ahead of it would be lost.
    gravaArquivo(arquivo, chave + certificadoEmPem(identidade));
    QFile::setPermissions(arquivo, QFile::ReadOwner | QFile::WriteOwner);
}

Identidade le(const QString& arquivo) {
    const QByteArray pem = leArquivo(arquivo);
    const Posse<BIO, BIO_free> entrada(BIO_new_mem_buf(pem.data(), int(pem.size())));
    Identidade lida{Chave(PEM_read_bio_PrivateKey(entrada.get(), nullptr, nullptr, nullptr)),
        Publico(PEM_read_bio_X509(entrada.get(), nullptr, nullptr, nullptr))};
    exige(lida.chave && lida.certificado);
    return lida;
}

}  // namespace

Certificadora::Certificadora(const QString& pasta) : pasta_(QDir(pasta).absolutePath()) {
    carregaCifrasAntigas();
    // The root is written last, so its presence means the other two files were already written; a
    // run broken off earlier starts over. A folder that has one is reused, and certificates issued
    // from it keep their issuer.
    if (existeArquivo(raiz())) return;
    const QString nome = "AC de Teste " + QString::number(QRandomGenerator::system()->generate(), 16).toUpper();
    const Identidade autoridade = cria(chaveDeCurva(), nome, {{NID_basic_constraints, "critical,CA:TRUE"}}, nullptr);
    guarda(autoridade, pasta_ + "/ac.chave");
    guarda(
        cria(chaveDeCurva(), "localhost", {{NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1"}}, &autoridade), pasta_ + "/servidor.chave");
    gravaArquivo(raiz(), certificadoEmPem(autoridade));
}

QSslConfiguration Certificadora::tlsDoServidor() const {
    // One file serves both parsers, each taking its own kind of block.
    const QByteArray pem = leArquivo(pasta_ + "/servidor.chave");
    QSslConfiguration tls;
    tls.setLocalCertificate(QSslCertificate(pem));
    tls.setPrivateKey(QSslKey(pem, QSsl::Ec));
    tls.setCaCertificates({QSslCertificate(leArquivo(raiz()))});
    // The client is not asked for a certificate by this configuration.
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);
    return tls;
}

QString Certificadora::emite(const PedidoDeCertificado& pedido, const QString& arquivo) const {
    const Identidade autoridade = le(pasta_ + "/ac.chave");
    const Extensoes extensoes{
        {NID_subject_alt_name, "otherName:2.16.76.1.3.3;OCTETSTRING:" + pedido.cnpj.toLatin1()}, {NID_ext_key_usage, "clientAuth"}};
    // A common name holds at most 64 characters: 49 of the holder, the colon and the 14 of a CNPJ.
    // The CNPJ is also in the otherName extension.
    const Identidade empresa = cria(chaveDeEmpresa(), pedido.titular.left(49) + ":" + pedido.cnpj, extensoes, &autoridade, pedido);

    STACK_OF(X509)* cadeia = sk_X509_new_null();
    sk_X509_push(cadeia, autoridade.certificado.get());
    // Zero leaves the choice of cipher to the library's defaults.
    const int cifraDaChave = pedido.cifraAntiga ? NID_pbe_WithSHA1And3_Key_TripleDES_CBC : 0;
    const int cifraDoCertificado = pedido.cifraAntiga ? NID_pbe_WithSHA1And40BitRC2_CBC : 0;
    const Posse<PKCS12, PKCS12_free> pacote(PKCS12_create(
        pedido.senha.toUtf8(), nullptr, empresa.chave.get(), empresa.certificado.get(), cadeia, cifraDaChave, cifraDoCertificado, 0, 0, 0));
    // Frees the stack alone; the certificate in it still belongs to autoridade.
    sk_X509_free(cadeia);
    exige(bool(pacote));
    gravaArquivo(arquivo, escritoPor([&](BIO* saida) { i2d_PKCS12_bio(saida, pacote.get()); }));

    // Read back from the certificate, as the number may have been drawn. It is returned in
    // upper-case hexadecimal without leading zeros: 255 gives "FF".
    uint64_t serie = 0;
    ASN1_INTEGER_get_uint64(&serie, X509_get0_serialNumber(empresa.certificado.get()));
    return QString::number(serie, 16).toUpper();
}
