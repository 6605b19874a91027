#pragma once

#include "plano_de_faturas.h"
#include "platform/database/banco.h"

// The instalments of a stored note, given by its NOTA_FISCAL row, and the receivables that follow them.
// Whatever would touch an instalment that was received fails; the down payment is born received and does not count.
Tabela leFaturas(Transacao& t, int nota);
void geraFaturas(Transacao& t, const Linha& nota);
void alteraFatura(Transacao& t, const Linha& nota, const Fatura& fatura);
void excluiFaturas(Transacao& t, const Linha& nota, std::optional<int> soAParcela = {});

bool temContasAReceber(Transacao& t, const Linha& nota);
bool cobradaNoCupom(Transacao& t, const Valor& cfopDoUltimoItem);  // such a note has no instalments of its own
