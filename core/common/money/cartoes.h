#pragma once

#include "platform/base/valor.h"

struct TermosDaBandeira {
    bool credito = false;
    Currency taxa = {};  // the administrator's fee, in percent
    int dias = 0;        // to the first instalment, and between two
};

// Of a BANDEIRAS_CARTAO row. A brand of both kinds counts as debit.
TermosDaBandeira termosDaBandeira(const Linha& bandeira);

Currency liquidoDoCartao(Currency valor, Currency taxa);
