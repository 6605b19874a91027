#pragma once

#include <QtGlobal>

#ifdef Q_OS_WIN

#include <windows.h>
// After it, for they lean on its types.
#include <ncrypt.h>
#include <openssl/obj_mac.h>
#include <wincrypt.h>

#include <QByteArray>
#include <optional>
#include <utility>

// An open key of the user's certificates: of CNG, or of a CryptoAPI provider, which many tokens still have.
class ChaveDoWindows {
public:
    // Whoever keeps the key may have questions, such as the PIN: they are asked over that window. GetLastError() says why there is none.
    static std::optional<ChaveDoWindows> abre(PCCERT_CONTEXT certificado, HWND janela);
    explicit ChaveDoWindows(NCRYPT_KEY_HANDLE chave) : ChaveDoWindows(chave, CERT_NCRYPT_KEY_SPEC) {}
    ChaveDoWindows(ChaveDoWindows&& outra) noexcept : punho_(std::exchange(outra.punho_, 0)), tipo_(outra.tipo_) {}
    ~ChaveDoWindows();

    void perguntaSobre(HWND janela) const;
    // Gives Windows' code of the failure, 0 for none. The algorithm is a NID of OpenSSL.
    DWORD assina(int algoritmo, QByteArrayView resumo, QByteArray& assinatura) const;

private:
    ChaveDoWindows(HCRYPTPROV_OR_NCRYPT_KEY_HANDLE punho, DWORD tipo) : punho_(punho), tipo_(tipo) {}
    bool deCng() const { return tipo_ == CERT_NCRYPT_KEY_SPEC; }

    HCRYPTPROV_OR_NCRYPT_KEY_HANDLE punho_;
    DWORD tipo_;
};

#endif
