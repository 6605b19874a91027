#include "carta_de_correcao.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "core/tax/accounting/integracao_contabil.h"
#include "emissor.h"
#include "nota_emitida.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"

namespace {

Linha leCarta(int codigo) {
    const Linha carta = leLinha("SELECT * FROM NOTA_FISCAL_CCE WHERE COD = :COD", {{"COD", codigo}});
    exige(!carta.vazia(), "Carta de correção não encontrada!");
    return carta;
}

QString chaveDaCarta(const Linha& carta) { return soDigitos(carta["CHAVE"].texto()); }

QString xmlDaCarta(const TFiscNFe& nfe, const Linha& carta) {
    return nfe.Configuracoes.Arquivos.caminhoEvento(teCCe, chaveDaCarta(carta), carta["SEQ"].inteiro());
}

void gravaAutorizada(const Linha& carta, const TRetInfEvento& retorno, const QString& resposta) {
    escreve([&](Transacao& t) {
        t.executa("UPDATE NOTA_FISCAL_CCE SET STATUS_TRANSMITIDA = 'C' WHERE COD_NF = :COD_NF AND COD <> :COD", carta);
        t.altera("NOTA_FISCAL_CCE",
            {{"STATUS_TRANSMITIDA", "A"}, {"PROTOCOLO", retorno.nProt}, {"DATA_AUT", retorno.dhRegEvento.date()},
                {"HORA_AUT", retorno.dhRegEvento.time()}, {"RETORNO", resposta}},
            {{"COD", carta["COD"]}});
    });
}

void contabilizaCarta(const Linha& carta, const Linha& nota, const TRetInfEvento& retorno) {
    try {
        contabil::EnviaCartaDeCorrecao({.serie = soDigitos(nota["SERIE_NOTA"].texto()).toInt(),
            .numero = nota["NUMERO_NOTA_NF"].inteiro(),
            .sequencia = carta["SEQ"].inteiro(),
            .chave = chaveDaCarta(carta),
            .correcao = carta["CORRECAO"].texto(),
            .arquivo = retorno.NomeArquivo,
            .registro = retorno.dhRegEvento});
    } catch (const Erro& erro) {
        informa("Erro ao enviar o CCe: " + erro.texto());
    }
}

}  // namespace

bool cartaEnviada(const Linha& carta) {
    return !carta["PROTOCOLO"].vazio() && (carta["STATUS_TRANSMITIDA"] == "A" || carta["STATUS_TRANSMITIDA"] == "C");
}

void EnviarCCe(int codigo) {
    TFiscNFe& nfe = ConfiguraEmissor();
    const Linha carta = leCarta(codigo), nota = leCabecalho(carta["COD_NF"].inteiro());
    TInfEvento& evento = nfe.EventoNFe.Evento.Add().InfEvento;
    evento.tpEvento = teCCe;
    evento.chNFe = chaveDaCarta(carta);
    evento.nSeqEvento = carta["SEQ"].inteiro();
    evento.detEvento.xCorrecao = carta["CORRECAO"].texto().simplified();

    const TNFeEnvEvento& lote = nfe.WebServices.EnvEvento;
    if (!nfe.EnviarEvento(1)) throw Recusa(QString("Erro ao processar Lote\r%1:%2").arg(lote.cStat).arg(lote.xMotivo));
    const TRetInfEvento retorno = lote.EventoRetorno.retEvento[0].RetInfEvento;
    const QString resposta = QString::number(retorno.cStat) + ':' + retorno.xMotivo;
    if (retorno.cStat == cStatEventoDuplicado) {
        escreve([&](Transacao& t) {
            t.executa("UPDATE NOTA_FISCAL_CCE SET STATUS_TRANSMITIDA = 'S' WHERE COD = :COD AND PROTOCOLO IS NULL", carta);
        });
        throw Recusa("Esta Carta de correção ja existe envie um nova para substir");
    }
    exige(cStatEventoRegistrado(retorno.cStat), "Carta não autorizada\r" + resposta);
    comErro("Erro ao atualizar carta", [&] { gravaAutorizada(carta, retorno, lote.RetornoWS); });
    contabilizaCarta(carta, nota, retorno);
    informa("Carta enviada\r" + resposta);
    ImprimeCCe(codigo);
}

void ImprimeCCe(int codigo) {
    TFiscNFe& nfe = ConfiguraEmissor();
    const Linha carta = leCarta(codigo);
    try {
        carregaXml(nfe, chaveDaCarta(carta), "Arquivo XML NFe não encontrado!");
        const QString arquivo = xmlDaCarta(nfe, carta);
        if (arquivo.isEmpty())
            throw Recusa("Arquivo XML Carta não encontrado!\r\n" +
                         nfe.Configuracoes.Arquivos.GetPathEvento(teCCe, carta["DATA_AUT"].data()) +
                         nomeDoArquivoDoEvento(teCCe, chaveDaCarta(carta), carta["SEQ"].inteiro()));
        comErro("Erro na impressão da CCe, Erro: ", [&] {
            nfe.EventoNFe.LerXML(arquivo);
            nfe.ImprimirEventoPDF();
            nfe.ImprimirEvento();
        });
    } catch (const Erro& erro) {
        mostraErro(erro.texto(), "ZNFe - Impressão CCe");
    }
}

QStringList arquivosDaCarta(int codigo) {
    TFiscNFe& nfe = ConfiguraEmissor();
    const Linha carta = leCarta(codigo);
    const QString xml = xmlDaCarta(nfe, carta);
    if (xml.isEmpty()) return {};
    carregaXml(nfe, chaveDaCarta(carta));
    nfe.EventoNFe.LerXML(xml);
    return {nfe.ImprimirEventoPDF(), xml};
}
