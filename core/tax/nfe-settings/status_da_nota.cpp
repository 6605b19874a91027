#include "status_da_nota.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"

namespace {

void marcaNotas(const QString& campoStatus, const QString& justificativa, const QString& onde, Linha valores) {
    comErro("erro atualizando status da NFe", [&] {
        QString colunas = campoStatus.trimmed() + " = 'S'";
        if (!justificativa.isNull() && justificativa.trimmed() != "NULL") {
            // The authority takes longer texts than the column, and what it has granted must be marked.
            const int cabem = sessao().banco->estrutura("NOTA_FISCAL").campo("JUSTIFICATIVA_CANCEL_INUTIL")->tamanho;
            valores.poe("JUST", justificativa.left(cabem));
            colunas += ", JUSTIFICATIVA_CANCEL_INUTIL = :JUST";
        }
        escreve([&](Transacao& t) { t.executa("UPDATE NOTA_FISCAL SET " + colunas + " WHERE " + onde, valores); });
    });
}

}  // namespace

void AtualizaStatusNfe(int codigoDaNota, const QString& campoStatus, const QString& justificativa) {
    marcaNotas(campoStatus, justificativa, "COD_NF = :CODNF", {{"CODNF", codigoDaNota}});
}

void AtualizaStatusNfeInu(int ini, int fim, int serie, const QString& campoStatus, const QString& justificativa) {
    marcaNotas(campoStatus, justificativa,
        "COD_EMP = :CODEMP AND CODIFICACAO_FISCAL = '55' AND LPAD(TRIM(SERIE_NOTA), 3, '0') = :SERIE "
        "AND NUMERO_NOTA_NF BETWEEN :INI AND :FIM",
        {{"CODEMP", sessao().iEmp}, {"SERIE", QString::number(serie).rightJustified(3, u'0')}, {"INI", ini}, {"FIM", fim}});
}
