#pragma once

#include "platform/database/banco.h"
#include "tributacao.h"

// A sale's lines that were not cancelled, with NOME_PRO and SERVICO.
Tabela linhasDaVenda(Transacao& t, int venda);

// One of them as an item for a consumer, at its price; DESCONTO is what brings it to the line's amount, to the cent.
Linha itemDaLinha(Transacao& t, const Linha& linha, Operacao operacao);

// Why a VENDAS row of the counter cannot go into a note; empty when it can.
QString recusaDoCupom(const Linha& venda);

// The kind of note that a VENDAS row of the counter goes into: one without any document has declared nothing yet, and is sold by it.
TipoDeNota tipoDaNotaDoCupom(const Linha& venda);
void exigeMesmaNota(const Linha& uma, const Linha& outra);

// What was paid in these counter sales, all of one such kind: items numbered from 1 with all discounts, keys and links. The head has
// only the kind, the sum of those discounts in DESCONTO_NF, and surcharges and delivery fees in OUTRAS_DESPESAS_NF.
NotaEmMemoria itensDosCupons(Transacao& t, const std::vector<int>& vendas, const Operacao& operacao);

std::vector<int> vendasEscolhidas(const Linha& escolha);  // of what "TFrmConsVendasCF" gives back
