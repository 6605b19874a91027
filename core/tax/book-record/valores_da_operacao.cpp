#include "valores_da_operacao.h"

Currency brutoDoItem(const Linha& item) { return Currency(item.ou("QUANT").moeda() * item.ou("UNIT").moeda()).arredonda(2); }

// Rounding the running sum, not each share, loses no cent and makes no share negative.
std::vector<Currency> rateiaPorItens(Currency valor, const std::vector<Linha>& itens) {
    Currency total, acumulado, repartido;
    for (const Linha& item : itens) total += brutoDoItem(item);
    std::vector<Currency> partes;
    for (const Linha& item : itens) {
        acumulado += brutoDoItem(item);
        const Currency ateAqui = total > 0 ? Currency((valor * acumulado / total).arredonda(2)) : valor;
        partes.push_back(ateAqui - std::exchange(repartido, ateAqui));
    }
    return partes;
}

std::vector<Currency> valoresDaOperacao(const Linha& nota, const std::vector<Linha>& itens) {
    std::vector<Currency> valores;
    for (const Linha& item : itens) {
        const auto centavos = [&](const char* coluna) { return item.ou(coluna).moeda().arredonda(2); };
        valores.push_back(brutoDoItem(item) - centavos("DESCONTO") + centavos("VALOR_IPI") + centavos("VALOR_SUBTRIB"));
    }
    for (const char* despesa : {"VALOR_FRETE_NF", "VALOR_SEGURO_NF", "OUTRAS_DESPESAS_NF"})
        for (size_t i = 0; const Currency parte : rateiaPorItens(nota.ou(despesa).moeda(), itens)) valores[i++] += parte;
    return valores;
}
