#include "eventos_da_nota.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "emissor.h"
#include "fiscal/nfe-services/cancelamento_e_inutilizacao.h"
#include "nfe-issuer/invoice/dados_da_nota.h"
#include "nota_de_estorno.h"
#include "nota_emitida.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"
#include "resposta_da_sefaz.h"

namespace {

constexpr char titulo[] = "Cancelamento de NFe";
constexpr char motivoDoCancelamento[] = "NOTA FISCAL COM ERRO";
constexpr char motivoDaInutilizacao[] = "NUMERACAO INUTILIZADA POR FALHA NA SEQUENCIA";

// The cursor of the list may stand on another note than the one that is meant.
bool confirma(const QString& texto, const Linha& nota) {
    Transacao t(*sessao().banco);
    const QString nome = destinatarioDaNota(t, nota)["NOME"].texto().trimmed();
    t.confirma();
    const QString qual = "NF-e " + nota["NUMERO_NOTA_NF"].texto() + " - " + nome + " - R$ " + nota["VALOR_TOTAL_NF"].moeda().formata();
    return pergunta(texto + '\r' + qual, titulo, Resposta::Nao);
}

void gravaInutilizacao(const Linha& nota, const QString& identificador, const QString& justificativa) {
    comErro("A numeração está inutilizada na SEFAZ, mas a nota não pôde ser marcada. Use \"Inutilizar NF-e\" de novo.", [&] {
        invalidaNota(nota, {{"CHAVE_ACESSO_NFE", identificador}, {"STATUS_INUTILIZADO", "S"}, {"STATUS_TRANSMITIDA", "N"},
                               {"JUSTIFICATIVA_CANCEL_INUTIL", justificativa}, {"DATAINUTILIZACAO", QDateTime::currentDateTime()},
                               {"AMBIENTE", codigoDoAmbiente(FiscNFe1().Configuracoes.WebServices.Ambiente)}, {"MOTIVO_REJEICAO", {}}});
    });
}

}  // namespace

void CancelaNota(int codNF) {
    const Linha nota = leCabecalho(codNF);
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe já inutilizada!");
    exigeTransmitida(nota);
    exige(!nota["STATUS_CANCELADO"].sim(), "NFe Cancelada");
    exigeChaveEProtocolo(nota);
    exigeSemEstorno(nota);
    TFiscNFe& nfe = ConfiguraEmissor();
    carregaXml(nfe, chaveDe(nota));
    if (!confirma("Tem certeza que deseja cancelar esta nota?", nota)) return;

    exige(cancelaNaSefaz(nfe, motivoDoCancelamento, nota["PROTOCOLO_NFE"].texto().trimmed()),
        "A SEFAZ registrou o cancelamento, mas a consulta ainda não o confirma.\rUse \"Consulta NF-e\" daqui a pouco para marcar a nota.");
    gravaCancelamento(nota, motivoDoCancelamento);
    contabiliza(
        nota, contabil::Documento::Cancelamento, chaveDe(nota), nfe.Configuracoes.Arquivos.caminhoEvento(teCancelamento, chaveDe(nota)));
}

void InutilizaNota(int codNF) {
    const Linha nota = leCabecalho(codNF);
    exige(!jaEnviada(nota), "Não é possível inutilizar NFe já Enviada!");
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe já inutilizada!");
    exige(nota["CODIFICACAO_FISCAL"] == "55", "Nota precisa ser modelo 55!");  // or an NF-e of that number would be lost
    const QString impressa = emContingencia(nota) ? "O DANFE desta nota já foi impresso, em contingência. Se a mercadoria saiu com ele, "
                                                    "não inutilize: use \"Validar e Enviar\".\r\r"
                                                  : "";
    if (!confirma(impressa + "Tem certeza que deseja inutilizar esta nota?", nota)) return;

    TFiscNFe& nfe = ConfiguraEmissor();
    const NumeroAInutilizar qual{.cnpj = sessao().sCNPJEmpresa,
        .ano = nota["DATA_EMISSAO_NF"].data().year(),
        .modelo = 55,
        .serie = soDigitos(nota["SERIE_NOTA"].texto()).toInt(),
        .numero = nota["NUMERO_NOTA_NF"].inteiro()};
    NumeroInutilizado feito;
    comErro("A numeração não foi inutilizada.", [&] { feito = inutilizaNaSefaz(nfe, qual, motivoDaInutilizacao); });
    if (feito.id.isEmpty()) {
        gravaInutilizacao(nota, "", "NUMERACAO INUTILIZADA ANTERIORMENTE");
        return informa(feito.anteriormente ? "NFe já inutilizada anteriormente!" : feito.falhaAoGuardar);
    }
    gravaInutilizacao(nota, feito.id, motivoDaInutilizacao);
    contabiliza(nota, contabil::Documento::Inutilizacao, feito.id, feito.arquivo);
    informa("Numeração Inutilizada");
}
