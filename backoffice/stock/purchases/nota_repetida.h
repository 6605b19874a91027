#pragma once

#include "platform/database/banco.h"

namespace estoque {

// Asks whether to go on when there are such entries (E), of any company, and lists them; without any it says yes.
bool aceitaNotaRepetida(const QString& condicao, const Linha& valores);

}  // namespace estoque
