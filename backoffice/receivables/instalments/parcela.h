#pragma once

#include "platform/database/banco.h"

namespace receber {

// Of a row of CONTAS_RECEBER.
Linha chaveDaParcela(const Linha& parcela);

void exigeEmAberto(const Linha& parcela);

// Changes a stage only while its debtor, dates and amounts are the ones that the screen showed; otherwise it refuses.
void alteraParcela(Transacao& t, const Linha& listada, const Linha& valores);

// Makes a sale's instalments add up to its stored promissory amount: the last open one gives a surplus up, the first takes a shortfall.
// Refuses when no open one can take the difference.
void conciliaParcelas(Transacao& t, int venda);

// After a change of what is owed: the bank goes on collecting the former amount.
void avisaDosBoletos(const std::vector<Linha>& parcelas);

}  // namespace receber
