#include "repositorio_do_sistema.h"

#ifdef Q_OS_WIN

#include <QMutex>
#include <map>

#include "certificado.h"
#include "chave_do_windows.h"
#include "platform/base/tarefas.h"

namespace {

using Repositorio = Posse<void, [](HCERTSTORE aberto) { CertCloseStore(aberto, 0); }>;
using Guardado = Posse<const CERT_CONTEXT, [](PCCERT_CONTEXT certificado) { CertFreeCertificateContext(certificado); }>;

QByteArray derDe(PCCERT_CONTEXT certificado) {
    return {reinterpret_cast<const char*>(certificado->pbCertEncoded), qsizetype(certificado->cbCertEncoded)};
}

bool temChaveRsa(PCCERT_CONTEXT certificado) {
    DWORD tamanho = 0;
    return CertGetCertificateContextProperty(certificado, CERT_KEY_PROV_INFO_PROP_ID, nullptr, &tamanho) &&
           qstrcmp(certificado->pCertInfo->SubjectPublicKeyInfo.Algorithm.pszObjId, szOID_RSA_RSA) == 0;
}

// Opened anew each time: tokens put their certificates in and take them out.
template <class F>
void paraCada(F f) {
    const Repositorio aberto(CertOpenStore(
        CERT_STORE_PROV_SYSTEM_W, 0, 0, CERT_SYSTEM_STORE_CURRENT_USER | CERT_STORE_READONLY_FLAG | CERT_STORE_OPEN_EXISTING_FLAG, L"MY"));
    if (!aberto) return;
    for (PCCERT_CONTEXT atual = nullptr; (atual = CertEnumCertificatesInStore(aberto.get(), atual));)
        if (temChaveRsa(atual)) f(atual);
}

Guardado busca(const QByteArray& der) {
    Guardado achado;
    paraCada([&](PCCERT_CONTEXT atual) {
        if (!achado && derDe(atual) == der) achado.reset(CertDuplicateCertificateContext(atual));
    });
    return achado;
}

QByteArrayList certificados() {
    QByteArrayList todos;
    paraCada([&](PCCERT_CONTEXT atual) { todos << derDe(atual); });
    return todos;
}

QByteArrayList autoridades(const QByteArray& der) {
    QByteArrayList todas;
    CERT_CHAIN_PARA pedido{};
    pedido.cbSize = sizeof pedido;
    PCCERT_CHAIN_CONTEXT cadeia = nullptr;
    const Guardado certificado = busca(der);
    // Those that lie on this machine: a counter does not wait for an authority's site.
    if (!certificado || !CertGetCertificateChain(
                            nullptr, certificado.get(), nullptr, nullptr, &pedido, CERT_CHAIN_CACHE_ONLY_URL_RETRIEVAL, nullptr, &cadeia))
        return todas;
    const CERT_SIMPLE_CHAIN& simples = *cadeia->rgpChain[0];
    for (DWORD i = 1; i < simples.cElement; ++i) todas << derDe(simples.rgpElement[i]->pCertContext);
    CertFreeCertificateChain(cadeia);
    return todas;
}

bool desistiu(DWORD codigo) {
    return codigo == DWORD(SCARD_W_CANCELLED_BY_USER) || codigo == DWORD(SCARD_E_CANCELLED) || codigo == DWORD(NTE_USER_CANCELLED) ||
           codigo == ERROR_CANCELLED || codigo == DWORD(HRESULT_FROM_WIN32(ERROR_CANCELLED));
}

ErroDeCertificado explica(DWORD codigo) {
    using enum ErroDeCertificado::Causa;
    if (desistiu(codigo))
        return {SenhaInvalida, "O Windows não recebeu o token ou a senha (PIN) do certificado, e nada foi assinado. Tente de novo."};
    switch (codigo) {
        case DWORD(SCARD_W_WRONG_CHV):
            return {SenhaInvalida, "A senha (PIN) do certificado está errada. Tente de novo."};
        case DWORD(SCARD_W_CHV_BLOCKED):
            return {SenhaInvalida,
                "O token ou cartão do certificado foi bloqueado por senhas (PIN) erradas. Desbloqueie-o com o programa que veio com ele."};
        case DWORD(NTE_BAD_ALGID):
            return {Ilegivel, "O programa do token ou cartão é antigo demais. Instale a versão atual dele e tente de novo."};
    }
    return {Ausente, QString("O Windows não alcança a chave do certificado. Conecte o token ou cartão e tente de novo.\n(%1, 0x%2)")
                         .arg(qt_error_string(int(codigo)).trimmed(), QString::number(codigo, 16).toUpper())};
}

// Null while the user is at another program. Without an owner a dialog vanishes behind the counter at the first click there.
HWND janelaDaFrente() {
    const HWND janela = GetForegroundWindow();
    DWORD processo = 0;
    GetWindowThreadProcessId(janela, &processo);
    return processo == GetCurrentProcessId() ? janela : nullptr;
}

// A key stays open, or some tokens would ask for the PIN at each signature. One at a time uses them: not every provider bears more.
QByteArray assinaComChave(const QByteArray& der, int algoritmo, QByteArrayView resumo) {
    static QMutex vez;
    static std::map<QByteArray, ChaveDoWindows> abertas;
    const QMutexLocker minha(&vez);
    const HWND janela = janelaDaFrente();
    for (;;) {
        auto chave = abertas.find(der);
        const bool jaAberta = chave != abertas.end();
        DWORD falha = 0;
        if (!jaAberta) {
            const Guardado certificado = busca(der);
            std::optional<ChaveDoWindows> nova = certificado ? ChaveDoWindows::abre(certificado.get(), janela) : std::nullopt;
            falha = !certificado ? DWORD(CRYPT_E_NOT_FOUND) : nova ? 0 : GetLastError();
            if (nova) chave = abertas.emplace(der, std::move(*nova)).first;
        }
        QByteArray assinatura;
        if (!falha) {
            chave->second.perguntaSobre(janela);
            falha = chave->second.assina(algoritmo, resumo, assinatura);
        }
        if (!falha) return assinatura;
        abertas.erase(der);
        // An open key dies with the token that is pulled out, and does not come back with it.
        if (!jaAberta || desistiu(falha)) throw explica(falha);
    }
}

// Windows may ask for the PIN meanwhile, and tokens are slow.
QByteArray assina(const QByteArray& der, int algoritmo, QByteArrayView resumo) {
    return aguarda([&] { return assinaComChave(der, algoritmo, resumo); });
}

}  // namespace

RepositorioDoSistema repositorioDoSistema{certificados, autoridades, assina};

#else

RepositorioDoSistema repositorioDoSistema;

#endif
