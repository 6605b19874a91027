#pragma once

#include "database/testing/banco_de_teste.h"

// November 2026 of company 2 of the demonstration shop: profile A, cumulative, books on, register 1 with a fiscal printer.
//
//    3rd  purchase 4711 of model 01 from supplier 1: 50 of product 1 at 20,50 (7 %), 20 of product 12 at 6,80 (17 %)
//    5th  NF-e 1 to customer 5: 100 of product 12, discount 50,00, freight 20,00
//    6th  NF-e 2 to customer 10, cancelled; NF-e 3, voided
//   10th  NFC-e 1 to customer 2: 2 of product 12, 2 of 21, 1 of 27, a cancelled line, discount 3,00; NFC-e 2, cancelled
//         coupon 101: 3 of product 12 less 3,00; coupon 102: 2 of product 21
namespace mesFiscal {

inline constexpr int empresa = 2;
inline const QDate inicio(2026, 11, 1), fim(2026, 11, 30), diaDasVendas(2026, 11, 10);

void grava(BancoDeTeste& banco);  // with the book records of the purchase and the notes, but without the map

// Coupons 101 to 103; group 23: 27,00, group 1: 19,00. Gives its CODIGO, and writes no book record.
int gravaMapa(BancoDeTeste& banco);

struct Item {
    int produto;
    Currency quantidade, desconto = {};
    bool cancelado = false;
};

// A closed sale at today's prices. It is a "2D" sale of the 10th at register 1 unless the columns say otherwise. Gives its code.
int vende(BancoDeTeste& banco, const Linha& colunas, const std::vector<Item>& itens);

QString chave(int modelo, int numero);  // of a document of series 1
Linha daNFCe(int numero);               // the columns of an authorised one

}  // namespace mesFiscal
