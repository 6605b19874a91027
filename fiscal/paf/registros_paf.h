#pragma once

#include "arquivo_paf.h"

// The records of Ato COTEPE/ICMS 9/13; P1, P9, D1 and D9 are those of 6/08.
namespace paf {

extern const Registro U1, A2, P2, E2, E3, D2, D3, D4, H2, S2, S3, R01, R02, R03, R04, R05, R06, P1, P9, D1, D9;

const char* situacaoTributaria(const QString& tipoDoGrupo, bool servico);  // "T", "I", "F", "S", else "N"

}  // namespace paf
