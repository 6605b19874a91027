#pragma once

#include "pos/core/dm_pdv.h"

// How a coupon ends on the printer. The database is told first, so what a power cut leaves open can be ended as VENDAS says.
namespace pos {

void SubtotalizaCupomECF(Currency descontoOuAcrescimo);  // nothing when the printer has its subtotal
void EfetuaPagamentoECF(PagamentoEfetuado& pagamento);   // tells the coupon, and marks the row

// Subtotal, the payments that a printer still lacks, close and cut. After a failure it goes on where it stopped.
void pagaEFechaCupom(Currency descontoOuAcrescimo, std::vector<PagamentoEfetuado>& pagamentos, const RodapeDoCupom& rodape);
void fechaCupomDaVendaConcluida(int venda, const RodapeDoCupom& rodape);  // with its stored total and payments

// The end of a pre-sale's coupon, whose number must reach the paper: paid in cash, closed with its footer, and cancelled.
void fechaECancelaCupom(const RodapeDoCupom& rodape);

// Frees the printer, with no sale open in DM.venda: a report is closed, the coupon of a concluded sale is paid and closed, and
// any other is cancelled, and its number recorded.
void encerraDocumentoInterrompido();

}  // namespace pos
