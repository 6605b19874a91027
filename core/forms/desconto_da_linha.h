#pragma once

#include "ficha.h"

// The discount of a line of goods. What was typed last holds: a percentage follows product, quantity and price, an amount stays as typed.
// Of a stored line only the amount is known. It is a percentage again when one that was typed in this document gives it; any other is so
// much a unit.
class DescontoDaLinha {
public:
    struct Campos {
        TCurrencyEdit &quantidade, &preco, &percentual, &valor;
    };
    // With `fica`, the percentage typed last stands in the next new lines too, and counts once it is passed.
    DescontoDaLinha(Detalhe& itens, const Campos& campos, bool fica = true);

    void outroDocumento();
    void linhaNova();     // of the items' `aoNovo`
    void linhaGravada();  // of their `aoEditar`, once the amount's field holds what was granted by hand
    void segue();         // after whatever sets the price

private:
    enum class Vale { Nada, Valor, Percentual, ValorGravado, PercentualGravado };
    Decimal porCento(Currency percentual) const { return campos_.quantidade * campos_.preco * percentual / 100; }
    void poe(const Decimal& desconto);
    void concede();
    void saiDoPercentual();

    Detalhe& itens_;
    const Campos campos_;
    const bool fica_;
    Vale vale_ = Vale::Nada;
    Currency gravado_, quantos_, percentualGravado_;
    Currency mostrado_;                // to tell a typed amount from one that only repeats it
    std::optional<Currency> aEspera_;  // of the next new line, while a stored one is open
    QList<Currency> digitados_;        // percentages of this document, the latest first
};
