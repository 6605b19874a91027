#pragma once

#include "platform/database/banco.h"

namespace receber {

// Of a row of CONTAS_RECEBER.
Linha chaveDaParcela(const Linha& parcela);

// Changes a stage only while its debtor, dates and amounts are the ones that the screen showed; otherwise it refuses.
void alteraParcela(Transacao& t, const Linha& listada, const Linha& valores);

}  // namespace receber
