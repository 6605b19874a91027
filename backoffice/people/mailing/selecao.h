#pragma once

#include "platform/database/banco.h"

namespace pessoas {

// The customers selected for a mailing: one selection for all stations and companies.

inline void Seleciona(Transacao& t, const Valor& cliente, bool selecionado = true) {
    t.altera("CLIENTE", {{"SELECIONADO_CLI", selecionado ? "S" : "N"}}, {{"COD_CLI", cliente}});
}

inline void LimpaSelecao(Transacao& t) { t.executa("UPDATE CLIENTE SET SELECIONADO_CLI = 'N' WHERE SELECIONADO_CLI = 'S'"); }

// The instalments R that a letter collects. :EMPRESA is 0 for all companies.
inline constexpr char parcelasACobrar[] =
    "R.DTPAGTO_CTR IS NULL AND R.LIQUIDO > 0 AND R.VENCTO_CTR BETWEEN :DATAINI AND :DATAFIN "
    "AND CAST(:EMPRESA AS INTEGER) IN (0, R.COD_EMP)";

}  // namespace pessoas
