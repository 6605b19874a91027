#include "juros.h"

#include "core/session/sessao.h"

Currency jurosDeAtraso(Currency liquido, QDate vencimento, QDate referencia, Currency taxa, int carencia) {
    const qint64 dias = vencimento.daysTo(referencia);
    if (dias <= std::max(carencia, 0)) return {};
    return (liquido * taxa / 100 * dias / 30).arredonda(2);
}

void comJuros(Tabela& parcelas, QDate referencia) {
    const auto emCentavos = [](Currency quantia) { return Valor(quantia).arredonda(2); };
    parcelas.calcula("DIAS", [&](const Linha& p) { return p["VENCTO_CTR"].data().daysTo(referencia); });
    parcelas.calcula("ACRESCIMO", [&](const Linha& p) {
        return emCentavos(jurosDeAtraso(
            p["LIQUIDO"].moeda(), p["VENCTO_CTR"].data(), referencia, p["JUROS_ATRASO"].moeda(), p["DIAS_CARENCIA"].inteiro()));
    });
    parcelas.calcula("TOTAL", [&](const Linha& p) { return emCentavos(p["LIQUIDO"].moeda() + p["ACRESCIMO"].moeda()); });
}

// "+ 0" keeps the query on the index of the customer, off that of the payment date.
Tabela parcelasDevidas(int cliente, QDate referencia) {
    Tabela parcelas = leTabela(
        "SELECT * FROM PARCELAS_A_RECEBER WHERE COD_CLI = :C AND DTPAGTO_CTR + 0 IS NULL AND LIQUIDO > 0 ORDER BY VENCTO_CTR + 0, COD_CTR",
        {{"C", cliente}});
    comJuros(parcelas, referencia);
    return parcelas;
}
