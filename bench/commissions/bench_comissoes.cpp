// A commission run takes no longer a sale when it has ten times as many.
#include <QApplication>
#include <cstdio>

#include "backoffice/sales/commissions/comissoes.h"
#include "bench/relatorios/muitas_vendas.h"
#include "bench/tempo.h"

namespace {

// Processor time for each sale; the engine runs in this process.
double milissegundosPorVenda(int quantas, int diasAtras) {
    vende(quantas, diasAtras);
    const QDate fim = QDate::currentDate().addDays(-diasAtras);
    const double gastos = milissegundos([&] { vendas::geraComissoes(1, fim.addDays(-quantas / 100), fim); });
    if (leValor("SELECT MAX(TOTAL_VENDAS) FROM COMISSOES") != 30 * quantas) qFatal("The run left sales out");
    return gastos / quantas;
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    const Usuario u;
    sql("ALTER TRIGGER ITENS_VENDA_ESTOQUE INACTIVE");  // moving the stock would be most of the time of this run
    constexpr double limite = 1.3;
    const double poucas = milissegundosPorVenda(1'000, 100), muitas = milissegundosPorVenda(10'000, 200);
    std::printf(
        "each of 10,000 sales and of 1,000: %.3f ms against %.3f ms; ratio %.2f (limit %.1f)\n", muitas, poucas, muitas / poucas, limite);
    return muitas / poucas <= limite ? 0 : 1;
}
