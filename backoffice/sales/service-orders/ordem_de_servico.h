#pragma once

#include "core/common/money/parcelas.h"
#include "platform/database/banco.h"
#include "status_da_ordem.h"

namespace vendas {

inline constexpr int tamanhoDoHistorico = 100;

bool esta(const Linha& ordem, const StatusDaOrdem& status);
Linha ordemGravada(int ordem);           // refuses when it is gone
Valor vendaDaOrdem(const Linha& ordem);  // null while it is in none, and when that one was cancelled or deleted
Tabela itensDaOrdem(int ordem);
void exigeOrdemEditavel(const Linha& ordem);
Linha travaOrdem(Transacao& t, int ordem);  // holds its row, and refuses one that is gone or delivered

// The numbers are of all companies. One that a deleted order left on its receivables is not given again.
int primeiroNumeroLivre();
void reiniciaNumeracao(Transacao& t, int proxima);
void anota(Transacao& t, int ordem, const QString& historico);
void recalculaOrdem(Transacao& t, int ordem);  // refuses a discount above what is charged

// Only from that status. A delivery is dated; an empty history writes no row.
void mudaStatus(Transacao& t, int ordem, const StatusDaOrdem& de, const StatusDaOrdem& para, const QString& historico = {});

// `ordem` is the row that the user saw. Paid at once, the whole amount is the plan's down payment.
void entregaOrdem(Transacao& t, const Linha& ordem, const PlanoDeVenda& plano);

int exportaOrdem(Transacao& t, int ordem);  // gives the new sale, which is left open

}  // namespace vendas
