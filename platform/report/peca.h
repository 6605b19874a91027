#pragma once

#include "platform/pages/pagina.h"

namespace bandas {

// What a band draws, measured from its own top left corner.
struct Peca {
    std::vector<papel::Elemento> elementos;
    double altura = 0;

    void poe(Peca outra, QPointF onde);
    void empilha(Peca outra) { poe(std::move(outra), {0, altura}); }
    void gira(double comprimento);  // its top becomes its left edge
    void deixaSoOsTracos();

    // Takes away the upper part, as much as fits without cutting through a line of text or a picture.
    Peca tiraAte(double limite);
};

}  // namespace bandas
