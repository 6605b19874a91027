#include "parcelas.h"

PlanoDeVenda planoDoTipoDeVenda(const Linha& tipoDeVenda) {
    return {tipoDeVenda["QTDPARCELAS_TPV"].inteiro(), tipoDeVenda["DIASPRIPARC_TPV"].inteiro(), tipoDeVenda["DIASENTREPARC_TPV"].inteiro(),
        tipoDeVenda["POSSUI_ENTRADA"].sim(), tipoDeVenda["PERC_ENTRADA"].moeda()};
}

QString perguntaDaEntrada(const PlanoDeVenda& plano, Currency aPrazo, Currency total) {
    const bool comEntrada = plano.possuiEntrada && plano.percentualDeEntrada > 0 && plano.percentualDeEntrada < 100;
    return comEntrada && aPrazo > 0 && aPrazo < total ? "Parte da venda é paga agora. Essa parte já é a entrada?" : "";
}

std::vector<Parcela> planoDeParcelas(Currency total, const PlanoDeVenda& plano, QDate data, Resto resto) {
    std::vector<Parcela> parcelas;
    Currency aParcelar = total.arredonda(2);
    if (plano.possuiEntrada) {
        const Decimal pedida = plano.valorDaEntrada ? Decimal(*plano.valorDaEntrada) : aParcelar * plano.percentualDeEntrada / 100;
        const Currency entrada = std::min(aParcelar, std::max(Currency(), Currency(pedida.arredonda(2))));
        parcelas.push_back({1, data, entrada, true});
        aParcelar -= entrada;
    }
    QDate vencimento = data.addDays(plano.diasAtePrimeira);
    for (const Currency valor : reparte(aParcelar, plano.parcelas, resto)) {
        parcelas.push_back({int(parcelas.size()) + 1, vencimento, valor});
        vencimento = vencimento.addDays(plano.diasEntreParcelas);
    }
    return parcelas;
}
