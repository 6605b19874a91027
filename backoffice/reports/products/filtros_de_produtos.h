#pragma once

#include "core/reports/relatorio.h"

namespace relatorios {

inline const std::vector<TFiltro::Escolha> porCodigoOuNome{{"Código", "P.COD_PRO"}, {"Nome", "P.NOME_PRO"}};

inline const ListaImpressa::Grupo porSecao{"P.COD_SEC", "[COD_SEC] - [NOME_SEC]"}, porFabricante{"P.COD_LAB", "[COD_LAB] - [NOME_LAB]"};

}  // namespace relatorios
