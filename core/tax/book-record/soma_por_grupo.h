#pragma once

#include "platform/base/tabela.h"

// Adds the amounts to the row of that group, which is begun where there is none.
void somaNoGrupo(Tabela& somas, const Linha& grupo, const Linha& valores);
