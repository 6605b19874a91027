#pragma once

#include "pos/core/dm_pdv.h"

namespace pos {

QString resumoDosProgramas();  // the MD5 of the list of programs; empty without that file

// What a fiscal printer prints under the payments: the program's digest, the documents and table sold, operator and promotional lines.
RodapeDoCupom rodapeDoCupom(const VendaAberta& venda);

}  // namespace pos
