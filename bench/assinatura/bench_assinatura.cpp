// Signing and checking a ten-item invoice, against the bare RSA-2048 signature.

#include <QCoreApplication>
#include <array>
#include <cstdio>
#include <limits>

#include "bench/tempo.h"
#include "fiscal/nfe-component/componente_nfe.h"
#include "platform/xml/assinatura.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

namespace {

constexpr double limite = 3;

// Microseconds of CPU for one call of each, in its quickest round: busy neighbours slow parsing down much more than arithmetic, so a mean
// would measure them too. OpenSSL renews its blinding once in 32 signatures, which each round must include.
template <size_t N>
std::array<double, N> mede(const std::function<void()> (&tarefas)[N]) {
    constexpr int rodadas = 100, vezes = 32;
    std::array<double, N> menores;
    menores.fill(std::numeric_limits<double>::max());
    for (int rodada = 0; rodada < rodadas; ++rodada) {
        for (size_t i = 0; i < N; ++i) {
            const auto repete = [&] {
                for (int vez = 0; vez < vezes; ++vez) tarefas[i]();
            };
            menores[i] = std::min(menores[i], milissegundos(repete) * 1e3 / vezes);
        }
    }
    return menores;
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const SefazDeTeste sefaz;
    ComponenteNFe nfe;
    nfe.Configuracoes = sefaz.configuracoes();
    NotaFiscal& nota = nfe.NotasFiscais.Add();
    preencheNotaDeTeste(nota.NFe, 1, 10);
    nota.GerarXML();
    const QByteArray xml = nota.XML;
    const Certificado& certificado = nfe.certificado();

    const auto [rsa, assina, confere, valida] = mede({
        [&] { certificado.assinaSha1("20 bytes of a digest"); },
        [&] { nota.XML = xml, nota.Assinar(); },
        [&] { confereAssinatura(DocumentoXml(nota.XML), "infNFe"); },
        [&] { nota.Validar(); },
    });
    const double comAssinatura = (assina + confere) / rsa, comEsquema = (assina + valida) / rsa;
    std::printf("bare RSA-2048 %.0f us; a ten-item invoice: signing %.0f us, its signature checked %.0f us, schema and rules %.0f us\n",
        rsa, assina, confere, valida);
    std::printf("signing and checking the signature: ratio %.2f (limit %.0f)\n", comAssinatura, limite);
    std::printf("signing and checking schema and rules: ratio %.2f (limit %.0f)\n", comEsquema, limite);
    return std::max(comAssinatura, comEsquema) <= limite ? 0 : 1;
}
