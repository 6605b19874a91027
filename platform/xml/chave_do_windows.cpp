#include "chave_do_windows.h"

#ifdef Q_OS_WIN

#include <algorithm>
#include <vector>

namespace {

struct Algoritmo {
    int nid;
    const wchar_t* deCng;
    ALG_ID deCryptoApi;
};
constexpr Algoritmo algoritmos[] = {
    {NID_sha1, BCRYPT_SHA1_ALGORITHM, CALG_SHA1},
    {NID_sha256, BCRYPT_SHA256_ALGORITHM, CALG_SHA_256},
    {NID_sha384, BCRYPT_SHA384_ALGORITHM, CALG_SHA_384},
    {NID_sha512, BCRYPT_SHA512_ALGORITHM, CALG_SHA_512},
};

constexpr int maiorAssinatura = 1024;  // asking for its size might ask for the PIN

const BYTE* bytesDe(QByteArrayView texto) { return reinterpret_cast<const BYTE*>(texto.data()); }

DWORD assinaPorCng(NCRYPT_KEY_HANDLE chave, const Algoritmo& algoritmo, QByteArrayView resumo, QByteArray& assinatura) {
    BCRYPT_PKCS1_PADDING_INFO enchimento{algoritmo.deCng};
    DWORD tamanho = 0;
    const SECURITY_STATUS falha = NCryptSignHash(chave, &enchimento, const_cast<BYTE*>(bytesDe(resumo)), DWORD(resumo.size()),
        reinterpret_cast<BYTE*>(assinatura.data()), DWORD(assinatura.size()), &tamanho, BCRYPT_PAD_PKCS1);
    assinatura.truncate(tamanho);
    return DWORD(falha);
}

DWORD assinaPorCryptoApi(HCRYPTPROV provedor, DWORD tipo, const Algoritmo& algoritmo, QByteArrayView resumo, QByteArray& assinatura) {
    HCRYPTHASH calculo = 0;
    if (!CryptCreateHash(provedor, algoritmo.deCryptoApi, 0, 0, &calculo)) return GetLastError();
    DWORD tamanho = DWORD(assinatura.size());
    const bool assinou = CryptSetHashParam(calculo, HP_HASHVAL, bytesDe(resumo), 0) &&
                         CryptSignHashW(calculo, tipo, nullptr, 0, reinterpret_cast<BYTE*>(assinatura.data()), &tamanho);
    const DWORD falha = assinou ? 0 : GetLastError();
    CryptDestroyHash(calculo);
    assinatura.truncate(tamanho);
    std::ranges::reverse(assinatura);  // it comes with its last byte first
    return falha;
}

// The providers that Windows had first know no SHA-256, which connections need. Its newer one opens their keys.
HCRYPTPROV comSha256(HCRYPTPROV provedor, PCCERT_CONTEXT certificado) {
    if (HCRYPTHASH calculo = 0; CryptCreateHash(provedor, CALG_SHA_256, 0, 0, &calculo)) {
        CryptDestroyHash(calculo);
        return provedor;
    }
    DWORD tamanho = 0;
    CertGetCertificateContextProperty(certificado, CERT_KEY_PROV_INFO_PROP_ID, nullptr, &tamanho);
    std::vector<BYTE> dados(tamanho);
    const auto* origem = reinterpret_cast<const CRYPT_KEY_PROV_INFO*>(dados.data());
    HCRYPTPROV novo = 0;
    if (!CertGetCertificateContextProperty(certificado, CERT_KEY_PROV_INFO_PROP_ID, dados.data(), &tamanho) ||
        !CryptAcquireContextW(&novo, origem->pwszContainerName, nullptr, PROV_RSA_AES, origem->dwFlags & CRYPT_MACHINE_KEYSET))
        return provedor;
    CryptReleaseContext(provedor, 0);
    return novo;
}

}  // namespace

std::optional<ChaveDoWindows> ChaveDoWindows::abre(PCCERT_CONTEXT certificado, HWND janela) {
    constexpr DWORD opcoes = CRYPT_ACQUIRE_ALLOW_NCRYPT_KEY_FLAG | CRYPT_ACQUIRE_WINDOW_HANDLE_FLAG;
    HCRYPTPROV_OR_NCRYPT_KEY_HANDLE punho = 0;
    DWORD tipo = 0;
    BOOL nosso = TRUE;  // without CRYPT_ACQUIRE_CACHE_FLAG it always is
    if (!CryptAcquireCertificatePrivateKey(certificado, opcoes, &janela, &punho, &tipo, &nosso)) return {};
    return ChaveDoWindows(tipo == CERT_NCRYPT_KEY_SPEC ? punho : comSha256(punho, certificado), tipo);
}

ChaveDoWindows::~ChaveDoWindows() {
    if (punho_) deCng() ? NCryptFreeObject(punho_) : CryptReleaseContext(punho_, 0);
}

void ChaveDoWindows::perguntaSobre(HWND janela) const {
    auto* valor = reinterpret_cast<BYTE*>(&janela);
    if (deCng())
        NCryptSetProperty(punho_, NCRYPT_WINDOW_HANDLE_PROPERTY, valor, sizeof janela, 0);
    else
        CryptSetProvParam(punho_, PP_CLIENT_HWND, valor, 0);
}

DWORD ChaveDoWindows::assina(int algoritmo, QByteArrayView resumo, QByteArray& assinatura) const {
    const auto* achado = std::ranges::find(algoritmos, algoritmo, &Algoritmo::nid);
    if (achado == std::end(algoritmos)) return DWORD(NTE_BAD_ALGID);
    assinatura.resize(maiorAssinatura);
    return deCng() ? assinaPorCng(punho_, *achado, resumo, assinatura) : assinaPorCryptoApi(punho_, tipo_, *achado, resumo, assinatura);
}

#endif
