#pragma once

#include "pos/core/dm_pdv.h"
#include "pos/counter/nfce/envia_nfce.h"

// An invoice cannot be part of a transaction. So a close is first written down whole, then invoiced, then made final: whenever the
// power fails, either no invoice exists and the sale is still open, or all that is needed to finish it is in the database.
namespace pos {

void gravaFechamento(Transacao& t, const VendaAberta& venda, bool trocoEmVale);  // replaces an earlier one
Tabela linhasDoFechamento(Transacao& t, int venda);                              // its payments and its change, while it is not final
bool temFechamentoGravado(int venda);                                            // final or not
void concluiFechamento(Transacao& t, int venda);                                 // may be repeated

std::vector<PagamentoEfetuado> pagamentosGravados(Transacao& t, int venda);  // of a concluded sale, the smallest first

// Concludes it and prints the DANFCe, which the customer may not have got. Gives what to tell the cashier.
QString concluiFechamentoInterrompido(int venda);

NotaDaVenda notaDaVenda(int venda);  // asks the authority only when the stored row does not tell

}  // namespace pos
