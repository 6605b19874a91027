// Writing an invoice against signing it, and reading one against parsing it.

#include <libxml/parser.h>
#include <malloc.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>

#include <cstdio>

#include "bench/tempo.h"
#include "fiscal/nfe-model/testing/sample_invoices.h"

namespace {

// CPU time of one call, from the best of some rounds.
double microssegundos(int vezes, const std::function<void()>& trabalho) {
    const auto repete = [&] {
        for (int vez = 0; vez < vezes; ++vez) trabalho();
    };
    return milissegundos(repete, 9) * 1e3 / vezes;
}

double custoDaAssinatura(const QByteArray& xml) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> chave(EVP_RSA_gen(2048), EVP_PKEY_free);
    return microssegundos(50, [&] {
        const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> contexto(EVP_MD_CTX_new(), EVP_MD_CTX_free);
        uchar assinatura[256];
        size_t tamanho = sizeof assinatura;
        if (EVP_DigestSignInit(contexto.get(), nullptr, EVP_sha1(), nullptr, chave.get()) != 1 ||
            EVP_DigestSign(contexto.get(), assinatura, &tamanho, reinterpret_cast<const uchar*>(xml.data()), xml.size()) != 1)
            throw Erro("A assinatura falhou.");
    });
}

}  // namespace

int main() {
    // Left to itself, glibc hands the heap back after a reading or not, by what happens to lie at its end: page faults would be measured.
    constexpr int maior = 32 << 20;
    mallopt(M_MMAP_THRESHOLD, maior);
    mallopt(M_TRIM_THRESHOLD, 16 * maior);

    TNFe dezItens = notaSimples(10);
    const double escrita = microssegundos(500, [&] { GerarXml(dezItens); });
    const double assinatura = custoDaAssinatura(GerarXml(dezItens).xml);
    std::printf(
        "writing 10 items: %.1f us, RSA-2048 signature: %.1f us, ratio %.2f (limit 0.20)\n", escrita, assinatura, escrita / assinatura);
    bool emTempo = escrita <= 0.20 * assinatura;

    for (const int itens : {10, 100, 990}) {
        TNFe nfe = notaSimples(itens);
        const QByteArray xml = GerarXml(nfe).xml;
        const double leitura = microssegundos(3000 / itens, [&] { LerXml(xml); });
        const double analise =
            microssegundos(3000 / itens, [&] { xmlFreeDoc(xmlReadMemory(xml.data(), int(xml.size()), nullptr, nullptr, 0)); });
        std::printf("reading %3d items: %.1f us an item, %.2f times the bare parse (limit 3)\n", itens, leitura / itens, leitura / analise);
        emTempo &= leitura <= 3 * analise;
    }
    return emTempo ? 0 : 1;
}
