#include "notas_sem_resposta.h"

#include "consulta_da_nota.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "emissor.h"
#include "nota_emitida.h"
#include "platform/controls/mensagem.h"

namespace {

// Fails when the authority does not say.
QString apura(TFiscNFe& nfe, const Linha& nota) {
    if (emContingencia(nota)) return "foi emitida em contingência; use \"Validar e Enviar\".";
    const RespostaDoServico& resposta = apuraSituacao(nfe, nota);
    if (cStatAutorizada(resposta.cStat)) return "foi autorizada.";
    if (cStatCancelada(resposta.cStat)) return "está cancelada.";
    if (cStatDenegada(resposta.cStat)) return "foi denegada.";
    if (resposta.cStat != cStatNaoConsta) throw Erro(resposta.codigoEMotivo());
    LimpaNota(nota["COD_NF"].inteiro());
    return "não chegou à SEFAZ; envie-a de novo.";
}

}  // namespace

void ApuraNotasSemResposta() {
    const Tabela notas = leTabela(
        "SELECT * FROM NOTA_FISCAL WHERE COD_EMP = :CODEMP AND STATUS_TRANSMITIDA = 'S' AND COALESCE(CHAVE2, '') <> '' "
        "AND COALESCE(CHAVE_ACESSO_NFE, '') = '' AND COALESCE(PROTOCOLO_NFE, '') = '' ORDER BY COD_NF");
    QStringList linhas;
    for (const Linha& nota : notas) {
        const QString qual = "A nota " + nota["NUMERO_NOTA_NF"].texto() + ' ';
        try {
            TFiscNFe& nfe = ConfiguraEmissor();
            // Without its file it is another station's, which may be waiting for the answer right now.
            if (!arquivoDaNota(nfe, nota["CHAVE2"].texto()).isEmpty()) linhas << qual + apura(nfe, nota);
        } catch (const Recusa& recusa) {
            linhas << qual + "não é a que a SEFAZ tem.\r" + recusa.texto();
        } catch (const Erro& erro) {
            linhas << qual + "continua sem resposta; use \"Consulta NF-e\".\r" + erro.texto();
            break;  // asking on would only add waits, or get the company blocked
        }
    }
    if (!linhas.isEmpty()) informa("Envios que ficaram sem resposta da SEFAZ:\r" + linhas.join(u'\r'));
}
