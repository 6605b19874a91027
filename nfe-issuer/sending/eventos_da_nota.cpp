#include "eventos_da_nota.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "emissor.h"
#include "nota_emitida.h"
#include "platform/base/diario.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"

namespace {

constexpr char titulo[] = "Cancelamento de NFe";
constexpr char motivoDoCancelamento[] = "NOTA FISCAL COM ERRO";
constexpr char motivoDaInutilizacao[] = "NUMERACAO INUTILIZADA POR FALHA NA SEQUENCIA";

// A duplicate counts: it is an earlier request whose answer was lost, or not confirmed then.
void registraCancelamento(TFiscNFe& nfe, const Linha& nota) {
    TInfEvento& evento = nfe.EventoNFe.Evento.Add().InfEvento;
    evento.tpEvento = teCancelamento;
    evento.detEvento.xJust = motivoDoCancelamento;
    evento.detEvento.nProt = nota["PROTOCOLO_NFE"].texto().trimmed();
    nfe.Configuracoes.Geral.Salvar = true;
    const bool processado = nfe.EnviarEvento(1);
    nfe.Configuracoes.Geral.Salvar = false;

    const TNFeEnvEvento& lote = nfe.WebServices.EnvEvento;
    exige(processado, QString::number(lote.cStat) + ": " + lote.Msg);
    const TRetInfEvento& retorno = lote.EventoRetorno.retEvento[0].RetInfEvento;
    exige(cStatEventoRegistrado(retorno.cStat) || retorno.cStat == cStatEventoDuplicado,
        QString::number(retorno.cStat) + ": " + retorno.xMotivo);
}

bool constaCancelada(TNFeConsulta& consulta, const QString& chave) {
    try {
        consulta.NFeChave = chave;
        return consulta.Executar() && cStatCancelada(consulta.cStat);
    } catch (const Erro& erro) {
        anota(erro.texto());
        return false;
    }
}

void gravaInutilizacao(const Linha& nota, const QString& identificador, const QString& justificativa) {
    comErro("A numeração está inutilizada na SEFAZ, mas a nota não pôde ser marcada. Use \"Inutilizar NF-e\" de novo.", [&] {
        alteraNota(nota, {{"CHAVE_ACESSO_NFE", identificador}, {"STATUS_INUTILIZADO", "S"}, {"STATUS_TRANSMITIDA", "N"},
                             {"JUSTIFICATIVA_CANCEL_INUTIL", justificativa}, {"DATAINUTILIZACAO", QDateTime::currentDateTime()},
                             {"MOTIVO_REJEICAO", {}}});
    });
}

}  // namespace

void CancelaNota(int codNF) {
    const Linha nota = leCabecalho(codNF);
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe já inutilizada!");
    exigeTransmitida(nota);
    exige(!nota["STATUS_CANCELADO"].sim(), "NFe Cancelada");
    exigeChaveEProtocolo(nota);
    TFiscNFe& nfe = ConfiguraEmissor();
    carregaXml(nfe, chaveDe(nota));
    if (!pergunta("Tem certeza que deseja cancelar esta nota?", titulo, Resposta::Nao)) return;

    registraCancelamento(nfe, nota);
    exige(constaCancelada(nfe.WebServices.Consulta, chaveDe(nota)),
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
    if (!pergunta("Tem certeza que deseja inutilizar esta nota?", titulo, Resposta::Nao)) return;

    TFiscNFe& nfe = ConfiguraEmissor();
    const TNFeInutilizacao& resposta = nfe.WebServices.Inutilizacao;
    const int numero = nota["NUMERO_NOTA_NF"].inteiro(), serie = soDigitos(nota["SERIE_NOTA"].texto()).toInt();
    try {
        nfe.WebServices.Inutiliza(
            sessao().sCNPJEmpresa, motivoDaInutilizacao, nota["DATA_EMISSAO_NF"].data().year(), 55, serie, numero, numero);
    } catch (const Erro& erro) {
        if (!resposta.JaInutilizada) throw Erro("A numeração não foi inutilizada.\r" + erro.texto());
        gravaInutilizacao(nota, "", "NUMERACAO INUTILIZADA ANTERIORMENTE");
        return informa(resposta.cStat == cStatInutilizada ? erro.texto() : "NFe já inutilizada anteriormente!");
    }
    gravaInutilizacao(nota, nfe.InutNFe.ID(), motivoDaInutilizacao);
    contabiliza(nota, contabil::Documento::Inutilizacao, nfe.InutNFe.ID(), resposta.NomeArquivo);
    informa("Numeração Inutilizada");
}
