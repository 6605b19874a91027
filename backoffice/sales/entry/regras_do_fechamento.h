#pragma once

#include "platform/base/tabela.h"

// The rules of the back office's closing; the counter has others. Payments are rows of FORMAS_PAGAMENTO with a VALOR, and with what was
// received in that form before the sale was altered as RECEBIDO. Both are whole sums, so an OK may be repeated. `aCobrir` is the sale's
// total with the change that was given then.
namespace vendas {

// Those that a customer with this kind of credit may use, and those in which something was received.
Tabela formasDoCliente(const Tabela& formas, const QString& tipoDeCredito);

// With what the others leave on the default one.
Tabela comRestoNaPadrao(Tabela pagamentos, int padrao, Currency aCobrir);

// Without those that grant no discount, unless something was received in them, and with the rest on the default one. Empty when none
// grants it.
Tabela formasComDesconto(const Tabela& pagamentos, int padrao, Currency aCobrir);
bool recebidoSemDesconto(const Tabela& pagamentos);  // in a form that grants none

Currency descontoDe(Currency subTotal, Currency percentual);
Currency totalDoTipo(const Tabela& pagamentos, const QString& tipo);
Currency totalAPrazo(const Tabela& pagamentos);              // what the customer is trusted with
Currency trocoDe(const Tabela& pagamentos, Currency total);  // negative while they do not cover it

// A cheque or card that is given back is not money.
Currency jaRecebido(const Tabela& pagamentos);

// All that goes back now: what was received or is paid now, whichever is more, less what there is to cover.
Currency trocoAgora(const Tabela& pagamentos, Currency aCobrir);

// Empty when they cover it, only the last one paid gives change, and the cards do not exceed it. What stays of the earlier payments may.
QString recusaDosPagamentos(const Tabela& pagamentos, Currency aCobrir);

}  // namespace vendas
