#pragma once

#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "leitura_da_lista.h"

// What the filters of a window that is no report ask for, to be kept or given to `leLista`. The fields are not checked.
inline FiltrosDaLista filtrosDe(const TForm& janela) {
    FiltrosDaLista filtros;
    for (Restricao* filtro : janela.membros<Restricao>()) filtro->restringe(filtros.onde, filtros.valores);
    return filtros;
}
