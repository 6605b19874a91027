#include "consulta_da_nota.h"

#include "core/session/recusa.h"
#include "emissor.h"
#include "nota_emitida.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"

void ConsultaServico() {
    TNFeStatusServico& servico = ConfiguraEmissor().WebServices.StatusServico;
    servico.Executar();
    informa("Concluido:\r" + servico.xMotivo);
    gravaArquivo("UltimoRetorno.txt", servico.RetornoWS.toUtf8());
}

// The XML may lie in another station's folder; the answer counts without it.
const RespostaDoServico& apuraSituacao(TFiscNFe& nfe, const Linha& nota) {
    TNFeConsulta& consulta = nfe.WebServices.Consulta;
    const QString chave = consulta.NFeChave = chaveDe(nota).isEmpty() ? soDigitos(nota["CHAVE2"].texto()) : chaveDe(nota);
    const TArquivosConf& pastas = nfe.Configuracoes.Arquivos;
    const QString arquivo = pastas.caminhoNFe(chave);
    if (!arquivo.isEmpty()) carregaXml(nfe, chave);
    consulta.Executar();

    if (cStatDenegada(consulta.cStat)) gravaDenegacao(nota, consulta.protNFe);
    const bool cancelada = cStatCancelada(consulta.cStat);
    if ((cStatAutorizada(consulta.cStat) || cancelada) && !consulta.Protocolo.isEmpty())
        gravaAutorizacao(nota, consulta.protNFe, consulta.OutroArquivo ? QString() : arquivo);
    if (cancelada && !nota["STATUS_CANCELADO"].sim()) {
        gravaCancelamento(nota, "Sem Status");
        if (const QString evento = pastas.caminhoEvento(teCancelamento, chave); !evento.isEmpty())
            contabiliza(nota, contabil::Documento::Cancelamento, chave, evento);
    }
    if (consulta.OutroArquivo) informa("O XML que a SEFAZ tem com esta chave não é o desta estação. Copie-o da estação que o enviou.");
    return consulta;
}

void ConsultaNota(int codNF) {
    const Linha nota = leCabecalho(codNF);
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe inutilizada!");
    const bool semDesfecho = chaveDe(nota).isEmpty() && nota["PROTOCOLO_NFE"].vazio() && !nota["CHAVE2"].vazio();
    if (!semDesfecho) exigeChaveEProtocolo(nota);

    const RespostaDoServico& resposta = apuraSituacao(ConfiguraEmissor(), nota);
    if (semDesfecho && resposta.cStat == cStatNaoConsta) {
        LimpaNota(codNF);
        informa("NF-e não consta na base de dados da SEFAZ");
    } else if (semDesfecho && cStatCancelada(resposta.cStat)) {
        informa("NF-e costa como cancelada!\r" + resposta.xMotivo);
    } else {
        informa(QString::number(resposta.cStat) + ": " + resposta.xMotivo);
    }
}
