#pragma once

#include "nfe-issuer/invoice/nota_fiscal.h"
#include "platform/database/banco.h"

// An `origem` is a row with one of COD_VENDA, CODIGO_OUTRA_SAIDA and CODIGO_OUTRA_ENTRADA.

// Its goods, party, kind and date, and the additional information to offer. Refuses a movement that is cancelled or has a note.
NotaEmMemoria notaDoMovimento(Transacao& t, const Linha& origem);

// That note with what was typed for its head, its links, book record and instalments. Gives its NOTA_FISCAL row.
Linha geraNotaDoMovimento(Transacao& t, const Linha& origem, const Linha& digitado);

// The services of a sale, which its note leaves out, as a text for whoever issues theirs. Without any, no file.
void gravaArquivoDosServicos(const Linha& nota);

// Here only, not at the authority: the note and the movement that it was made from.
void cancelaNotaEMovimento(Transacao& t, int codigo);
