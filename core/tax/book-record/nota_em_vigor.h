#pragma once

#include "platform/database/banco.h"

// A sale has one invoice: its NFC-e, the note made from it, or the one it was copied into. Only its NFC-e may be copied as well.

bool temNFCe(const Linha& venda);  // of a row of VENDAS: NFCE_NUM, INUTILIZADA

// The note in force of a sale, like "Nota Fiscal n. 12"; empty without one.
QString notaEmVigorDaVenda(Transacao& t, int venda);

// Why a sale gets no other invoice: it has such a note, and no NFC-e that could be copied. Empty when it can get one.
QString recusaDeOutraNota(Transacao& t, int venda);
void exigeSemNotaEmVigor(Transacao& t, int venda);  // that, with the sale held: no other station makes one meanwhile
