#pragma once

#include "platform/base/valor.h"
#include "rateio.h"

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
    std::optional<Currency> valorDaEntrada = {};  // a typed amount, in place of the percentage
};

PlanoDeVenda planoDoTipoDeVenda(const Linha& tipoDeVenda);

// What is asked when a part of the sale is paid at once and its type asks for a down payment too: "Sim" means that they are the same, and
// the plan has none left. Empty when there is no doubt.
QString perguntaDaEntrada(const PlanoDeVenda& plano, Currency aPrazo, Currency total);

// The down payment, due on that day, then the instalments; numbered from 1, in cents, and none is negative.
// They add up to the total, unless the plan has no instalments: then it gives the down payment alone, or nothing.
std::vector<Parcela> planoDeParcelas(Currency total, const PlanoDeVenda& plano, QDate data, Resto resto);
