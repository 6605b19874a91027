#pragma once

#include "lista_impressa.h"

// The list as a template of the band engine. Of the data only the types of the columns count.
QString modeloDaLista(const ListaImpressa& lista, const DadosDaLista& dados);

QString nomeDoDetalhe(const ListaImpressa& lista, size_t indice);
QString nomeDoResumo(const ListaImpressa& lista, size_t indice);
