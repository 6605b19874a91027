/*
 * Gives tests certificates with keys in the place where the program looks for those of the
 * system's user. On Windows a PFX is imported, its certificate goes with its key link to the
 * user's MY store and its authorities to CA, and a list remembers what must be deleted again.
 * Elsewhere the constructor points the three functions of repositorioDoSistema to a list in
 * memory, where OpenSSL signs, and the destructor takes them away. The list belongs to the file
 * and not to the object, so two objects alive at once would share it and empty it for each other.
 */
#include "repositorio_de_teste.h"

#include <openssl/evp.h>
#include <openssl/rsa.h>

#include "platform/base/caminhos.h"
#include "platform/xml/certificado.h"
#include "platform/xml/repositorio_do_sistema.h"

#ifdef Q_OS_WIN

#include <windows.h>
// After it, for it leans on its types.
#include <wincrypt.h>

namespace {

// Store name and DER of each certificate, noted after the store has taken it, so a failed addition
// leaves nothing to delete. An authority shared by several certificates appears repeatedly.
std::vector<std::pair<const wchar_t*, QByteArray>> guardados;

// The CryptoAPI structures want pointers to mutable bytes even for input, hence the cast; the
// array must outlive the call that reads it.
BYTE* bytes(const QByteArray& texto) { return const_cast<BYTE*>(reinterpret_cast<const BYTE*>(texto.data())); }

// Opened anew for each change, and written at once: Wine waits for the end, and then writes back all that it had read.
template <class F>
void muda(const wchar_t* repositorio, F f) {
    const HCERTSTORE aberto = CertOpenStore(CERT_STORE_PROV_SYSTEM_W, 0, 0, CERT_SYSTEM_STORE_CURRENT_USER, repositorio);
    const bool mudou = f(aberto) && CertControlStore(aberto, 0, CERT_STORE_CTRL_COMMIT, nullptr);
    // Taken before the store is closed, because that call may replace the last error of the
    // thread.
    const QString falha = qt_error_string();
    CertCloseStore(aberto, 0);
    if (!mudou) throw Erro(falha);
}

PCCERT_CONTEXT busca(HCERTSTORE repositorio, const QByteArray& der) {
    // CERT_FIND_EXISTING compares with a context, not with bytes, so one is made of the DER just
    // for the search. The result is null when nothing matches; otherwise the caller must release
    // it.
    const PCCERT_CONTEXT procurado = CertCreateCertificateContext(X509_ASN_ENCODING, bytes(der), DWORD(der.size()));
    const PCCERT_CONTEXT achado = CertFindCertificateInStore(repositorio, X509_ASN_ENCODING, 0, CERT_FIND_EXISTING, procurado, nullptr);
    CertFreeCertificateContext(procurado);
    return achado;
}

// Wine's import names both kinds of key where there is one.
void corrigeTipoDaChave(PCCERT_CONTEXT certificado) {
    // The first call asks only for the size. The structure points to strings within the same
    // buffer, so the vector must live until the property has been set again.
    DWORD tamanho = 0;
    CertGetCertificateContextProperty(certificado, CERT_KEY_PROV_INFO_PROP_ID, nullptr, &tamanho);
    std::vector<BYTE> dados(tamanho);
    CertGetCertificateContextProperty(certificado, CERT_KEY_PROV_INFO_PROP_ID, dados.data(), &tamanho);
    auto* chave = reinterpret_cast<CRYPT_KEY_PROV_INFO*>(dados.data());
    // The two flags are 1 and 2, so only the value 3 is changed; a key that already has a single
    // kind stays as it is.
    if (chave->dwKeySpec != (AT_KEYEXCHANGE | AT_SIGNATURE)) return;
    chave->dwKeySpec = AT_KEYEXCHANGE;
    CertSetCertificateContextProperty(certificado, CERT_KEY_PROV_INFO_PROP_ID, 0, chave);
}

}  // namespace

RepositorioDeTeste::RepositorioDeTeste() = default;

void RepositorioDeTeste::guarda(const QString& pfx, const QString& senha) {
    // Read by the program's own code too, since the DER of the certificate and its authorities are
    // needed to pick them out of the imported package.
    const Certificado lido = Certificado::doArquivo(pfx, senha);
    const QByteArray arquivo = leArquivo(pfx);
    CRYPT_DATA_BLOB pacote{DWORD(arquivo.size()), bytes(arquivo)};
    const HCERTSTORE importado = PFXImportCertStore(&pacote, reinterpret_cast<const wchar_t*>(senha.utf16()), CRYPT_USER_KEYSET);
    const PCCERT_CONTEXT comChave = busca(importado, lido.der());
    corrigeTipoDaChave(comChave);
    // Copying the context takes its properties along, and with them the link to the private key.
    // Without it the system's repository would pass over the certificate.
    muda(L"MY",
        [&](HCERTSTORE destino) { return CertAddCertificateContextToStore(destino, comChave, CERT_STORE_ADD_REPLACE_EXISTING, nullptr); });
    guardados.emplace_back(L"MY", lido.der());
    for (const QByteArray& der : lido.autoridades()) {
        // Authorities need no key, so their encoded bytes are enough. From CA, Windows can build
        // the chain without the network.
        muda(L"CA", [&](HCERTSTORE destino) {
            return CertAddEncodedCertificateToStore(
                destino, X509_ASN_ENCODING, bytes(der), DWORD(der.size()), CERT_STORE_ADD_REPLACE_EXISTING, nullptr);
        });
        guardados.emplace_back(L"CA", der);
    }
    CertFreeCertificateContext(comChave);
    CertCloseStore(importado, 0);
}

void RepositorioDeTeste::esvazia() {
    // The list is emptied before the deletions, so the destructor finds nothing left to do after a
    // test's own call.
    for (const auto& [repositorio, der] : std::exchange(guardados, {}))
        muda(repositorio, [&](HCERTSTORE origem) {
            const PCCERT_CONTEXT guardado = busca(origem, der);  // an authority may be there for several
            // Already gone counts as done. The deletion also releases the context, so it must not
            // be freed again here.
            return !guardado || CertDeleteCertificateFromStore(guardado);
        });
}

#else

namespace {

std::vector<Certificado> guardados;

// The reference points into the vector and holds only until the next guarda or esvazia.
const Certificado& busca(const QByteArray& der) {
    const auto achado = std::ranges::find(guardados, der, &Certificado::der);
    if (achado == guardados.end()) throw ErroDeCertificado(ErroDeCertificado::Ausente, "Conecte o token ou cartão");
    return *achado;
}

QByteArray assina(const QByteArray& der, int algoritmo, QByteArrayView resumo) {
    const Posse<EVP_PKEY_CTX, EVP_PKEY_CTX_free> contexto(EVP_PKEY_CTX_new(busca(der).chave(), nullptr));
    // Room for RSA keys of up to 8192 bits. The size goes in as capacity and comes back as the
    // real length, 256 for a key of 2048 bits, to which the result is cut.
    QByteArray assinatura(1024, 0);
    auto tamanho = size_t(assinatura.size());
    // The digest arrives ready-made. Naming its algorithm makes OpenSSL wrap it in the structure
    // that PKCS #1 padding asks for, and refuse a digest of another length.
    if (EVP_PKEY_sign_init(contexto.get()) != 1 || EVP_PKEY_CTX_set_rsa_padding(contexto.get(), RSA_PKCS1_PADDING) != 1 ||
        EVP_PKEY_CTX_set_signature_md(contexto.get(), EVP_get_digestbyname(OBJ_nid2sn(algoritmo))) != 1 ||
        EVP_PKEY_sign(contexto.get(), reinterpret_cast<uchar*>(assinatura.data()), &tamanho, reinterpret_cast<const uchar*>(resumo.data()),
            size_t(resumo.size())) != 1)
        throw Erro("The stand-in makes no such signature.");
    return assinatura.left(qsizetype(tamanho));
}

}  // namespace

RepositorioDeTeste::RepositorioDeTeste() {
    repositorioDoSistema.certificados = [] {
        QByteArrayList todos;
        for (const Certificado& guardado : guardados) todos << guardado.der();
        return todos;
    };
    repositorioDoSistema.autoridades = [](const QByteArray& der) { return busca(der).autoridades(); };
    repositorioDoSistema.assina = assina;
}

void RepositorioDeTeste::guarda(const QString& pfx, const QString& senha) { guardados.push_back(Certificado::doArquivo(pfx, senha)); }

void RepositorioDeTeste::esvazia() { guardados.clear(); }

#endif

RepositorioDeTeste::~RepositorioDeTeste() {
    esvazia();
#ifndef Q_OS_WIN
    // The functions lead to the list of this file, so they must not stay behind for the next test.
    // On Windows nothing was replaced.
    repositorioDoSistema = {};
#endif
}
