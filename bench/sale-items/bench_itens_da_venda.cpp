// What the database's rules cost for each item of a sale: the thousandth must be about as cheap as the first.
#include <cstdio>
#include <ctime>

#include "bancodeteste.h"

namespace {

constexpr double limite = 1.5;

// Processor time for each item, in microseconds, with a commit after each as at the counter. The engine runs in this process.
double custoPorItem(BancoDeTeste& loja, int itens) {
    const Valor venda = loja.valor(
        "SELECT CODVEN FROM SP_INICIA_VENDA(CURRENT_DATE, 1, 1, CURRENT_TIMESTAMP, 1, 0, 1, 1, 1, '2D', NULL, NULL, 0, 0, 0, 'N')");
    const int produtos[] = {1, 2, 4, 21, 30, 33, 41, 52, 53, 55};  // with a kit, one that moves another's stock and one without stock
    Transacao t(loja.banco, Transacao::Espera);
    const std::clock_t inicio = std::clock();
    for (int ordem = 1; ordem <= itens; ++ordem) {
        t.procedimento("SP_GRAVA_ITEM_VENDA", {venda, produtos[ordem % 10], ordem, 0, 1, 1, 5, "N", 1, 0, 0});
        t.confirma();
    }
    return double(std::clock() - inicio) * 1e6 / CLOCKS_PER_SEC / itens;
}

double mediana(std::vector<double> custos) {
    std::ranges::sort(custos);
    return custos[custos.size() / 2];
}

}  // namespace

int main() {
    BancoDeTeste loja;
    custoPorItem(loja, 100);  // loads the triggers and fills the cache
    std::vector<double> curtas, longas;
    for (int rodada = 0; rodada < 5; ++rodada) {
        for (int i = 0; i < 5; ++i) curtas.push_back(custoPorItem(loja, 10));
        longas.push_back(custoPorItem(loja, 1000));
    }
    const double dez = mediana(curtas);
    const double mil = mediana(longas);
    std::printf("sale of 10 items: %.0f us an item; of 1,000: %.0f us; ratio %.2f (limit %.1f)\n", dez, mil, mil / dez, limite);
    return mil / dez <= limite ? 0 : 1;
}
