// The detailed sales report takes no longer a sale when it has ten times as many, and one day's report does not feel the older sales.
#include <QApplication>
#include <cstdio>

#include "backoffice/reports/sales/listas_de_vendas.h"
#include "bench/tempo.h"
#include "core/forms/testing/usuario.h"
#include "core/reports/relatorio.h"
#include "muitas_vendas.h"
#include "platform/pages/pagina.h"

namespace {

double paraCompor(const std::function<Relatorio()>& relatorio) {
    return milissegundos([&] { relatorio().compoe([](papel::Pagina&&) {}); }, 3);
}

double daCurvaAbc(int deDiasAtras) {
    const std::unique_ptr<TForm> tela(Tela::abre("TFrmRelCurvaABC"));
    TPeriodo& periodo = *tela->membros<TPeriodo>().front();
    periodo.inicio = QDate::currentDate().addDays(-deDiasAtras);
    periodo.fim = periodo.inicio;
    return paraCompor([&] { return static_cast<TFrmRelatorio&>(*tela).relatorio(); });
}

double dasVendas(int deDiasAtras, int dias) {
    ListaImpressa lista = relatorios::listaDeVendas({}, true);
    lista.modelo = "Report\\VendasDetalhadas.fr3";
    const QDate fim = QDate::currentDate().addDays(-deDiasAtras);
    lista.parametros = {{"DATAINI", fim.addDays(1 - dias)}, {"DATAFIN", fim}, {"CODCLI", 0}, {"CAIXA", 0}, {"CODUSU", 0}, {"CODTPV", 0},
        {"VENDEDOR", 0}, {"CONTA", 0}};
    return paraCompor([&] { return relatorioDe(lista, leLista(lista)); });
}

bool dentro(const char* caso, double poucas, double muitas, double limite) {
    std::printf("%s: %.3f ms against %.3f ms; ratio %.2f (limit %.1f)\n", caso, muitas, poucas, muitas / poucas, limite);
    return muitas / poucas <= limite;
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    const Usuario u;
    // Moving the stock would be most of the time of this run.
    sql("ALTER TRIGGER ITENS_VENDA_ESTOQUE INACTIVE");
    constexpr int primeiroDia = 100;
    vende(2'100, primeiroDia);
    const double diaEntrePoucas = dasVendas(primeiroDia, 1), curvaEntrePoucas = daCurvaAbc(primeiroDia);
    vende(198'000, primeiroDia + 21);
    const bool dia = dentro("one day among 200,000 sales and 2,000", diaEntrePoucas, dasVendas(primeiroDia, 1), 2);
    const bool curva = dentro("its product analysis", curvaEntrePoucas, daCurvaAbc(primeiroDia), 2);
    const bool cada =
        dentro("each of 10,000 sales and of 1,000", dasVendas(primeiroDia, 10) / 1'000, dasVendas(primeiroDia, 100) / 10'000, 1.3);
    return dia && curva && cada ? 0 : 1;
}
