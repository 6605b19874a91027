/*
 * Finds the number of the printer report that this register uses for a kind of document.
 */
#include "indice_gerencial.h"

#include "platform/controls/mensagem.h"
#include "pos/core/dm_pdv.h"

namespace pos {

int IndiceRelGerencial(const QString& tipo) {
    constexpr int geral = 1;
    // The kind becomes part of a column name, so only these three may pass.
    if (!QStringList{"OS", "ORCAMENTO", "MESA"}.contains(tipo.trimmed())) return geral;
    try {
        const QString sql = "SELECT INDICE_GER_" + tipo.trimmed() + " FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI";
        // Text that is not a number gives 0, raised to 1.
        return std::max(leValor(sql, doCaixa()).texto().toInt(), geral);
    } catch (const ErroBanco&) {
        mostraErro("Erro ao buscar o índice");
        return geral;
    }
}

}  // namespace pos
