#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/access_key.h"
#include "pendencias_nfe.h"
#include "platform/base/texto.h"
#include "platform/files/gzip.h"
#include "situacao_da_nota.h"

namespace {

// The company's own events whose answer never reached its folder.
void guardaEventosQueFaltam(TFiscNFe& nfe, std::vector<TInfEventoCollectionItem>& eventos) {
    for (TInfEventoCollectionItem& evento : eventos) {
        const TInfEvento& inf = evento.InfEvento;
        // A branch may sign with the certificate of its head office.
        const bool daEmpresa = inf.CNPJ.left(8) == nfe.certificado().dados().cnpj.left(8);
        const bool proprio = daEmpresa && (inf.tpEvento == teCancelamento || inf.tpEvento == teCCe);
        if (!proprio || !cStatEventoRegistrado(evento.RetInfEvento.cStat)) continue;
        evento.RetInfEvento.NomeArquivo = nfe.Configuracoes.Arquivos.caminhoEvento(inf.tpEvento, inf.chNFe, inf.nSeqEvento);
        if (evento.RetInfEvento.NomeArquivo.isEmpty()) guardaEvento(nfe, evento);
    }
}

DocumentoDistribuido documentoDe(ElementoXml docZip) {
    DocumentoDistribuido documento;
    documento.NSU = docZip.atributo("NSU");
    documento.schema = docZip.atributo("schema");
    documento.XML = descomprimeGzip(QByteArray::fromBase64(docZip.texto().toLatin1()));
    try {
        documento.tipo = StrToSchemaDFe(documento.schema);
    } catch (const EFiscException&) {
        return documento;
    }
    const DocumentoXml lido(documento.XML);
    const ElementoXml protocolo = lido.raiz()["protNFe"];
    documento.chNFe = textoDe((protocolo ? protocolo : lido.raiz()).procura("chNFe"));
    documento.tpEvento = StrToTpEventoDFe(textoDe(lido.raiz().procura("tpEvento")), "NFe");
    return documento;
}

}  // namespace

bool TNFeConsulta::Executar() {
    Comunicacao comunicacao(nfe_);
    limpaResposta();
    Protocolo.clear();
    protNFe = {};
    procEventoNFe.clear();
    OutroArquivo = false;
    const QString chave = NFeChave.isEmpty() ? nfe_.NotasFiscais[0].Chave() : soDigitos(NFeChave);
    if (!ValidarChave(chave)) nfe_.falha("Chave de acesso inválida: " + chave);

    return nfe_.registrando([&] {
        const DocumentoXml resposta = perguntaSituacao(comunicacao, chave, *this);
        const ElementoXml protocolo = resposta.raiz()["protNFe"];
        protNFe = protocoloDe(protocolo);
        Protocolo = protNFe.nProt;
        for (const ElementoXml evento : resposta.raiz().filhos("procEventoNFe")) procEventoNFe.push_back(leEvento(evento));

        NotaFiscal* nota = nfe_.NotasFiscais.daChave(chave);
        if (nota && nota->NFe.procNFe.nProt.isEmpty() && ehProtocoloDeUso(protocolo)) {
            OutroArquivo = !nota->recebeProtocolo(protocolo);
            if (!OutroArquivo) guardaComProtocolo(nfe_, *nota);
        }
        guardaEventosQueFaltam(nfe_, procEventoNFe);
        if (cStat == cStatNaoConsta) PendenciasNFe(nfe_.Configuracoes.Arquivos).fecha(chave);
        return cStatAutorizada(cStat) || cStatCancelada(cStat) || cStatDenegada(cStat);
    });
}

bool TNFeStatusServico::Executar() {
    Comunicacao comunicacao(nfe_);
    limpaResposta();
    dhRecbto = dhRetorno = {};
    tMed = 0;
    xObs.clear();
    const TWebServicesConf& conf = nfe_.Configuracoes.WebServices;
    const QByteArray campos = campoXml("tpAmb", codigo(conf.Ambiente)) + campoXml("cUF", conf.UFCodigo()) + campoXml("xServ", u"STATUS");
    const DocumentoXml resposta =
        comunicacao.pergunta({LayNfeStatusServico, comunicacao.doEstado(), Comunicacao::xmlDoPedido(LayNfeStatusServico, campos)}, *this);
    dhRecbto = momentoDe(resposta.raiz()["dhRecbto"]);
    dhRetorno = momentoDe(resposta.raiz()["dhRetorno"]);
    tMed = inteiroDe(resposta.raiz()["tMed"]);
    xObs = textoDe(resposta.raiz()["xObs"]);
    return cStat == cStatEmOperacao;
}

bool TDistribuicaoDFe::Executar() {
    Comunicacao comunicacao(nfe_);
    limpaResposta();
    maxNSU.clear();
    docZip.clear();
    const TWebServicesConf& conf = nfe_.Configuracoes.WebServices;
    const auto nsu = [](const QString& numero) { return enchePelaEsquerda(numero.trimmed(), 15, u'0'); };
    const QByteArray procurado = !chNFe.isEmpty() ? grupoXml("consChNFe", campoXml("chNFe", soDigitos(chNFe)))
                                 : !NSU.isEmpty() ? grupoXml("consNSU", campoXml("NSU", nsu(NSU)))
                                                  : grupoXml("distNSU", campoXml("ultNSU", nsu(ultNSU)));
    const QByteArray campos = campoXml("tpAmb", codigo(conf.Ambiente)) + campoXml("cUFAutor", cUFAutor ? cUFAutor : conf.UFCodigo()) +
                              campoCnpjOuCpf(CNPJCPF) + procurado;

    return nfe_.registrando([&] {
        const DocumentoXml resposta = comunicacao.pergunta(
            {LayDistDFeInt, {55, "AN", conf.Ambiente}, Comunicacao::xmlDoPedido(LayDistDFeInt, campos), soDigitos(CNPJCPF)}, *this);
        for (const ElementoXml documento : resposta.raiz()["loteDistDFeInt"].filhos("docZip")) docZip.push_back(documentoDe(documento));
        const bool atendido = cStat == cStatDocumentosLocalizados || cStat == cStatNenhumDocumento;
        maxNSU = textoDe(resposta.raiz()["maxNSU"]);
        if (atendido && chNFe.isEmpty() && NSU.isEmpty()) ultNSU = textoDe(resposta.raiz()["ultNSU"]);
        return atendido;
    });
}
