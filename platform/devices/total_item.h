#pragma once

#include "platform/base/numeros.h"

// Quantity times price in cents: halves to even, or cut where the register says so.
// Coupon, item list and invoice all use it, so that the payments and the invoice's total agree.
inline Currency totalItem(const Decimal& quantidade, const Decimal& preco, bool bTruncar) {
    const Decimal produto = quantidade * preco;
    const Decimal tolerancia(9, 6);  // 0,0009 cent
    return bTruncar ? (produto + tolerancia).trunca(2) : produto.arredonda(2);
}
