#include "comunicacao.h"

#include <QElapsedTimer>
#include <QScopedValueRollback>
#include <QThread>
#include <QUrl>

#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"
#include "platform/net/soap.h"

namespace {

constexpr ServicoDaSefaz servicos[] = {
    {LayNfeAutorizacao, "NFeAutorizacao4", "nfeAutorizacaoLote", "enviNFe", "4.00", "retEnviNFe", stNFeRecepcao},
    {LayNfeRetAutorizacao, "NFeRetAutorizacao4", "nfeRetAutorizacaoLote", "consReciNFe", "4.00", "retConsReciNFe", stNFeRetRecepcao},
    {LayNfeConsulta, "NFeConsultaProtocolo4", "nfeConsultaNF", "consSitNFe", "4.00", "retConsSitNFe", stNFeConsulta},
    {LayNfeStatusServico, "NFeStatusServico4", "nfeStatusServicoNF", "consStatServ", "4.00", "retConsStatServ", stNFeStatusServico},
    {LayNfeInutilizacao, "NFeInutilizacao4", "nfeInutilizacaoNF", "inutNFe", "4.00", "retInutNFe", stNFeInutilizacao},
    {LayNFeEvento, "NFeRecepcaoEvento4", "nfeRecepcaoEvento", "envEvento", "1.00", "retEnvEvento", stNFeEvento},
    {LayNFeEventoAN, "NFeRecepcaoEvento4", "nfeRecepcaoEventoNF", "envEvento", "1.00", "retEnvEvento", stNFeEvento},
    {LayDistDFeInt, "NFeDistribuicaoDFe", "nfeDistDFeInteresse", "distDFeInt", "1.01", "retDistDFeInt", stDistDFeInt},
};

constexpr int msEntreConexoes = 200;
constexpr int consultasSemResposta = 3, msDeConsultasSemResposta = 15000;

PedidoSoap pedidoSoap(const ServicoDaSefaz& servico, const Comunicacao::Pedido& pedido) {
    const QString espaco = QString("http://www.portalfiscal.inf.br/nfe/wsdl/") + servico.operacao;
    const QByteArray xmlns = atributoXml("xmlns", espaco);
    const QByteArray corpo = servico.layout == LayDistDFeInt ? grupoXml(servico.metodo, grupoXml("nfeDadosMsg", pedido.xml), xmlns)
                                                             : grupoXml("nfeDadosMsg", pedido.xml, xmlns);
    return {enderecoDoServico(pedido.autorizador, servico.layout, servico.versao, servico.operacao), espaco + "/" + servico.metodo, corpo};
}

// Only a connection that failed quickly is worth another try.
RespostaSoap chamaComTentativas(const PedidoSoap& pedido, const OpcoesHttp& opcoes, int tentativas) {
    QElapsedTimer tempo;
    tempo.start();
    for (int tentativa = 1;; ++tentativa) {
        try {
            return chamaSoap(pedido, opcoes);
        } catch (const ErroDeRede& erro) {
            if (erro.causa != ErroDeRede::SemConexao || tentativa >= tentativas || tempo.hasExpired(opcoes.msParaConectar / 2)) throw;
        }
        QThread::msleep(msEntreConexoes);
    }
}

bool recusouOCertificado(const ErroDeRede& erro) { return erro.causa == ErroDeRede::CertificadoRecusado || erro.status == 403; }

QString textoParaOUsuario(const ErroDeRede& erro, const QString& servidor) {
    if (recusouOCertificado(erro)) return "A SEFAZ recusou o certificado.";
    if (erro.causa == ErroDeRede::SemConexao) return "Não foi possível conectar à SEFAZ (" + servidor + "). Verifique a internet.";
    if (erro.causa == ErroDeRede::RespostaDeErro) return QString("A SEFAZ respondeu com erro %1.").arg(erro.status);
    if (erro.causa == ErroDeRede::ServidorNaoConfiavel)
        return QString(
            "Não foi possível confirmar a identidade da SEFAZ (%1). Verifique a data do computador e indique as autoridades "
            "da ICP-Brasil em CertificadosAC, na seção [Geral] de %2.")
            .arg(servidor, iniDaNFe);
    return "A SEFAZ (" + servidor + ") não respondeu. Verifique a internet.";
}

QString quemAutoriza(const QString& uf, int modelo, TFiscTipoEmissao emissao) {
    if (modelo == 55 && emissao == teSVCAN) return "SVC-AN";
    return modelo == 55 && emissao == teSVCRS ? "SVC-RS" : uf;
}

}  // namespace

const ServicoDaSefaz& servicoDaSefaz(TLayOut layout) { return *std::ranges::find(servicos, layout, &ServicoDaSefaz::layout); }

void RespostaDoServico::le(ElementoXml resposta) {
    const ElementoXml grupo = resposta.procura("cStat").pai();
    cStat = inteiroDe(grupo["cStat"]);
    xMotivo = textoDe(grupo["xMotivo"]);
    cMsg = inteiroDe(grupo["cMsg"]);
    xMsg = textoDe(grupo["xMsg"]);
    Msg = xMsg.isEmpty() ? xMotivo : xMotivo + '\n' + xMsg;
}

Comunicacao::Comunicacao(TFiscNFe& nfe) : nfe_(nfe) {
    if (nfe_.esperando_) nfe_.falha("Aguarde o fim da comunicação em andamento.");
    ++nfe_.comunicacoes_;
}

Comunicacao::~Comunicacao() {
    if (--nfe_.comunicacoes_ == 0) emit nfe_.OnStatusChange(stIdle);
}

QByteArray Comunicacao::xmlDoPedido(TLayOut layout, const QByteArray& conteudo) {
    const ServicoDaSefaz& servico = servicoDaSefaz(layout);
    return documentoFiscal(servico.pedido, servico.versao, conteudo);
}

DocumentoXml Comunicacao::pergunta(const Pedido& pedido, RespostaDoServico& resposta) {
    return nfe_.registrando([&] {
        const ServicoDaSefaz& servico = servicoDaSefaz(pedido.servico);
        const QStringList falhas =
            nfe_.falhasDeEsquema(DocumentoXml(pedido.xml), QString("%1_v%2.xsd").arg(servico.pedido, servico.versao));
        if (!falhas.isEmpty()) throw Erro("Falha na validação dos dados a enviar à SEFAZ\n" + falhas.join('\n'));

        const Resposta recebida = posta(servico, pedido);
        resposta.RetornoWS = QString::fromUtf8(recebida.texto);
        salva(servico, "ret", recebida.texto);
        const DocumentoXml documento(recebida.elemento.isEmpty() ? QByteArray("<vazia/>") : recebida.elemento);
        resposta.le(documento.raiz());
        if (resposta.cStat == 0) nfe_.falha<EFiscNFeComunicacao>("A SEFAZ enviou uma resposta ilegível.", true);
        if (nfe_.Configuracoes.WebServices.Visualizar) emit nfe_.OnVisualizar(resposta.codigoEMotivo());
        return documento;
    });
}

Comunicacao::Resposta Comunicacao::posta(const ServicoDaSefaz& servico, const Pedido& pedido) {
    const TWebServicesConf& conf = nfe_.Configuracoes.WebServices;
    const int doIni = LeIni(iniDaNFe, "Geral", "TimeOut").toInt();
    const int configurado = doIni > 0 ? doIni : conf.TimeOut;
    const int limite = pedido.msNoMaximo > 0 ? std::min(configurado, pedido.msNoMaximo) : configurado;
    const OpcoesHttp opcoes{.certificado = nfe_.certificado(pedido.cnpj),
        .autoridades = LeIni(iniDaNFe, "Geral", "CertificadosAC"),
        .msParaConectar = std::min(conf.TimeOutConexao, limite),
        .msParaResponder = limite};
    const PedidoSoap soap = pedidoSoap(servico, pedido);
    const int tentativas = pedido.msNoMaximo > 0 ? 1 : conf.Tentativas > 0 ? conf.Tentativas : 5;
    salva(servico, "env", pedido.xml);
    {
        // The listener may let events in.
        const QScopedValueRollback ocupado(nfe_.esperando_, true);
        emit nfe_.OnStatusChange(servico.status);
    }
    Resposta resposta;
    try {
        enquantoEspera([&] {
            const RespostaSoap recebida = chamaComTentativas(soap, opcoes, tentativas);
            resposta = {recebida.texto, recebida.elemento(servico.resposta)};
        });
    } catch (const ErroDeRede& erro) {
        nfe_.registra(erro.texto());
        nfe_.falha<EFiscNFeComunicacao>(textoParaOUsuario(erro, QUrl(soap.endereco).host()), erro.enviado() && !recusouOCertificado(erro));
    }
    return resposta;
}

bool Comunicacao::insiste(const std::function<bool(int)>& consulta, bool esperaAntes) {
    const QDeadlineTimer prazo(msDeConsultasSemResposta);
    for (int vez = 0; vez < consultasSemResposta; ++vez) {
        if (esperaAntes || vez > 0) espera(nfe_.Configuracoes.WebServices.AguardarSemResposta);
        const int resta = int(prazo.remainingTime());
        try {
            if (resta <= 0) break;
            if (consulta(resta)) return true;
        } catch (const EFiscNFeException&) {
            // Logged where it was raised. Whatever the cause, the outcome is still unknown, and that is what the caller must hear.
        }
    }
    return false;
}

void Comunicacao::espera(int ms) {
    if (ms > 0) enquantoEspera([ms] { QThread::msleep(ulong(ms)); });
}

void Comunicacao::enquantoEspera(const std::function<void()>& trabalho) {
    const QScopedValueRollback ocupado(nfe_.esperando_, true);
    aguarda(trabalho);
}

void Comunicacao::salva(const ServicoDaSefaz& servico, const char* lado, const QByteArray& xml) {
    if (!nfe_.Configuracoes.Geral.Salvar) return;
    const QString nome =
        QString("%1-%2-%3.xml").arg(QDateTime::currentDateTime().toString("yyyyMMdd-hhmmsszzz"), codigo(servico.layout), lado);
    try {
        gravaArquivo(nfe_.Configuracoes.Arquivos.GetPathSalvar() + nome, xml);
    } catch (const Erro& erro) {
        // A copy for the record must not cost the answer itself.
        nfe_.registra("ERRO: " + erro.texto());
    }
}

Autorizador Comunicacao::doEstado() const {
    const ConfiguracoesNFe& conf = nfe_.Configuracoes;
    return {conf.modelo(), quemAutoriza(conf.WebServices.UF, conf.modelo(), conf.tipoDeEmissao()), conf.WebServices.Ambiente};
}

Autorizador Comunicacao::daChave(const QString& chave) const {
    const int modelo = ExtrairModeloChaveAcesso(chave).toInt();
    const auto emissao = doCodigo<TFiscTipoEmissao>(QString::number(ExtrairTipoEmissaoChaveAcesso(chave)));
    const NotaFiscal* nota = nfe_.NotasFiscais.daChave(chave);
    return {modelo, quemAutoriza(CUFtoUF(ExtrairUFChaveAcesso(chave)), modelo, emissao),
        nota ? nota->NFe.Ide.tpAmb : nfe_.Configuracoes.WebServices.Ambiente};
}
