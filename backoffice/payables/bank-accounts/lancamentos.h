#pragma once

#include "core/common/money/conta_corrente.h"

namespace pagar {

// Without WHERE: the entry is L.
inline constexpr char sqlDosLancamentos[] =
    "SELECT L.*, D.NOME_DOC, C.NOME_CONTA, TRIM(IIF(L.DC_LAN = 1, 'CRÉDITO', 'DÉBITO')) CALC_DC, "
    "TRIM(IIF(L.CONCILIADO_LAN = 0, 'CONCILIADO', '')) CALC_CONCILIADO FROM LANCAMENTOS_CONTAS_CORRENTE L "
    "LEFT JOIN TIPO_DOCUMENTO D ON D.COD_DOC = L.COD_DOC LEFT JOIN CONTAS_CORRENTE C ON C.COD_CONTA = L.COD_CONTA";

// Any debit that is still pending counts as one.
inline constexpr char chequeEmAberto[] = "L.CONCILIADO_LAN = 1 AND L.DC_LAN = 0";

inline constexpr char contaNaoAchada[] = "Erro ao buscar a Conta";

// Refuses when another station has changed the entry since it was listed.
void concilia(const Linha& listado, LancamentoNaConta::Situacao situacao);

}  // namespace pagar
