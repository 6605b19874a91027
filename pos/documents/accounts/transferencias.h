#pragma once

// Moves between accounts, by the rules of contas.h for both sides. Lines move by their key, so they keep observation, order number,
// audit and what the kitchen has printed. The caller asks his questions first.
namespace pos {

// To a free point; refuses one in use. In a hotel it ends the destination's cleaning, and the room that is left goes into cleaning.
void transfereConta(int conta, int pontoDeDestino);

void juntaContas(int origem, int destino);            // tables: the origin closes, empty; nothing is logged
void transfereTodosOsItens(int origem, int destino);  // comandas: lines and advances; without a client or limit the origin stays open

// A live line, with the product as it was listed; abreConta gives a destination that has no account.
void transfereItem(int origem, int ordem, int produto, int destino);

}  // namespace pos
