#pragma once

#include "platform/base/tabela.h"

namespace receber {

struct Recebimento {
    bool tentado = false;  // confirmed, whether or not it was stored: the lists are out of date
    Tabela baixadas;       // the keys of the stages that were committed
    QDate data;
    bool emCheque = false;
};

// The receipt dialog, over rows of parcelasAbertas.
Recebimento recebe(const std::vector<Linha>& parcelas);

}  // namespace receber
