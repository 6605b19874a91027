#pragma once

#include "platform/base/valor.h"
#include "platform/devices/impressora_fiscal.h"

namespace pos {

Linha padroesDoClienteNovo();  // the columns of CLIENTE that nobody at the counter is asked for

ConsumidorDoCupom consumidorDoCliente(int cliente);  // without a document where the client has only a placeholder
void poeConsumidorNaVenda(const ConsumidorDoCupom& consumidor);

// Stores client and consumer on the open sale at once, so that they are there again after a power cut.
void guardaConsumidorDaVenda();

}  // namespace pos
