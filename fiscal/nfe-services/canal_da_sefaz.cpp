/*
 * Carries one request to the authority's service and brings its answer back. chama checks the
 * request against its schema, lets posta send it, and reads the status from the reply; posta turns
 * network errors into messages for the user and notes whether the request may have arrived. Slow
 * work runs through enquantoEspera, which sets esperando_ so that no second channel can be opened
 * meanwhile. insiste repeats a question within a common time limit and reports only whether it was
 * settled.
 */
#include "canal_da_sefaz.h"

#include <QElapsedTimer>
#include <QScopedValueRollback>
#include <QThread>
#include <QUrl>

#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"
#include "platform/net/soap.h"

namespace {

constexpr int msEntreConexoes = 200;
// The limit is for all the tries together, including the waits between them.
constexpr int consultasSemResposta = 3, msDeConsultasSemResposta = 15000;

// Only a connection that failed quickly is worth another try.
RespostaSoap chamaComTentativas(const PedidoSoap& pedido, const OpcoesHttp& opcoes, int tentativas) {
    QElapsedTimer tempo;
    tempo.start();
    for (int tentativa = 1;; ++tentativa) {
        try {
            return chamaSoap(pedido, opcoes);
        } catch (const ErroDeRede& erro) {
            // The clock runs across all the attempts: with 10000 ms to connect, a failure after
            // 6000 ms is not tried again. Other causes are passed on at once.
            if (erro.causa != ErroDeRede::SemConexao || tentativa >= tentativas || tempo.hasExpired(opcoes.msParaConectar / 2)) throw;
        }
        QThread::msleep(msEntreConexoes);
    }
}

bool recusouOCertificado(const ErroDeRede& erro) { return erro.causa == ErroDeRede::CertificadoRecusado || erro.status == 403; }

QString textoParaOUsuario(const ErroDeRede& erro, const QString& servidor) {
    // Tested first, so that a status of 403 is explained as a refused certificate and not as a
    // bare error number.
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

}  // namespace

void RespostaDoServico::le(ElementoXml resposta) {
    // Reads the group around the cStat found, so that a whole answer and a single protNFe can both
    // be passed. Without one the status is 0, which chama takes for an unreadable answer.
    const ElementoXml grupo = resposta.procura("cStat").pai();
    cStat = inteiroDe(grupo["cStat"]);
    xMotivo = textoDe(grupo["xMotivo"]);
    cMsg = inteiroDe(grupo["cMsg"]);
    xMsg = textoDe(grupo["xMsg"]);
    Msg = xMsg.isEmpty() ? xMotivo : xMotivo + '\n' + xMsg;
}

CanalDaSefaz::CanalDaSefaz(ComponenteDFe& componente) : dfe_(componente) {
    // Must come before the count: when a constructor raises, its destructor does not run and could
    // not take the count back.
    if (dfe_.esperando_) dfe_.falha("Aguarde o fim da comunicação em andamento.");
    ++dfe_.comunicacoes_;
}

CanalDaSefaz::~CanalDaSefaz() {
    // Channels may be nested, and only the last to close returns the status to idle.
    if (--dfe_.comunicacoes_ == 0) dfe_.mudaStatus(stIdle);
}

DocumentoXml CanalDaSefaz::chama(const Chamada& chamada, RespostaDoServico& resposta) {
    return dfe_.registrando([&] {
        const QStringList falhas = dfe_.falhasDeEsquema(DocumentoXml(chamada.xml), chamada.esquema);
        // Raised before anything is sent, and as a plain Erro, so it does not suggest a lost
        // answer.
        if (!falhas.isEmpty()) throw Erro("Falha na validação dos dados a enviar à SEFAZ\n" + falhas.join('\n'));

        const Resposta recebida = posta(chamada);
        // The raw text is kept before it is parsed, so that it is at hand even when the answer
        // cannot be read.
        resposta.RetornoWS = QString::fromUtf8(recebida.texto);
        salva(chamada, "ret", recebida.texto);
        const DocumentoXml documento(recebida.elemento.isEmpty() ? QByteArray("<vazia/>") : recebida.elemento);
        resposta.le(documento.raiz());
        // The flag says that the request was sent: an unreadable answer leaves its outcome
        // unknown.
        if (resposta.cStat == 0) dfe_.falha<EFiscNFeComunicacao>("A SEFAZ enviou uma resposta ilegível.", true);
        if (dfe_.Configuracoes.WebServices.Visualizar) dfe_.visualiza(resposta.codigoEMotivo());
        return documento;
    });
}

CanalDaSefaz::Resposta CanalDaSefaz::posta(const Chamada& chamada) {
    const TWebServicesConf& conf = dfe_.Configuracoes.WebServices;
    // A positive TimeOut in the ini goes before the setting; a missing or unreadable one gives 0
    // and does not count.
    const int doIni = LeIni(iniDaNFe, "Geral", "TimeOut").toInt();
    const int configurado = doIni > 0 ? doIni : conf.TimeOut;
    const int limite = chamada.msNoMaximo > 0 ? std::min(configurado, chamada.msNoMaximo) : configurado;
    const OpcoesHttp opcoes{.certificado = dfe_.certificado(chamada.cnpj),
        .autoridades = LeIni(iniDaNFe, "Geral", "CertificadosAC"),
        .msParaConectar = std::min(conf.TimeOutConexao, limite),
        .msParaResponder = limite};
    const PedidoSoap soap{chamada.endereco, chamada.acao, chamada.corpo};
    // Under a time limit there is a single attempt, since insiste does the repeating and shares
    // out the time.
    const int tentativas = chamada.msNoMaximo > 0 ? 1 : conf.Tentativas > 0 ? conf.Tentativas : 5;
    // Saved before sending, so that the copy exists even if no answer comes.
    salva(chamada, "env", chamada.xml);
    {
        // The listener may let events in.
        const QScopedValueRollback ocupado(dfe_.esperando_, true);
        dfe_.mudaStatus(chamada.status);
    }
    Resposta resposta;
    try {
        enquantoEspera([&] {
            const RespostaSoap recebida = chamaComTentativas(soap, opcoes, tentativas);
            resposta = {recebida.texto, recebida.elemento(chamada.resposta)};
        });
    } catch (const ErroDeRede& erro) {
        dfe_.registra(erro.texto());
        // A request turned away for its certificate counts as not sent, so its outcome is not in
        // doubt.
        dfe_.falha<EFiscNFeComunicacao>(textoParaOUsuario(erro, QUrl(soap.endereco).host()), erro.enviado() && !recusouOCertificado(erro));
    }
    return resposta;
}

bool CanalDaSefaz::insiste(const std::function<bool(int)>& consulta, bool esperaAntes) {
    const QDeadlineTimer prazo(msDeConsultasSemResposta);
    for (int vez = 0; vez < consultasSemResposta; ++vez) {
        // The deadline is already running: after a question of 10000 ms and a wait of 2000, the
        // next one gets 3000.
        if (esperaAntes || vez > 0) espera(dfe_.Configuracoes.WebServices.AguardarSemResposta);
        const int resta = int(prazo.remainingTime());
        try {
            if (resta <= 0) break;
            if (consulta(resta)) return true;
        } catch (const EFiscNFeCertificado&) {
            break;  // the user would be asked for his PIN again and again
        } catch (const EFiscNFeException&) {
            // Logged where it was raised. Whatever the cause, the outcome is still unknown, and that is what the caller must hear.
        }
    }
    return false;
}

void CanalDaSefaz::espera(int ms) {
    // Zero or less returns at once, without setting esperando_.
    if (ms > 0) enquantoEspera([ms] { QThread::msleep(ulong(ms)); });
}

void CanalDaSefaz::enquantoEspera(const std::function<void()>& trabalho) {
    // Puts the former value back, even when the work raises an exception.
    const QScopedValueRollback ocupado(dfe_.esperando_, true);
    aguarda(trabalho);
}

void CanalDaSefaz::salva(const Chamada& chamada, const char* lado, const QByteArray& xml) {
    if (!dfe_.Configuracoes.Geral.Salvar) return;
    const QString nome = QString("%1-%2-%3.xml").arg(QDateTime::currentDateTime().toString("yyyyMMdd-hhmmsszzz"), chamada.nome, lado);
    try {
        gravaArquivo(dfe_.Configuracoes.Arquivos.GetPathSalvar() + nome, xml);
    } catch (const Erro& erro) {
        // A copy for the record must not cost the answer itself.
        dfe_.registra("ERRO: " + erro.texto());
    }
}
