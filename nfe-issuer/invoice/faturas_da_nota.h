#pragma once

#include "plano_de_faturas.h"
#include "platform/database/banco.h"

// The instalments of a stored note, given by its NOTA_FISCAL row, and the receivables that follow them.
// Whatever would touch an instalment that was received fails. A down payment is born received, which does not count; put off to another
// day, it is received like the others.
Tabela leFaturas(Transacao& t, int nota);
void geraFaturas(Transacao& t, const Linha& nota);
void geraFaturasDaVenda(Transacao& t, const Linha& nota);  // of a note just made from one, without a receivable; a plan begins today
void alteraFatura(Transacao& t, const Linha& nota, const Fatura& fatura);
void excluiFaturas(Transacao& t, const Linha& nota, std::optional<int> soAParcela = {});

// After a change: the bank goes on collecting the former amount. Empty without a boleto.
QString avisoDoBoleto(Transacao& t, const Linha& nota, int parcela);

// For a note that is worth nothing any more: its open receivables go. Gives PARCELA_CTR, VLRPAGO_CTR and BOLETO of those that stay,
// because they were received or the bank collects that boleto.
Tabela excluiContasEmAberto(Transacao& t, const Linha& nota);

// What to ask before sending a note whose instalments are missing, do not add up to it or are of another sale type. Else empty, unless
// the clerk is to be reminded `sempre`.
struct LembreteDasFaturas {
    QString texto;
    bool propoeSim = false;
};
LembreteDasFaturas lembreteDasFaturas(Transacao& t, const Linha& nota, bool sempre = false);

// The receivables of its sale, when they are several, else its own: PARCELA, VENCIMENTO and VALOR, by due date.
Tabela contasComoFaturas(Transacao& t, const Linha& nota);

bool temContasAReceber(Transacao& t, const Linha& nota);
bool cobradaNoCupom(Transacao& t, const Linha& nota);  // by its sales or its last item's CFOP; it has no instalments of its own
