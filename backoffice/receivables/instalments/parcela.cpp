#include "parcela.h"

#include "core/common/money/como_listado.h"

namespace receber {

Linha chaveDaParcela(const Linha& parcela) { return {{"COD_CTR", parcela["COD_CTR"]}, {"SEQUENCIA_CTR", parcela["SEQUENCIA_CTR"]}}; }

void alteraParcela(Transacao& t, const Linha& listada, const Linha& valores) {
    Linha comoListada;
    for (const char* coluna : {"COD_CLI", "DATA_CTR", "VENCTO_CTR", "VALOR_CTR", "DEVOLUCAO_CTR", "DTPAGTO_CTR", "VLRPAGO_CTR"})
        comoListada.poe(coluna, listada[coluna]);
    alteraSeComoListado(t, "CONTAS_RECEBER", chaveDaParcela(listada), comoListada, valores);
}

}  // namespace receber
