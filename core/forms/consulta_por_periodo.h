#pragma once

#include "filtros.h"
#include "telas.h"

// A lookup's "OK" stands before its period, so Enter is led through the period first, and searches at its end.
inline void enterPassaPeloPeriodo(TFrmConsNovo& consulta, TPeriodo& periodo) {
    consulta.ComboCons.tecla(
        "Return", "", [&] { consulta.EdtCons.visivel() || consulta.EdtCod.visivel() ? consulta.avanca() : periodo.inicio.focaliza(); });
    consulta.EdtCod.tecla("Return", "", [&] {
        consulta.assenta();
        periodo.inicio.focaliza();
    });
    periodo.fim.tecla("Return", "Buscar", [&] { consulta.BtnOK.clica(); });
}
