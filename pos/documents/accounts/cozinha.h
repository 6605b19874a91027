#pragma once

#include <functional>

#include "platform/base/tabela.h"
#include "platform/pages/imprimivel.h"

namespace pos {

bool esperaLiberacao(const Linha& item);  // ordered, and not released to the kitchen yet

// Releases the account's lines to the kitchen, whatever its status. `mesaDoPedido` is where a comanda is served.
void liberaPedido(int conta, const QString& mesaDoPedido = {});

// One ticket for each location with a printer, of the released lines that are not printed yet. All locations are tried; then it fails
// with the names of those that did not print, whose lines wait for the next call. It fails too when what was printed may come once more.
using EnviaAImpressora = std::function<void(const Imprimivel& pedido, const QString& impressora)>;
void enviaAImpressora(const Imprimivel& pedido, const QString& impressora);
void ImprimePedidosCopa(int conta, const EnviaAImpressora& envia = enviaAImpressora);

// Both, as far as there is something to release or to print. It asks where a comanda is served. True when it has released something.
bool enviaPedido(int conta);

}  // namespace pos
