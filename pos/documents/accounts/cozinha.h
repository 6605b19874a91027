#pragma once

#include <functional>

#include "platform/base/tabela.h"
#include "platform/pages/imprimivel.h"

namespace pos {

bool esperaLiberacao(const Linha& item);  // ordered, and not released to the kitchen yet

// SQL for the lines Z of COZINHA that the printer of a location L still owes to the cook, once they are released.
inline constexpr char locaisDaLinha[] =
    "JOIN PRODUTO_REST_IMP X ON X.COD_PRO = Z.COD_PRO AND X.COD_EMP = Z.COD_EMP "
    "JOIN REST_LOCAIS_IMP L ON L.COD_EMP = X.COD_EMP AND L.COD = X.COD_LOCAL ";
inline constexpr char porImprimir[] =
    "Z.HORA_ENTREGUE IS NULL AND Z.IMPRESSO <> 'S' AND L.UTILIZA_MONITOR = 'NAO' AND TRIM(L.IMPRESSORA) <> '' ";

// Releases the account's lines to the kitchen, whatever its status. `mesaDoPedido` is where a comanda is served.
void liberaPedido(int conta, const QString& mesaDoPedido = {});

// One ticket for each location with a printer, of the released lines that are not printed yet. All locations are tried; then it fails
// with the names of those that did not print, whose lines wait for the next call. It fails too when what was printed may come once more.
using EnviaAImpressora = std::function<void(const Imprimivel& pedido, const QString& impressora)>;
void enviaAImpressora(const Imprimivel& pedido, const QString& impressora);
void ImprimePedidosCopa(int conta, const EnviaAImpressora& envia = enviaAImpressora);

// Both, as far as there is something to release or to print. It asks where a comanda is served.
void enviaPedido(int conta);

}  // namespace pos
