#include "rateio.h"

#include <numeric>
#include <utility>

// Rounding the running sum, not each share, loses no cent and makes no share negative.
std::vector<Currency> rateia(Currency total, const std::vector<Currency>& pesos) {
    const Currency todos = std::accumulate(pesos.begin(), pesos.end(), Currency());
    Currency acumulado, repartido;
    std::vector<Currency> partes;
    for (const Currency peso : pesos) {
        acumulado += peso;
        const Currency ateAqui = todos == 0 ? total.arredonda(2) : Currency((total * acumulado / todos).arredonda(2));
        partes.push_back(ateAqui - std::exchange(repartido, ateAqui));
    }
    return partes;
}

std::vector<Currency> reparte(Currency total, int partes, Resto resto) {
    if (partes < 1) return {};
    Currency falta = total.arredonda(2);
    const Currency igual = (falta / partes).arredonda(2);
    std::vector<Currency> cotas;
    for (int i = 0; i < partes; ++i) {
        cotas.push_back(igual.abs() < falta.abs() ? igual : falta);
        falta -= cotas.back();
    }
    (resto == Resto::SobraNaPrimeira ? cotas.front() : cotas.back()) += falta;
    return cotas;
}

Currency parteDoDesconto(Currency desconto, Currency prometidoSobre, Currency subTotal) {
    return subTotal < prometidoSobre ? Currency((desconto * subTotal / prometidoSobre).arredonda(2)) : desconto;
}
