#include "plano_de_faturas.h"

#include "core/common/money/parcelas.h"

std::vector<Fatura> planoDeFaturas(Currency total, Currency naPrimeira, QDate emissao, const Linha& tipoDeVenda) {
    const PlanoDeVenda plano = planoDoTipoDeVenda(tipoDeVenda);
    std::vector<Fatura> faturas;
    for (const Parcela& parcela : planoDeParcelas(total - naPrimeira, plano, emissao, Resto::SobraNaPrimeira))
        faturas.push_back({parcela.numero + (plano.possuiEntrada ? 0 : 1), parcela.vencimento, parcela.valor});
    if (!faturas.empty()) faturas.front().valor += naPrimeira;
    return faturas;
}
