// Short of a provider of one's own, only OpenSSL's older interface takes a key that cannot be read.
#define OPENSSL_SUPPRESS_DEPRECATED

#include "repositorio_do_sistema.h"

#include <openssl/rsa.h>

#include <QElapsedTimer>

namespace {

thread_local std::exception_ptr falhaDaChave;
thread_local int demora = 0;

int assina(int algoritmo, const uchar* resumo, uint tamanhoDoResumo, uchar* assinatura, uint* tamanho, const RSA* chave) {
    try {
        const auto& der = *static_cast<const QByteArray*>(RSA_get_app_data(chave));
        QElapsedTimer tempo;
        tempo.start();
        const QByteArray feita = repositorioDoSistema.assina(der, algoritmo, QByteArrayView(resumo, tamanhoDoResumo));
        demora = int(tempo.elapsed());
        if (feita.size() != RSA_size(chave)) return 0;
        std::ranges::copy(feita, assinatura);
        *tamanho = uint(feita.size());
        return 1;
    } catch (...) {
        falhaDaChave = std::current_exception();
        return 0;
    }
}

int encerra(RSA* chave) {
    delete static_cast<QByteArray*>(RSA_get_app_data(chave));
    return RSA_meth_get_finish(RSA_PKCS1_OpenSSL())(chave);
}

// Never freed: keys may outlive this file's other objects.
const RSA_METHOD* metodo() {
    static const RSA_METHOD* unico = [] {
        RSA_METHOD* novo = RSA_meth_dup(RSA_PKCS1_OpenSSL());
        RSA_meth_set_sign(novo, assina);
        RSA_meth_set_finish(novo, encerra);
        return novo;
    }();
    return unico;
}

}  // namespace

ChaveOpenSsl chaveDoSistema(EVP_PKEY* publica, const QByteArray& der) {
    const Posse<RSA, RSA_free> lida(EVP_PKEY_get1_RSA(publica));
    if (!lida) return {};
    Posse<RSA, RSA_free> chave(RSA_new());
    RSA_set_method(chave.get(), metodo());
    RSA_set_app_data(chave.get(), new QByteArray(der));
    RSA_set0_key(chave.get(), BN_dup(RSA_get0_n(lida.get())), BN_dup(RSA_get0_e(lida.get())), nullptr);
    ChaveOpenSsl pronta(EVP_PKEY_new());
    EVP_PKEY_assign_RSA(pronta.get(), chave.release());
    return pronta;
}

int demoraDaChave() { return std::exchange(demora, 0); }

void relancaFalhaDaChave() {
    if (const std::exception_ptr falha = std::exchange(falhaDaChave, nullptr)) std::rethrow_exception(falha);
}
