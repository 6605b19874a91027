#pragma once

#include "platform/base/valor.h"

// What hands that are one field off type into a cost, a margin or a price. Each gives the doubt about it, or nothing.

// The price itself, typed as a margin in percent. `preco` is what that margin gives, and `anterior` the price that it replaces: 0 for a new
// product.
QString duvidaDaMargem(Currency margem, Currency custo, Currency preco, Currency anterior);

// "R$ 1,79 fica abaixo do custo, de R$ 13,50."
QString avisoAbaixoDoCusto(Currency preco, Currency custo);

struct AvisoDoCusto {
    QString texto;
    QByteArray coluna;  // of the cost or price to look at again
};

// That the product will be sold below its cost, where that is new: at its price, or else at its promotion or scheduled price. Takes the
// columns as they stand on the screen, and those that were changed there. Equal ones are nothing special: ingredients are registered so.
AvisoDoCusto avisoDoCusto(const Linha& produto, const Linha& mudados);

// The same for a window that begins with the cost: a hand that expects the price there types it over the cost. `antes` is the stored row.
AvisoDoCusto avisoDoCustoDigitado(const Linha& antes, const Linha& produto, const Linha& mudados);
