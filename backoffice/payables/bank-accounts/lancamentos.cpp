/*
 * Changes an entry's reconciled state, passing along the listed values that must still match the
 * stored ones.
 */
#include "lancamentos.h"

#include "core/common/money/como_listado.h"
#include "core/session/sessao.h"

void pagar::concilia(const Linha& listado, LancamentoNaConta::Situacao situacao) {
    Linha mostrado;
    // Only these four columns are compared; a changed HISTORICO_LAN, for instance, doesn't block
    // the write.
    for (const char* coluna : {"CONCILIADO_LAN", "COD_CONTA", "DC_LAN", "VALOR_LAN"}) mostrado.poe(coluna, listado[coluna]);
    escreve([&](Transacao& t) {
        alteraSeComoListado(
            t, "LANCAMENTOS_CONTAS_CORRENTE", {{"COD_LAN", listado["COD_LAN"]}}, mostrado, {{"CONCILIADO_LAN", int(situacao)}});
    });
}
