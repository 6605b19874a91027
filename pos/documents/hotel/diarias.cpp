#include "diarias.h"

namespace pos {

Diarias contaDiarias(Momento entrada, Momento saida, HorarioDoHotel horario) {
    const int noites = int(entrada.data.daysTo(saida.data));
    if (noites <= 0) return {};
    const bool antes = horario.entrada.isValid() && entrada.hora < horario.entrada;
    const bool depois = horario.saida.isValid() && saida.hora > horario.saida;
    return {noites + antes + depois, antes ? "SIM" : "NÃO", depois ? "SIM" : "NÃO"};
}

}  // namespace pos
