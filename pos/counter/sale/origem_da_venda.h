#pragma once

#include "documento_a_vender.h"

// The row of VENDAS_ORIGENS ties a document to the open sale that is selling it, and keeps every other station from it.
// It is written with the sale and goes with the sale's end, so a document is sold once, whenever the power fails.
namespace pos {

void gravaOrigem(Transacao& t, int venda, const DocumentoAVender& documento);
void retomaOrigem(int venda);  // into DM.venda

enum class Desfecho { Vendida, Cancelada };
void concluiOrigem(Transacao& t, int venda, Desfecho desfecho);  // nothing for a sale without one

// After a cancelled sale: the guest of a room stays with all that he owes and has paid. One with nothing to pay has left.
bool contaSegueAberta(Transacao& t, int conta);

void imprimeQuartoVendido(int venda);  // the bill, when this closed sale is that of a hotel's account

}  // namespace pos
