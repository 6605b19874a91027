#pragma once

#include "lista_impressa.h"

// What the filters of a window ask for.
struct FiltrosDaLista {
    QStringList onde = {};
    Linha valores = {};
    QStringList ordem = {};
};

// Runs all queries of the list on a worker, in one snapshot: a sale that is closed meanwhile is in all of its figures or in none.
DadosDaLista leLista(const ListaImpressa& lista, const FiltrosDaLista& filtros = {});
