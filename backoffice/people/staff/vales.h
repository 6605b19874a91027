#pragma once

#include "core/session/recusa.h"
#include "platform/database/banco.h"

namespace pessoas {

inline void exigeValeEmAberto(const Linha& vale) { exige(vale["DATA_PAGTO"].nulo(), "Vale pago, não pode ser alterado"); }

// As it is stored now. Until the transaction ends no other station can settle it.
inline void travaValeEmAberto(Transacao& t, const Valor& codigo) {
    exigeValeEmAberto(t.linha("SELECT DATA_PAGTO FROM VALES_FUNCIONARIO WHERE COD_VALE = :V WITH LOCK", {{"V", codigo}}));
}

}  // namespace pessoas
