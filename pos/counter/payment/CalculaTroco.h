#pragma once

#include <vector>

#include "platform/base/numeros.h"

namespace pos {

// Breaks change into notes and coins.
class TCalculaTroco {
public:
    struct Porcao {
        char TIPO;  // 'N' note, 'M' coin
        qint64 QUANT;
        int VALOR;  // reais of a note, centavos of a coin
    };

    void CalcularTroco(Currency troco) { calcula(troco, true); }
    void CalcularTrocoNovo(Currency troco) { calcula(troco, false); }  // one real is a coin
    void CalcularTrocoCompleto(Currency conta, Currency pago);

    std::vector<Porcao> DBtroco;
    QString TrocoSTR;

private:
    void calcula(Currency troco, bool comNotaDeUmReal);
};

}  // namespace pos
