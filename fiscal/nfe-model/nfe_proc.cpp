/*
 * Joins a signed invoice and its protocol into one <nfeProc>. The overload that takes both as XML
 * does the joining, after comparing the access keys of the two. The other two ways in end there:
 * one first writes <protNFe> from data, the other picks it out of an answer file. A missing file,
 * key or protocol comes back as an alert beside empty XML, built by falha.
 */
#include "nfe_proc.h"

#include "access_key.h"
#include "dfe_text.h"
#include "fiscal/nfe-model/groups/nfe_groups.h"
#include "platform/base/caminhos.h"
#include "platform/xml/xml.h"

namespace {

constexpr char arquivoNaoEncontrado[] = "Arquivo não encontrado";

// Uses a writer over an empty invoice merely to word the alert as the other alerts are worded. The
// XML it holds is thrown away.
XmlGerado falha(const char* id, const char* tag, const char* descricao, const char* mensagem) {
    TNFe nenhuma;
    const TNFeXmlWriterOptions opcoes;
    XmlNFe x(nenhuma, opcoes);
    const auto grupo = x.grupo("nfeProc");
    x.alerta(id, tag, mensagem, descricao);
    return {{}, x.resultado().alertas};
}

XmlGerado semProtocolo() { return falha("XR01", "PROTOCOLO/NFe", "Numero do protocolo", nenhumValor); }

std::optional<QByteArray> conteudoDoArquivo(const QString& arquivo) {
    // No value means that there is no such file, while an empty file gives an empty QByteArray.
    // The callers report only the first as not found.
    if (arquivo.isEmpty() || !existeArquivo(arquivo)) return {};
    return leArquivo(arquivo);
}

// The <protNFe> of that key among those of an answer, as it stands there.
QByteArray protocoloDaResposta(const QByteArray& resposta, const QString& chave) {
    const DocumentoXml documento(resposta);
    // An answer may hold the protocols of several invoices, so the key decides. A protocol without
    // a number is passed over.
    for (ElementoXml protocolo = documento.raiz().procura("protNFe"); protocolo; protocolo = protocolo.proximo()) {
        const QString numero = protocolo["infProt"]["nProt"].texto().trimmed();
        // An <infProt> without attributes gets an Id made from the number: 135260000012345 gives
        // "ID135260000012345". One that has attributes does not match the searched text and stays
        // as received.
        if (protocolo["infProt"]["chNFe"].texto().trimmed() == chave && !numero.isEmpty())
            return protocolo.xml().replace("<infProt>", "<infProt" + atributoXml("Id", QString("ID" + numero)) + '>');
    }
    return {};
}

// Empty for what is no XML.
QString chaveDaNota(const QByteArray& xml) try {
    return DocumentoXml(xml).raiz().procura("infNFe").atributo("Id").trimmed().remove("NFe");
} catch (const ErroDeXml&) {
    return {};
}

QString chaveDoProtocolo(const QByteArray& xml) try {
    // Expects <infProt> directly below the root, so the XML given must be the <protNFe> itself and
    // not the whole answer.
    return DocumentoXml(xml).raiz()["infProt"]["chNFe"].texto().trimmed();
} catch (const ErroDeXml&) {
    return {};
}

}  // namespace

QByteArray notaAssinada(const QByteArray& xml) {
    // The note is cut out as bytes and not written again, because a change in the signed part
    // would break its signature.
    const qsizetype inicio = xml.indexOf("<NFe xmlns"), fim = xml.lastIndexOf("</NFe>");
    // Only a file of somebody else needs to be written anew: one in another encoding, or whose name space stands further out.
    if (inicio < 0 || fim < inicio || !xml.isValidUtf8()) return DocumentoXml(xml).raiz().procura("NFe").xml();
    // The slice stops before the closing tag, which is therefore put back.
    return xml.sliced(inicio, fim - inicio) + "</NFe>";
}

XmlGerado GerarNFeProc(const QByteArray& XML_NFe, const QByteArray& XML_prot, const QString& Versao) {
    // A declaration may stand only at the start of an XML document, and the protocol goes in after
    // the invoice.
    const QByteArray protocolo = semDeclaracaoXml(XML_prot);
    const QString chave = chaveDaNota(XML_NFe), protocolada = chaveDoProtocolo(protocolo);
    if (chave.isEmpty()) return falha("XR04", "NFE", "NFE", nenhumValor);
    if (protocolada.isEmpty()) return semProtocolo();
    if (protocolada != chave) return falha("XR01", "PROTOCOLO/NFe", "Numero da chave da NFe", "O protocolo é de outra nota");
    const QByteArray atributos = atributoXml("versao", Versao) + atributoXml("xmlns", QString(namespaceNFe));
    return {declaracaoXml + grupoXml("nfeProc", notaAssinada(XML_NFe) + protocolo, atributos), {}};
}

XmlGerado GerarNFeProc(const QByteArray& XML_NFe, const TProcNFe& dados, const QString& Versao) {
    if (!temTexto(dados.nProt)) return semProtocolo();
    // The writer works on a whole invoice, so an otherwise empty one carries the protocol.
    TNFe nota;
    nota.procNFe = dados;
    if (dados.chNFe.isEmpty()) nota.procNFe.chNFe = chaveDaNota(XML_NFe);

    // The time is that of the state whose server answered; the shared servers go by the state of the key.
    const int estadoDoServidor = UFtoCUF(dados.verAplic.left(2));
    // With "SP_NFE_PL009" the first two letters give 35. When they name no state, the code is
    // taken from the key, which must be filled in by then.
    nota.Ide.cUF = estadoDoServidor > 0 ? estadoDoServidor : ExtrairUFChaveAcesso(nota.procNFe.chNFe);

    const TNFeXmlWriterOptions opcoes;
    XmlNFe x(nota, opcoes);
    // Layout versions are handled in hundredths: "4.00" becomes 400.
    x.versao = qRound(Versao.toDouble() * 100);
    protocolo(x, nota.procNFe, Versao, dados.nProt.contains("ID") ? dados.nProt : "ID" + dados.nProt);
    // Goes through the other overload so that the keys are compared here as well.
    return GerarNFeProc(XML_NFe, x.resultado().xml, Versao);
}

XmlGerado GerarNFeProcDosArquivos(
    const QString& PathNFe, const QString& PathRetConsReciNFe, const QString& PathRetConsSitNFe, const QString& Versao) {
    const auto nota = conteudoDoArquivo(PathNFe);
    if (!nota) return falha("XR04", "NFE", "NFE", arquivoNaoEncontrado);
    const QString chave = chaveDaNota(*nota);
    if (chave.isEmpty()) return falha("XR01", "ID/NFE", "Numero da chave da NFe", nenhumValor);

    // When both paths are given, the receipt is used and the situation file is not opened.
    const bool doRecibo = !PathRetConsReciNFe.isEmpty();
    const char* const origem = doRecibo ? "PROTOCOLO" : PathRetConsSitNFe.isEmpty() ? "RECIBO/SITUAÇÃO" : "SITUAÇÃO";
    const auto resposta = conteudoDoArquivo(doRecibo ? PathRetConsReciNFe : PathRetConsSitNFe);
    if (!resposta) return falha("XR06", origem, origem, arquivoNaoEncontrado);
    // If the answer has no protocol for this key, an empty text is passed on, and the result is
    // the alert for a missing protocol.
    return GerarNFeProc(*nota, protocoloDaResposta(*resposta, chave), Versao);
}
