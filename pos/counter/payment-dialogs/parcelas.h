#pragma once

#include <QDate>
#include <vector>

#include "platform/base/numeros.h"

namespace pos {

// Equal shares in cents; the last takes the rest. None is negative, and they always add up to the total.
std::vector<Currency> reparte(Currency total, int partes);

struct Parcela {
    int numero = 0;
    QDate vencimento = {};
    Currency valor = {};
    bool paga = false;  // the down payment
};

struct PlanoDeVenda {
    int parcelas = 0, diasAtePrimeira = 0, diasEntreParcelas = 0;
    bool possuiEntrada = false;
    Currency percentualDeEntrada = {};
};

// A plan without instalments fails: the amount would be owed by nobody.
std::vector<Parcela> GeraParcelas(Currency total, const PlanoDeVenda& plano, QDate hoje);

// What the card's administrator owes: one instalment every so many days.
std::vector<Parcela> parcelasDoCartao(Currency total, int parcelas, int dias, QDate hoje);

}  // namespace pos
