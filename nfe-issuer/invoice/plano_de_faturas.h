#pragma once

#include "platform/base/valor.h"

struct Fatura {
    static constexpr int entrada = 1;  // the instalments proper count from 2, also without a down payment
    int parcela = 0;
    QDate vencimento;
    Currency valor;
};

// Splits the total by a TIPO_VENDA row. `naPrimeira` is the part of it that is paid whole with the first payment: the freight.
std::vector<Fatura> planoDeFaturas(Currency total, Currency naPrimeira, QDate emissao, const Linha& tipoDeVenda);
