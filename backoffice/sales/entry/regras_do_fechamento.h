#pragma once

#include "platform/base/tabela.h"

// The rules of the back office's closing; the counter has others. Payments are rows of FORMAS_PAGAMENTO with a VALOR.
namespace vendas {

// Those that a customer with this kind of credit may use.
Tabela formasDoCliente(const Tabela& formas, const QString& tipoDeCredito);

// With what the others leave of the total on the default one.
Tabela comRestoNaPadrao(Tabela pagamentos, int padrao, Currency total);

// Without those that grant no discount, and with the rest of the new total on the default one. Empty when none grants it.
Tabela formasComDesconto(const Tabela& pagamentos, int padrao, Currency total);

Currency descontoDe(Currency subTotal, Currency percentual);
Currency totalDoTipo(const Tabela& pagamentos, const QString& tipo);
Currency totalAPrazo(const Tabela& pagamentos);              // what the customer is trusted with
Currency trocoDe(const Tabela& pagamentos, Currency total);  // negative while they do not cover it

// Empty when they cover the total, only the last one paid gives change, and the cards do not exceed it.
QString recusaDosPagamentos(const Tabela& pagamentos, Currency total);

}  // namespace vendas
