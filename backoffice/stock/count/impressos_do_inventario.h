#pragma once

#include "platform/report/impresso.h"

// The printouts of a row of INVENTARIO_ESTOQUE, under the name of its own company. Each product's totals are in cents, so that
// every sum is that of the printed lines.
namespace estoque {

Relatorio resumoDePisCofins(const Linha& inventario);
Relatorio inventarioComPrecoDeVenda(const Linha& inventario, bool porGrupo);

struct OpLivroDeInventario {
    bool porGrupo = false, subtotalNasPaginas = false;
    int paginaInicial = 1;
};
Relatorio livroDeInventario(const Linha& inventario, const OpLivroDeInventario& op);

}  // namespace estoque
