#include "regras_do_fechamento.h"

namespace vendas {
namespace {

bool oferecida(const QString& tipo, const QString& credito) {
    if (tipo == "PR" || tipo == "CH") return credito == tipo || credito == "PC";
    if (tipo == "BO") return credito == tipo;
    return tipo == "DN" || tipo == "CA" || tipo == "CV" || tipo == "TI";
}

// Of what was received in this form.
Currency queFica(const Linha& pagamento) { return std::min(pagamento["RECEBIDO"].moeda(), pagamento["VALOR"].moeda()); }

}  // namespace

Tabela formasDoCliente(const Tabela& formas, const QString& tipoDeCredito) {
    return formas.filtra(
        [&](const Linha& forma) { return forma["RECEBIDO"].moeda() > 0 || oferecida(forma["TIPO"].texto(), tipoDeCredito); });
}

Tabela comRestoNaPadrao(Tabela pagamentos, int padrao, Currency aCobrir) {
    const int i = pagamentos.procura({{"CODIGO", padrao}});
    if (i < 0) return pagamentos;
    pagamentos.altera(i, {{"VALOR", 0}});
    pagamentos.altera(i, {{"VALOR", std::max<Currency>(aCobrir - pagamentos.soma("VALOR"), 0)}});
    return pagamentos;
}

Tabela formasComDesconto(const Tabela& pagamentos, int padrao, Currency aCobrir) {
    if (pagamentos.procura({{"CONCEDER_DESCONTO", "S"}}) < 0) return {};
    const auto fica = [](const Linha& forma) { return forma["CONCEDER_DESCONTO"] != "N" || forma["RECEBIDO"].moeda() > 0; };
    return comRestoNaPadrao(pagamentos.filtra(fica), padrao, aCobrir);
}

bool recebidoSemDesconto(const Tabela& pagamentos) {
    return std::ranges::any_of(pagamentos, [](const Linha& forma) { return forma["CONCEDER_DESCONTO"] == "N" && queFica(forma) > 0; });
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

Currency jaRecebido(const Tabela& pagamentos) {
    Currency recebido;
    for (const Linha& pagamento : pagamentos) {
        const bool papel = pagamento["TIPO"] == "CH" || pagamento["TIPO"] == "CA";
        recebido += papel ? queFica(pagamento) : pagamento["RECEBIDO"].moeda();
    }
    return recebido;
}

Currency trocoAgora(const Tabela& pagamentos, Currency aCobrir) {
    const Currency sobra = trocoDe(pagamentos, aCobrir);
    return sobra < 0 ? sobra : std::max<Currency>(sobra, jaRecebido(pagamentos) - aCobrir);
}

QString recusaDosPagamentos(const Tabela& pagamentos, Currency aCobrir) {
    Currency ficam;
    for (const Linha& pagamento : pagamentos) ficam += queFica(pagamento);
    const Currency total = std::max(aCobrir, ficam);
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
