#include "situacao_da_nota.h"

#include "fiscal/nfe-component/xml_fiscal.h"
#include "pendencias_nfe.h"
#include "platform/base/caminhos.h"

DocumentoXml perguntaSituacao(Comunicacao& comunicacao, const QString& chave, RespostaDoServico& resposta, int msNoMaximo) {
    const Autorizador autorizador = comunicacao.daChave(chave);
    const QByteArray campos = campoXml("tpAmb", codigo(autorizador.ambiente)) + campoXml("xServ", u"CONSULTAR") + campoXml("chNFe", chave);
    return comunicacao.pergunta({LayNfeConsulta, autorizador, Comunicacao::xmlDoPedido(LayNfeConsulta, campos), {}, msNoMaximo}, resposta);
}

bool ehProtocoloDeUso(ElementoXml protNFe) {
    const TProcNFe protocolo = protocoloDe(protNFe);
    return !protocolo.nProt.isEmpty() && (cStatAutorizada(protocolo.cStat) || cStatDenegada(protocolo.cStat));
}

void guardaComProtocolo(TFiscNFe& nfe, NotaFiscal& nota) {
    try {
        nota.GravarXML();
    } catch (const Erro& erro) {
        nfe.falha(
            QString("A nota %1 foi %2 (protocolo %3), mas seu arquivo não pôde ser gravado. Libere espaço em disco e consulte a nota; "
                    "não a emita de novo.\n%4")
                .arg(QString::number(nota.NFe.Ide.nNF), nota.Denegada() ? "denegada" : "autorizada", nota.NFe.procNFe.nProt, erro.texto()));
    }
    PendenciasNFe(nfe.Configuracoes.Arquivos).fecha(nota.Chave());
}

void guardaEvento(TFiscNFe& nfe, TInfEventoCollectionItem& evento) {
    const TInfEvento& inf = evento.InfEvento;
    try {
        const QString arquivo = nfe.Configuracoes.Arquivos.GetPathEvento(inf.tpEvento, inf.dhEvento.date(), inf.CNPJ) +
                                nomeDoArquivoDoEvento(inf.tpEvento, inf.chNFe, inf.nSeqEvento);
        gravaArquivo(arquivo, declaracaoXml + evento.XML);
        evento.RetInfEvento.NomeArquivo = arquivo;
    } catch (const Erro& erro) {
        nfe.falha(
            QString("O evento foi registrado (protocolo %1), mas seu arquivo não pôde ser gravado. Libere espaço em disco e consulte a "
                    "nota.\n%2")
                .arg(evento.RetInfEvento.nProt, erro.texto()));
    }
}
