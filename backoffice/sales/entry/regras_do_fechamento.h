#pragma once

#include <map>

#include "platform/base/tabela.h"

// The rules of the back office's closing; the counter has others. Payments are rows of FORMAS_PAGAMENTO with a VALOR, and with what the
// shop had of it as RECEBIDO when the closing began: whole sums, so an OK may be repeated. Cash stands there without its change; change
// that it does not cover was for a cheque or card, and is a row of its own, below zero. So the rows of a closed sale add up to its total.
namespace vendas {

// By form, from the stored payments.
std::map<int, Currency> pagoPorForma(const Tabela& pagos);

// Those that a customer with this kind of credit may use, and those in which something was received.
Tabela formasDoCliente(const Tabela& formas, const QString& tipoDeCredito);

// With what the others leave on the default one. A note keeps its received instalments; so does cash what was received, while goods that
// were added since are to be paid.
Tabela comRestoNaPadrao(Tabela pagamentos, int padrao, Currency total);

// The one whose amount follows another total: the single form that was to pay all of this one, and has received nothing, else the default.
int formaQuePagaTudo(const Tabela& pagamentos, int padrao, Currency total);

// Without those that grant no discount, unless something was received in them. Empty when none grants it.
Tabela formasComDesconto(const Tabela& pagamentos);
bool recebidoSemDesconto(const Tabela& pagamentos);  // in a form that grants none

Currency descontoDe(Currency subTotal, Currency percentual);

// What becomes of a closed sale's discount when its goods have changed: the percentage, or an amount that was agreed on.
struct DescontoDeAntes {
    Currency percentual, valor;
};
DescontoDeAntes descontoDeAntes(Currency desconto, Currency subTotalDeAntes, Currency subTotal);

Currency totalDoTipo(const Tabela& pagamentos, const QString& tipo);
Currency totalAPrazo(const Tabela& pagamentos);  // what the customer is trusted with

// What is handed over now, negative while they do not cover the total. Money that was received and is no longer in the list goes back; a
// cheque, card or PIX that is given back is not money.
Currency trocoDe(const Tabela& pagamentos, Currency total);

// Of an altered sale, what the default form is still to bring.
Currency faltaReceber(const Tabela& pagamentos, int padrao, Currency total);

// Empty when they cover the total, only the last new one gives change, and no card is charged beyond it for nothing.
QString recusaDosPagamentos(const Tabela& pagamentos, Currency total);

// Of a sale that was never closed: an amount is left from a form that was corrected to another. Later it was received, and goes back.
QString recusaDoExcesso(const Tabela& pagamentos, Currency total);

}  // namespace vendas
