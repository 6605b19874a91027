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

std::vector<PCCERT_CONTEXT> guardados;

}  // namespace

RepositorioDeTeste::RepositorioDeTeste() = default;

void RepositorioDeTeste::guarda(const QString& pfx, const QString& senha) {
    QByteArray bytes = leArquivo(pfx);
    CRYPT_DATA_BLOB pacote{DWORD(bytes.size()), reinterpret_cast<BYTE*>(bytes.data())};
    const HCERTSTORE importado = PFXImportCertStore(&pacote, reinterpret_cast<const wchar_t*>(senha.utf16()), CRYPT_USER_KEYSET);
    if (!importado) throw Erro("PFXImportCertStore: " + qt_error_string());
    for (PCCERT_CONTEXT atual = nullptr; (atual = CertEnumCertificatesInStore(importado, atual));) {
        DWORD tamanho = 0;
        const bool temChave = CertGetCertificateContextProperty(atual, CERT_KEY_PROV_INFO_PROP_ID, nullptr, &tamanho);
        const HCERTSTORE destino = CertOpenStore(CERT_STORE_PROV_SYSTEM_W, 0, 0, CERT_SYSTEM_STORE_CURRENT_USER, temChave ? L"MY" : L"CA");
        CertAddCertificateContextToStore(destino, atual, CERT_STORE_ADD_REPLACE_EXISTING, &guardados.emplace_back());
        CertCloseStore(destino, 0);
    }
    CertCloseStore(importado, 0);
}

void RepositorioDeTeste::esvazia() {
    for (PCCERT_CONTEXT guardado : std::exchange(guardados, {})) CertDeleteCertificateFromStore(guardado);
}

#else

namespace {

std::vector<Certificado> guardados;

const Certificado& busca(const QByteArray& der) {
    const auto achado = std::ranges::find(guardados, der, &Certificado::der);
    if (achado == guardados.end()) throw ErroDeCertificado(ErroDeCertificado::Ausente, "Conecte o token ou cartão");
    return *achado;
}

QByteArray assina(const QByteArray& der, int algoritmo, QByteArrayView resumo) {
    const Posse<EVP_PKEY_CTX, EVP_PKEY_CTX_free> contexto(EVP_PKEY_CTX_new(busca(der).chave(), nullptr));
    QByteArray assinatura(1024, 0);
    auto tamanho = size_t(assinatura.size());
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
    repositorioDoSistema = {};
#endif
}
