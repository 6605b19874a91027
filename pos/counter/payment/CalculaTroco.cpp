#include "CalculaTroco.h"

namespace pos {

namespace {
QString semZeros(Currency valor) { return valor.formata(u"0.####"); }
}  // namespace

void TCalculaTroco::CalcularTrocoCompleto(Currency conta, Currency pago) {
    if (pago >= conta) return CalcularTroco(pago - conta);
    DBtroco.clear();
    TrocoSTR = "Pagamento insuficiente, faltam R$ " + semZeros(conta - pago);
}

void TCalculaTroco::calcula(Currency troco, bool comNotaDeUmReal) {
    DBtroco.clear();
    TrocoSTR = "Troco = R$ " + semZeros(troco) + "\n\n";
    qint64 centavos = troco.arredonda(2).bruto() / 100;
    const auto separa = [&](char tipo, int valor, int emCentavos, const QString& texto) {
        const qint64 quantas = centavos / emCentavos;
        if (quantas <= 0) return;
        DBtroco.push_back({tipo, quantas, valor});
        TrocoSTR += texto.arg(quantas).arg(valor);
        centavos %= emCentavos;
    };
    for (const int nota : {100, 50, 20, 10, 5, 2, 1})
        if (nota > 1 || comNotaDeUmReal) separa('N', nota, nota * 100, "%1 nota(s) de R$ %2\n");
    TrocoSTR += '\n';
    for (const int moeda : {100, 50, 25, 10, 5, 1}) separa('M', moeda, moeda, "%1 moeda(s) de %2 centavo(s)\n");
}

}  // namespace pos
