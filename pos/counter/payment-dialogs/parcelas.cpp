#include "parcelas.h"

#include "platform/base/erro.h"

namespace pos {

std::vector<Currency> reparte(Currency total, int partes) {
    std::vector<Currency> cotas;
    Currency resto = total;
    for (int i = 1; i <= partes; ++i) {
        const Currency cota = i == partes ? resto : std::min(resto, Currency((total / partes).arredonda(2)));
        cotas.push_back(cota);
        resto -= cota;
    }
    return cotas;
}

std::vector<Parcela> GeraParcelas(Currency total, const PlanoDeVenda& plano, QDate hoje) {
    const int quantas = plano.percentualDeEntrada == 100 ? 1 : plano.parcelas;
    if (quantas < 1) throw Erro("Este tipo de venda não tem parcelas.\nEscolha um tipo de venda a prazo.");

    std::vector<Parcela> parcelas;
    Currency entrada;
    if (plano.possuiEntrada && plano.percentualDeEntrada < 100) {
        entrada = (total * plano.percentualDeEntrada / 100).arredonda(2);
        parcelas.push_back({1, hoje, entrada, true});
    }
    int numero = entrada > 0 ? 2 : 1;
    QDate vencimento = hoje.addDays(plano.diasAtePrimeira);
    for (const Currency valor : reparte(total - entrada, quantas)) {
        parcelas.push_back({numero++, vencimento, valor});
        vencimento = vencimento.addDays(plano.diasEntreParcelas);
    }
    return parcelas;
}

std::vector<Parcela> parcelasDoCartao(Currency total, int parcelas, int dias, QDate hoje) {
    return GeraParcelas(total, {.parcelas = parcelas, .diasAtePrimeira = dias, .diasEntreParcelas = dias}, hoje);
}

}  // namespace pos
