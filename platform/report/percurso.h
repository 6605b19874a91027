#pragma once

#include "desenhista.h"

namespace bandas {

// One run through the data: which band is printed when.
void percorre(Modelo& modelo, Avaliador& avaliador, const Relatorio::Dados& dados, const Imprimivel::RecebePagina& recebe);

}  // namespace bandas
