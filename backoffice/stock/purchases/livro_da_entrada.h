#pragma once

#include "platform/database/banco.h"

namespace estoque {

// One line for each ICMS group and CFOP of the items, which have their group's TIPO_GRP and ALIQUOTA_GRP.
// What a taxed group leaves untaxed is exempt, unless `restoEmOutras`.
Tabela linhasDoLivro(const Linha& entrada, const Tabela& itens, bool restoEmOutras);

// Writes the entry into the book of entries, in place of an earlier record, and gives the record's CODIGO.
int lancaEntradaNoLivro(Transacao& t, int entrada);

}  // namespace estoque
