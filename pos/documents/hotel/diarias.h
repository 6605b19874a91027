#pragma once

#include <QDateTime>

namespace pos {

// A day and an hour on the wall clock: a stay knows no time zone.
struct Momento {
    QDate data;
    QTime hora;
};

struct HorarioDoHotel {
    QTime entrada, saida;  // one that is not set costs nobody a day
};

struct Diarias {
    int quantas = 1;
    QString entrouAntes = {}, saiuDepois = {};  // "SIM" or "NÃO"; empty for a stay of one day
};

// An early arrival and a late departure each add a whole day.
Diarias contaDiarias(Momento entrada, Momento saida, HorarioDoHotel horario);

}  // namespace pos
