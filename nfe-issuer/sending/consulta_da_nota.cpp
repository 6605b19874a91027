#include "consulta_da_nota.h"

#include "conferencia_da_nfe.h"
#include "core/session/recusa.h"
#include "emissor.h"
#include "nota_emitida.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"
#include "resposta_da_sefaz.h"

namespace {

QString numeroUsado(const Linha& nota) { return "O número " + nota["NUMERO_NOTA_NF"].texto() + " já foi usado na SEFAZ"; }

// The key follows from series and number, so another document may bear it: one issued after the backup that was restored, or this
// very note before a reset. Without its text only the clerk can tell, and taking its protocol unasked would pass off an unsent note
// as authorised.
void exigeQueSejaEla(const Linha& nota, const QString& chave, const NotaFiscal* guardada) {
    if (guardada && !guardada->NFe.procNFe.nProt.isEmpty()) return exigeIgualAAutorizada(nota, guardada->NFe);
    if (!guardada && semDesfecho(nota)) return;  // another station sent it, and nobody could alter it since
    const QString questao = ", pela NF-e de chave\r" + chave + "\rEssa NF-e é esta mesma nota, enviada antes?";
    if (pergunta(numeroUsado(nota) + questao, "Envio de NFe", Resposta::Nao)) return;
    const QString motivo = numeroUsado(nota) + ". Altere a nota e digite outro em \"Número NF\".";
    gravaRejeicao(nota, motivo, true);
    throw Recusa("Nota Rejeitada\r\n" + motivo);
}

}  // namespace

void exigeIgualAAutorizada(const Linha& nota, const TNFe& autorizada) {
    const DadosDaNFe dados = leDadosDaNFe(nota["COD_NF"].inteiro());
    if (mesmaNota(dados, autorizada)) return;
    QString motivo = numeroUsado(nota) + ", por um texto anterior desta nota, de " + emReais(autorizada.Total.ICMSTot.vNF) +
                     ". Desfaça as alterações e envie-a de novo, para receber o protocolo; o que faltar vai em outra nota.";
    if (soDigitos(dados.destinatario["DOCUMENTO"].texto()) != autorizada.Dest.CNPJCPF)
        motivo += " Se é a nota de outro cliente, digite outro em Número NF.";
    gravaRejeicao(nota, motivo);
    throw Recusa("Nota Rejeitada\r\n" + motivo);
}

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
    const QString arquivo = arquivoDaNota(nfe, chave);
    if (!arquivo.isEmpty()) carregaXml(nfe, chave);
    consulta.Executar();

    if (cStatDenegada(consulta.cStat)) gravaDenegacao(nota, consulta.protNFe);
    const bool cancelada = cStatCancelada(consulta.cStat);
    if ((cStatAutorizada(consulta.cStat) || cancelada) && !consulta.Protocolo.isEmpty()) {
        if (chaveDe(nota).isEmpty()) exigeQueSejaEla(nota, chave, nfe.NotasFiscais.daChave(chave));
        gravaAutorizacao(nota, consulta.protNFe, consulta.OutroArquivo ? QString() : arquivo, cancelada);
    }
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
    const bool soTentada = chaveDe(nota).isEmpty() && nota["PROTOCOLO_NFE"].vazio() && !nota["CHAVE2"].vazio();
    if (!soTentada) exigeChaveEProtocolo(nota);

    const RespostaDoServico& resposta = apuraSituacao(ConfiguraEmissor(), nota);
    if (emContingencia(nota) && resposta.cStat == cStatNaoConsta) {
        informa("A nota foi emitida em contingência e ainda não chegou à SEFAZ. Use \"Validar e Enviar\".");
    } else if (soTentada && resposta.cStat == cStatNaoConsta) {
        LimpaNota(codNF);
        informa("NF-e não consta na base de dados da SEFAZ");
    } else if (soTentada && cStatCancelada(resposta.cStat)) {
        informa("NF-e costa como cancelada!\r" + resposta.xMotivo);
    } else {
        informa(QString::number(resposta.cStat) + ": " + resposta.xMotivo);
    }
}
