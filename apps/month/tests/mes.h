/*
 * Gives each day as a list of titled steps, which the test runs in order on one shop.
 */
#pragma once

#include "caderno.h"
#include "loja.h"

struct Passo {
    const char* titulo;
    void (*faz)(Loja&);
};
using Passos = std::vector<Passo>;

namespace mes {

Passos primeiroDiaNoEscritorio();
Passos primeiroDiaNoCaixa();
Passos segundoDia();
Passos terceiroDia();
Passos diaDoContador();
Passos conferencia();

}  // namespace mes
