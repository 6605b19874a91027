#pragma once

#include "impresso.h"

namespace bandas {

// What the texts that bear one `medida` need, in millimetres and with their inner space.
struct Medida {
    double inteira = 0;  // the longest line
    double minima = 0;   // the least at which they still read well, when they wrap
    double recuo = 0;
};
using Medidas = QHash<QString, Medida>;

// The template with a number in place of each `l="auto"`, and with the type and the side of the paper at which its lists fit.
No comLargurasMedidas(No raiz, const Relatorio::Dados& dados);

}  // namespace bandas
