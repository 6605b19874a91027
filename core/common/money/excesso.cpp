#include "excesso.h"

#include <algorithm>

QString recusaDoExcesso(const std::vector<ValorPorTipo>& pagamentos, Currency devido) {
    if (devido <= 0) return {};
    const auto semDinheiro = [](const ValorPorTipo& pago) { return pago.first == "DN" ? Currency() : std::max(pago.second, Currency()); };
    Currency soma;
    for (const ValorPorTipo& pago : pagamentos) soma += semDinheiro(pago);
    const bool sobraUm =
        std::ranges::any_of(pagamentos, [&](const ValorPorTipo& pago) { return pago.second > 0 && soma - semDinheiro(pago) >= devido; });
    return sobraUm ? "Verifique as formas de pagamento: há valor a mais" : "";
}
