#include "plano_de_faturas.h"

std::vector<Fatura> planoDeFaturas(Currency total, Currency naPrimeira, QDate emissao, const Linha& tipoDeVenda) {
    std::vector<Fatura> faturas;
    Currency aParcelar = total - naPrimeira;
    if (tipoDeVenda["POSSUI_ENTRADA"].sim()) {
        const Currency entrada = (aParcelar * tipoDeVenda["PERC_ENTRADA"].moeda() / 100).arredonda(2);
        faturas.push_back({Fatura::entrada, emissao, entrada});
        aParcelar -= entrada;
    }
    if (const int quantas = tipoDeVenda["QTDPARCELAS_TPV"].inteiro(); quantas > 0) {
        const Currency parcela = (aParcelar / quantas).arredonda(2), resto = aParcelar - parcela * quantas;
        const QDate primeira = emissao.addDays(tipoDeVenda["DIASPRIPARC_TPV"].inteiro());
        const int levaOResto = resto > 0 ? 0 : quantas - 1;
        for (int i = 0; i < quantas; ++i)
            faturas.push_back({Fatura::entrada + 1 + i, primeira.addDays(i * tipoDeVenda["DIASENTREPARC_TPV"].inteiro()),
                i == levaOResto ? parcela + resto : parcela});
    }
    if (!faturas.empty()) faturas.front().valor += naPrimeira;
    return faturas;
}
