#include "regras_do_fechamento.h"

namespace vendas {
namespace {

bool oferecida(const QString& tipo, const QString& credito) {
    if (tipo == "PR" || tipo == "CH") return credito == tipo || credito == "PC";
    if (tipo == "BO") return credito == tipo;
    return tipo == "DN" || tipo == "CA" || tipo == "CV" || tipo == "TI";
}

}  // namespace

Tabela formasDoCliente(const Tabela& formas, const QString& tipoDeCredito) {
    return formas.filtra([&](const Linha& forma) { return oferecida(forma["TIPO"].texto(), tipoDeCredito); });
}

Tabela comRestoNaPadrao(Tabela pagamentos, int padrao, Currency total) {
    const int i = pagamentos.procura({{"CODIGO", padrao}});
    if (i < 0) return pagamentos;
    pagamentos.altera(i, {{"VALOR", 0}});
    pagamentos.altera(i, {{"VALOR", std::max<Currency>(total - pagamentos.soma("VALOR"), 0)}});
    return pagamentos;
}

Tabela formasComDesconto(const Tabela& pagamentos, int padrao, Currency total) {
    if (pagamentos.procura({{"CONCEDER_DESCONTO", "S"}}) < 0) return {};
    const Tabela ficam = pagamentos.filtra([](const Linha& forma) { return forma["CONCEDER_DESCONTO"] != "N"; });
    return comRestoNaPadrao(ficam, padrao, total);
}

Currency descontoDe(Currency subTotal, Currency percentual) { return Currency(subTotal * percentual / 100).arredonda(2); }

Currency totalDoTipo(const Tabela& pagamentos, const QString& tipo) {
    Currency total;
    for (const Linha& pagamento : pagamentos)
        if (pagamento["TIPO"] == tipo) total += pagamento["VALOR"].moeda();
    return total;
}

Currency totalAPrazo(const Tabela& pagamentos) {
    return totalDoTipo(pagamentos, "PR") + totalDoTipo(pagamentos, "CH") + totalDoTipo(pagamentos, "BO");
}

Currency trocoDe(const Tabela& pagamentos, Currency total) {
    Currency troco = -total;
    for (const Linha& pagamento : pagamentos) troco += pagamento["VALOR"].moeda();
    return troco;
}

QString recusaDosPagamentos(const Tabela& pagamentos, Currency total) {
    Currency pago;
    bool sobraUm = false;
    for (const Linha& pagamento : pagamentos) {
        const Currency valor = pagamento["VALOR"].moeda();
        sobraUm |= valor > 0 && pago > 0 && pago >= total;
        pago += valor;
    }
    if (sobraUm || pago < total) return "Verifique as formas de pagamento";
    return totalDoTipo(pagamentos, "CA") > total ? "Verifique o total dos cartões" : "";
}

}  // namespace vendas
