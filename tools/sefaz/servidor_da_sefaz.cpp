#include "servidor_da_sefaz.h"

#include <QLockFile>
#include <QRegularExpression>
#include <QSslConfiguration>
#include <QTimer>

#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/base/caminhos.h"
#include "platform/files/gzip.h"
#include "platform/net/soap.h"
#include "preparo_da_sefaz.h"
#include "tools/certificadora/certificadora.h"

namespace {

struct Operacao {
    const char *nome, *metodo, *pedido;
    QByteArray (*responde)(const Atendimento&);
};

constexpr Operacao operacoes[] = {
    {"NFeAutorizacao4", "nfeAutorizacaoLote", "enviNFe", autoriza},
    {"NFeRetAutorizacao4", "nfeRetAutorizacaoLote", "consReciNFe", respondeRecibo},
    {"NFeConsultaProtocolo4", "nfeConsultaNF", "consSitNFe", respondeConsulta},
    {"NFeStatusServico4", "nfeStatusServicoNF", "consStatServ", respondeStatus},
    {"NFeInutilizacao4", "nfeInutilizacaoNF", "inutNFe", inutiliza},
    {"NFeRecepcaoEvento4", "nfeRecepcaoEvento", "envEvento", registraEventos},
    {"NFeDistribuicaoDFe", "nfeDistDFeInteresse", "distDFeInt", distribui},
    {"MDFeRecepcaoSinc", "mdfeRecepcao", "MDFe", autorizaManifesto},
    {"MDFeConsulta", "mdfeConsultaMDF", "consSitMDFe", respondeConsultaDoManifesto},
    {"MDFeStatusServico", "mdfeStatusServicoMDF", "consStatServMDFe", respondeStatusDoManifesto},
};

constexpr char tipoSoap[] = "application/soap+xml";

QByteArray falhaSoap(const QString& motivo) {
    const QByteArray codigo = grupoXml("soap12:Code", grupoXml("soap12:Value", "soap12:Sender"));
    return respostaHttp(
        500, envelopeSoap(grupoXml("soap12:Fault", codigo + grupoXml("soap12:Reason", campoXml("soap12:Text", motivo)))), tipoSoap);
}

// Of the batch and of each document in it.
QString statusEm(const QByteArray& retorno) {
    static const QRegularExpression status("<cStat>(\\d+)");
    QStringList numeros;
    for (const QRegularExpressionMatch& achado : status.globalMatch(QString::fromUtf8(retorno))) numeros << achado.captured(1);
    return numeros.join(' ');
}

}  // namespace

ServidorDaSefaz::ServidorDaSefaz(const QString& pasta, const QString& esquemas) : pasta_(pasta), esquemas_(esquemas) {
    QSslConfiguration tls = Certificadora(pasta).tlsDoServidor();
    tls.setPeerVerifyMode(QSslSocket::VerifyPeer);
    tls.setMissingCertificateIsFatal(true);
    tls.setHandshakeMustInterruptOnError(true);
    setSslConfiguration(tls);
}

void ServidorDaSefaz::atende(QTcpSocket* cliente, const PedidoHttp& pedido) {
    const QString operacao = pedido.endereco.section('/', -1);
    Cena cena;
    QString desfecho;
    QByteArray saida;
    try {
        cena = Cenario(pasta_).toma(operacao);
        if (cena.efeito != "surdo") saida = resposta(pedido, cena, desfecho);
    } catch (const Erro& erro) {
        desfecho = erro.texto();
        saida = falhaSoap(desfecho);
    }
    if (aoAtender) aoAtender(operacao, (desfecho + ' ' + (cena.cStat() && !cena.erroHttp() ? "" : cena.efeito)).trimmed());

    if (cena.efeito == "mudo") saida.clear();
    if (cena.efeito == "cortado") saida.chop(200);
    if (cena.efeito == "lixo") saida = respostaHttp(200, "<html><body>Portal em manutenção<br></body>", "text/html");
    QTimer::singleShot(cena.efeito == "lento" ? cena.resto.toInt() * 1000 : 0, cliente, [cliente, saida] {
        cliente->write(saida);
        cliente->disconnectFromHost();
    });
}

QByteArray ServidorDaSefaz::resposta(const PedidoHttp& pedido, const Cena& cena, QString& desfecho) {
    if (cena.erroHttp()) return respostaHttp(cena.cStat(), "<html><body><h1>Service Unavailable</h1></body></html>", "text/html");
    const QString nome = pedido.endereco.section('/', -1);
    const auto operacao = std::ranges::find_if(operacoes, [&](const Operacao& o) { return nome == o.nome; });
    if (pedido.metodo != "POST" || operacao == std::end(operacoes)) throw Erro("Operacao desconhecida: " + nome);
    const QByteArray familia = nome.startsWith("MDFe") ? "mdfe" : "nfe";
    const QString espaco = "http://www.portalfiscal.inf.br/" + familia + "/wsdl/" + nome;
    const QString tipo = pedido.cabecalhos.value("content-type");
    if (!tipo.startsWith(tipoSoap) || !tipo.contains("action=\"" + espaco + '/' + operacao->metodo))
        throw Erro("Content-Type inesperado: " + tipo);

    const DocumentoXml envelope(pedido.corpo);
    const ElementoXml corpo = envelope.raiz()["Body"];
    const bool distribuicao = operacao->responde == distribui;
    const ElementoXml mensagem = (distribuicao ? corpo[operacao->metodo] : corpo)[familia.toStdString() + "DadosMsg"];
    std::optional<DocumentoXml> comprimido;
    if (operacao->responde == autorizaManifesto) comprimido.emplace(descomprimeGzip(QByteArray::fromBase64(mensagem.texto().toLatin1())));
    const ElementoXml dados = comprimido ? comprimido->raiz() : mensagem[operacao->pedido];
    if (mensagem.espacoDeNomes() != espaco || dados.nome() != operacao->pedido)
        throw Erro(QString("O corpo nao traz %1DadosMsg com %2").arg(familia, operacao->pedido));

    const QString lugar = pedido.endereco.section('/', -2, -2);
    const QString tpAmb = lugar == "producao" ? "1" : lugar == "homologacao" ? "2" : textoDe(dados.procura("tpAmb"));
    QLockFile trava(pasta_ + "/arquivo.lock");
    trava.lock();
    const QByteArray retorno = operacao->responde({dados, tpAmb, cena, ArquivoDaSefaz(pasta_, tpAmb), cscDaSefazLocal(pasta_), esquemas_});
    desfecho = statusEm(retorno);
    const QByteArray xmlns = atributoXml("xmlns", espaco);
    return respostaHttp(200,
        envelopeSoap(distribuicao ? grupoXml("nfeDistDFeInteresseResponse", grupoXml("nfeDistDFeInteresseResult", retorno), xmlns)
                                  : grupoXml(familia == "nfe" ? QByteArray("nfeResultMsg") : operacao->metodo + QByteArray("Result"),
                                        retorno, xmlns)),
        tipoSoap);
}
