#include "distribuicao.h"

#include <numeric>

#include "core/common/money/rateio.h"

namespace receber {
namespace {

std::vector<Currency> coluna(const Tabela& parcelas, const char* nome) {
    std::vector<Currency> valores;
    for (const Linha& parcela : parcelas) valores.push_back(parcela[nome].moeda());
    return valores;
}

// Each row gets its own interest while the surcharge lasts; what was typed above all interest goes to the first.
std::vector<Currency> reparteAcrescimo(const Tabela& parcelas, Currency acrescimo) {
    std::vector<Currency> partes = coluna(parcelas, "ACRESCIMO");
    if (std::accumulate(partes.begin(), partes.end(), Currency()) <= 0) return rateia(acrescimo, coluna(parcelas, "LIQUIDO"));
    for (Currency& parte : partes) {
        parte = std::min(parte, acrescimo);
        acrescimo -= parte;
    }
    partes.front() += acrescimo;
    return partes;
}

}  // namespace

Distribuicao distribuiRecebimento(const Tabela& parcelas, Currency acrescimo, Currency desconto, Currency recebido) {
    const std::vector<Currency> liquidos = coluna(parcelas, "LIQUIDO");
    const std::vector<Currency> acrescimos = reparteAcrescimo(parcelas, acrescimo), descontos = rateia(desconto, liquidos);
    Distribuicao distribuicao;
    for (int i = 0; i < parcelas.tamanho(); ++i) {
        const Currency devido = liquidos[i] + acrescimos[i] - descontos[i], pago = std::min(devido, recebido);
        if (devido > 0 && pago == 0) continue;
        recebido -= pago;
        distribuicao.baixas.push_back({parcelas[i], pago, acrescimos[i], descontos[i]});
        if (pago < devido) {
            distribuicao.incompleta = distribuicao.baixas.back();
            distribuicao.resto = devido - pago;
        }
    }
    return distribuicao;
}

}  // namespace receber
