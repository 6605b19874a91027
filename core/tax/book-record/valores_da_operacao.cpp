#include "valores_da_operacao.h"

#include "core/common/money/rateio.h"

Currency brutoDoItem(const Linha& item) { return Currency(item.ou("QUANT").moeda() * item.ou("UNIT").moeda()).arredonda(2); }

std::vector<Currency> rateiaPorItens(Currency valor, const std::vector<Linha>& itens) {
    std::vector<Currency> pesos;
    std::ranges::transform(itens, std::back_inserter(pesos), brutoDoItem);
    return rateia(valor, pesos);
}

std::vector<Currency> valoresDaOperacao(const Linha& nota, const std::vector<Linha>& itens) {
    std::vector<Currency> valores;
    for (const Linha& item : itens) {
        const auto centavos = [&](const char* coluna) { return item.ou(coluna).moeda().arredonda(2); };
        const Currency retido = centavos("VALOR_SUBTRIB") + centavos("VALOR_FCP_ST");
        valores.push_back(brutoDoItem(item) - centavos("DESCONTO") + centavos("VALOR_IPI") + retido);
    }
    for (const char* despesa : {"VALOR_FRETE_NF", "VALOR_SEGURO_NF", "OUTRAS_DESPESAS_NF"})
        for (size_t i = 0; const Currency parte : rateiaPorItens(nota.ou(despesa).moeda(), itens)) valores[i++] += parte;
    return valores;
}
