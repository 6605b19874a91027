#include "soap.h"

#include <QUrl>

namespace {

std::optional<DocumentoXml> comoXml(const QByteArray& texto) {
    try {
        return DocumentoXml(texto);
    } catch (const ErroDeXml&) {
        return {};
    }
}

QString textoDaFalha(ElementoXml falha) {
    return (falha["Reason"] ? falha["Reason"] : falha["faultstring"]).texto().simplified().left(500);
}

}  // namespace

QByteArray RespostaSoap::elemento(std::string_view nome) const {
    const ElementoXml corpo = documento.raiz()["Body"];
    if (const ElementoXml achado = corpo.procura(nome)) return achado.xml();
    const auto escapado = comoXml(semDeclaracaoXml(corpo.texto().toUtf8()));
    return escapado ? escapado->raiz().procura(nome).xml() : QByteArray();
}

QByteArray envelopeSoap(const QByteArray& corpo, VersaoSoap versao) {
    const bool doze = versao == VersaoSoap::v12;
    const QByteArray prefixo = doze ? "soap12" : "soap";
    const QString espaco = doze ? "http://www.w3.org/2003/05/soap-envelope" : "http://schemas.xmlsoap.org/soap/envelope/";
    return declaracaoXml + grupoXml(prefixo + ":Envelope", grupoXml(prefixo + ":Body", corpo), atributoXml("xmlns:" + prefixo, espaco));
}

RespostaSoap chamaSoap(const PedidoSoap& pedido, const OpcoesHttp& opcoes) {
    const QByteArray acao = '"' + pedido.acao.toUtf8() + '"';
    const bool doze = pedido.versao == VersaoSoap::v12;
    OpcoesHttp comAcao = opcoes;
    if (!doze) comAcao.cabecalhos << "SOAPAction: " + acao;
    const QByteArray tipo = doze ? "application/soap+xml; charset=utf-8; action=" + acao : "text/xml; charset=utf-8";
    const RespostaHttp resposta = httpPost(pedido.endereco, tipo, envelopeSoap(pedido.corpo, pedido.versao), comAcao);

    const auto documento = comoXml(resposta.corpo);
    const ElementoXml corpo = documento && documento->raiz().nome() == "Envelope" ? documento->raiz()["Body"] : ElementoXml();
    const QString servidor = "O servidor " + QUrl(pedido.endereco).host();
    if (corpo["Fault"])
        throw ErroDeRede(ErroDeRede::RespostaDeErro, servidor + " respondeu: " + textoDaFalha(corpo["Fault"]), resposta.status);
    if (resposta.status != 200)
        throw ErroDeRede(ErroDeRede::RespostaDeErro, servidor + QString(" respondeu com erro %1.").arg(resposta.status), resposta.status);
    if (!corpo) throw ErroDeRede(ErroDeRede::SemResposta, servidor + " enviou uma resposta ilegível.");
    return {resposta.corpo, *documento};
}
