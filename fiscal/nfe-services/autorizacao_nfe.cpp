/*
 * Sends a batch of invoices for authorisation and settles the outcome of each one. Envia runs
 * Enviar, which signs, stores and marks the invoices before the request leaves; when only a
 * receipt comes back, Retorno polls with it. Both hand the result to an Apuracao, which matches
 * protocols to invoices and asks about single keys where the answer leaves doubt. The Apuracao
 * writes its verdict into the very object that is executing, so cStat can change during those
 * calls. An exception on the way leaves Incerto set wherever the outcome is still open.
 */
#include <QRegularExpression>

#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/access_key.h"
#include "pendencias_nfe.h"
#include "situacao_da_nota.h"

namespace {

// Tested before any invoice is signed or marked.
constexpr int maiorLote = 50;
constexpr char semResposta[] = "Sem resposta da SEFAZ. A nota pode ter sido autorizada; consulte-a antes de enviar de novo.";

// Brings what the authority said, or did not say, to the invoices of the list and to their files.
// `Enviar.Incerto` is set from the moment a request may have left until every invoice's outcome is known and stored.
class Apuracao {
public:
    Apuracao(TFiscNFe& nfe, Comunicacao& comunicacao, RespostaDoServico& resposta)
        : nfe_(nfe), comunicacao_(comunicacao), resposta_(resposta), pendencias_(nfe.Configuracoes.Arquivos) {}

    // The processed batch. True when all are authorised.
    bool doLote(ElementoXml retorno) {
        const auto protocolos = retorno.filhos("protNFe");
        for (NotaFiscal& nota : nfe_.NotasFiscais) {
            // An invoice that the batch answer does not mention is asked about by its own key.
            const auto protocolo = std::ranges::find(protocolos, nota.Chave(), [](ElementoXml p) { return protocoloDe(p).chNFe; });
            anota(protocolo == protocolos.end() ? porConsulta(nota, false) : peloProtocolo(nota, *protocolo));
        }
        return conclui();
    }

    // No answer came. False, with no status, when the authority does not know an invoice.
    bool semRespostaDoLote(bool aindaPodeChegar) {
        bool primeira = true;
        for (NotaFiscal& nota : nfe_.NotasFiscais) {
            // Only the first question waits beforehand; the exchange gives true once and false
            // from then on.
            const RespostaDoServico situacao = porConsulta(nota, std::exchange(primeira, false));
            // While the batch may still be waiting, "unknown" proves nothing, so this ends in a
            // failure and Incerto stays set.
            if (situacao.cStat == cStatNaoConsta && aindaPodeChegar) nfe_.falha(semResposta);
            anota(situacao);
        }
        return conclui();
    }

    // A refusal in answer to the receipt may be of the batch or only of that question: the keys tell which.
    bool recusaDoRecibo() {
        const RespostaDoServico recusa = resposta_;
        for (NotaFiscal& nota : nfe_.NotasFiscais) {
            const RespostaDoServico situacao = porConsulta(nota, false);
            // An invoice unknown by its key gets the refusal as its result; for a known one its
            // real situation counts.
            anota(situacao.cStat == cStatNaoConsta ? recusa : situacao);
        }
        return conclui();
    }

    // The whole batch was refused, or never left.
    void nadaRecebido() {
        // Closes only the marks that this send has opened.
        for (const NotaFiscal& nota : nfe_.NotasFiscais)
            if (!jaPendentes.contains(nota.Chave())) pendencias_.fecha(nota.Chave());
        nfe_.WebServices.Enviar.Incerto = false;
    }

    QStringList jaPendentes;  // from an earlier send, about which a refusal of this one says nothing

private:
    RespostaDoServico peloProtocolo(NotaFiscal& nota, ElementoXml protNFe) {
        RespostaDoServico situacao;
        situacao.le(protNFe);
        if (ehProtocoloDeUso(protNFe)) {
            // The protocol is good but does not join the file held here, so the invoice must not
            // pass as authorised.
            if (!nota.recebeProtocolo(protNFe)) nfe_.falha("A SEFAZ autorizou outro arquivo com esta chave");
            guardaComProtocolo(nfe_, nota);
        } else if (situacao.cStat == cStatDuplicada || cStatAutorizada(situacao.cStat)) {
            // Should the consultation fail, the caller still learns that the number is taken.
            copia(situacao);
            const RespostaDoServico consultada = porConsulta(nota, false);
            if (consultada.cStat != cStatNaoConsta) return consultada;
            // The batch answer says the number is taken and the consultation does not know the
            // key; the two contradict each other, so nothing is concluded.
            nfe_.falha(semResposta);
        } else if (cStatDenegada(situacao.cStat) && jaPendentes.contains(nota.Chave())) {
            // The answer that was lost was a denial, whose protocol must be kept like any other.
            copia(situacao);
            // If the key is unknown, the denial from the batch answer is returned below.
            if (const RespostaDoServico consultada = porConsulta(nota, false); consultada.cStat != cStatNaoConsta) return consultada;
        } else if (!jaPendentes.contains(nota.Chave())) {
            // A plain refusal settles the invoice, unless an earlier send of the same key is still
            // open.
            pendencias_.fecha(nota.Chave());
        }
        return situacao;
    }

    // Returns either "unknown" or a settled situation, and raises semResposta for anything
    // between. A usable protocol is joined to the invoice and stored on the way.
    RespostaDoServico porConsulta(NotaFiscal& nota, bool esperaAntes) {
        RespostaDoServico situacao;
        std::optional<DocumentoXml> resposta;
        // True means that asking again is pointless, not that the outcome is good:
        // cStatConsumoIndevido ends the tries as well and becomes a failure right after.
        const auto conclusiva = [&](int msNoMaximo) {
            resposta = perguntaSituacao(comunicacao_, nota.Chave(), situacao, msNoMaximo);
            return resposta->raiz()["protNFe"] || cStatCancelada(situacao.cStat) || situacao.cStat == cStatNaoConsta ||
                   situacao.cStat == cStatConsumoIndevido;
        };
        if (!comunicacao_.insiste(conclusiva, esperaAntes) || situacao.cStat == cStatConsumoIndevido) nfe_.falha(semResposta);
        // After "unknown" the mark stays: a slow authority may still get to the request.
        if (situacao.cStat == cStatNaoConsta) return situacao;

        // `resposta` is filled by now, since insiste gives true only after a call of `conclusiva`
        // that has set it.
        const ElementoXml protNFe = resposta->raiz()["protNFe"];
        if (ehProtocoloDeUso(protNFe) && nota.recebeProtocolo(protNFe))
            guardaComProtocolo(nfe_, nota);
        else if (!cStatCancelada(situacao.cStat))
            nfe_.falha(semResposta);
        // The status of the protocol replaces that of the consultation, except for a cancelled
        // invoice, which keeps its cancellation.
        if (!cStatCancelada(situacao.cStat)) situacao.le(protNFe);
        return situacao;
    }

    // Keeps the first result that is not an authorisation, or else the first of all. With
    // authorised, refused A, refused B, the batch reports refused A.
    void anota(const RespostaDoServico& situacao) {
        if (!decisiva_ || (cStatAutorizada(decisiva_->cStat) && !cStatAutorizada(situacao.cStat))) decisiva_ = situacao;
    }

    // Only the status and messages change; the raw text stays that of the service's own answer.
    // The reference is to the base part, so the receipt and the other fields of the running object
    // are untouched.
    void copia(RespostaDoServico situacao) {
        situacao.RetornoWS = resposta_.RetornoWS;
        resposta_ = situacao;
    }

    bool conclui() {
        // "Unknown" becomes a blank answer, which callers recognise by a cStat of 0. With no
        // invoice in the list nothing was noted, and the answer stays as it came.
        if (decisiva_) copia(decisiva_->cStat == cStatNaoConsta ? RespostaDoServico() : *decisiva_);
        TNFeRecepcao& enviar = nfe_.WebServices.Enviar;
        // Reached only when no invoice has raised a failure, so every outcome is known by now.
        enviar.Incerto = false;
        if (resposta_.cStat == cStatDuplicadaComOutraChave) enviar.ChaveDuplicada = chaveCitadaEm(resposta_.xMotivo);
        return cStatAutorizada(resposta_.cStat);
    }

    TFiscNFe& nfe_;
    Comunicacao& comunicacao_;
    RespostaDoServico& resposta_;
    const PendenciasNFe pendencias_;
    std::optional<RespostaDoServico> decisiva_;
};

// What leaves must be on disk first: only that text can be joined to a protocol that is found later.
void guardaAntesDeEnviar(TFiscNFe& nfe, NotaFiscal& nota) {
    nota.Assinar();
    const QString arquivo = nfe.Configuracoes.Arquivos.caminhoNFe(nota.Chave());
    // A file that already holds a protocol is not overwritten, as the bare invoice would take its
    // place. Without a path there is nothing to look at, and GravarXML is called directly.
    if (arquivo.isEmpty() || !leArquivoFiscal(arquivo).contains("</nfeProc>")) nota.GravarXML();
}

// Needs at least one signed invoice. The first one chooses the authority and the certificate for
// the whole batch.
Comunicacao::Pedido pedidoDoLote(TFiscNFe& nfe, const Comunicacao& comunicacao, const QString& lote, bool sincrono) {
    QByteArray campos = campoXml("idLote", lote.trimmed()) + campoXml("indSinc", sincrono ? 1 : 0);
    for (const NotaFiscal& nota : nfe.NotasFiscais) campos += nota.xmlAssinado();
    const NotaFiscal& primeira = nfe.NotasFiscais[0];
    return {LayNfeAutorizacao, comunicacao.daChave(primeira.Chave()), Comunicacao::xmlDoPedido(LayNfeAutorizacao, campos),
        primeira.NFe.Emit.CNPJCPF};
}

}  // namespace

// Lote and Sincrono are left alone: Envia sets them before Executar, which calls this.
void TNFeRecepcao::Clear() {
    limpaResposta();
    Recibo.clear();
    ChaveDuplicada.clear();
    tMed = 0;
    Incerto = false;
}

bool TNFeRecepcao::Executar() {
    Comunicacao comunicacao(nfe_);
    Clear();
    // An old status here would make respostaDoEnvio return the answer of an earlier batch.
    nfe_.WebServices.Retorno.Clear();
    const int notas = nfe_.NotasFiscais.Count();
    if (notas == 0) nfe_.falha("Nenhuma nota fiscal adicionada ao lote.");
    if (notas > maiorLote) nfe_.falha(QString("O lote tem %1 notas; a SEFAZ aceita no máximo %2.").arg(notas).arg(maiorLote));

    return nfe_.registrando([&] {
        Apuracao apuracao(nfe_, comunicacao, *this);
        const PendenciasNFe pendencias(nfe_.Configuracoes.Arquivos);
        // Must be read before the marks are opened below, or every invoice would look pending from
        // an earlier send.
        apuracao.jaPendentes = pendencias.chaves();
        for (NotaFiscal& nota : nfe_.NotasFiscais) guardaAntesDeEnviar(nfe_, nota);
        // A loop of its own, so that a failure in signing or storing one invoice leaves none of
        // them newly marked.
        for (const NotaFiscal& nota : nfe_.NotasFiscais) pendencias.abre(nota.Chave());

        std::optional<DocumentoXml> resposta;
        try {
            // A synchronous answer is asked for only with a single invoice, whatever the caller
            // wants.
            resposta = comunicacao.pergunta(pedidoDoLote(nfe_, comunicacao, Lote, Sincrono && notas == 1), *this);
            // Repeated at most once, since the second request is already synchronous. The first
            // refusal is wiped so that it does not linger in the new answer.
            if (cStat == cStatExigeSincrono && notas == 1 && !Sincrono) {
                limpaResposta();
                resposta = comunicacao.pergunta(pedidoDoLote(nfe_, comunicacao, Lote, true), *this);
            }
        } catch (const EFiscNFeException& erro) {
            const auto* falha = dynamic_cast<const EFiscNFeComunicacao*>(&erro);
            // Only a communication error raised after the request left puts the outcome in doubt;
            // with any other, nothing was received and the new marks are closed.
            Incerto = falha && falha->enviado;
            if (!Incerto)
                apuracao.nadaRecebido();
            else if (const bool autorizada = apuracao.semRespostaDoLote(false); cStat != 0)
                return autorizada;
            // Reached when nothing left or when the authority knows no more, so the caller hears
            // of the original error.
            throw;
        }

        // Set before the answer is examined, so that an exception from here on leaves the doubt
        // standing.
        Incerto = true;
        const ElementoXml retorno = resposta->raiz();
        Recibo = textoDe(retorno["infRec"]["nRec"]);
        tMed = inteiroDe(retorno["infRec"]["tMed"]);
        // True here means received, not authorised; Incerto stays set until the receipt has been
        // followed up.
        if (cStat == cStatLoteRecebido && !Recibo.isEmpty()) return true;
        const bool recebido =
            cStat == cStatLoteRecebido || cStat == cStatLoteProcessado || cStat == cStatDuplicada || cStatAutorizada(cStat);
        // A protocol in the answer counts even under another status, because it may settle an
        // invoice.
        if (recebido || retorno["protNFe"]) return apuracao.doLote(retorno);
        apuracao.nadaRecebido();
        if (cStat == cStatDuplicadaComOutraChave) ChaveDuplicada = chaveCitadaEm(xMotivo);
        return false;
    });
}

void TNFeRetRecepcao::Clear() {
    limpaResposta();
    Recibo.clear();
}

bool TNFeRetRecepcao::Executar() {
    Comunicacao comunicacao(nfe_);
    // Clear would also wipe Recibo, which the caller has just set.
    limpaResposta();
    const TNFeRecepcao& enviar = nfe_.WebServices.Enviar;
    // A batch of one is answered at once, even when the caller meant to fetch a receipt.
    if (Recibo.isEmpty() && cStatAutorizada(enviar.cStat)) {
        // Copies only the part common to both services: status, messages and raw text.
        static_cast<RespostaDoServico&>(*this) = enviar;
        return true;
    }
    if (Recibo.isEmpty()) nfe_.falha("Não há recibo de lote a consultar.");

    return nfe_.registrando([&] {
        const TWebServicesConf& conf = nfe_.Configuracoes.WebServices;
        const Autorizador autorizador =
            nfe_.NotasFiscais.Count() ? comunicacao.daChave(nfe_.NotasFiscais[0].Chave()) : comunicacao.doEstado();
        const QByteArray campos = campoXml("tpAmb", codigo(autorizador.ambiente)) + campoXml("nRec", Recibo);
        const Comunicacao::Pedido pedido{LayNfeRetAutorizacao, autorizador, Comunicacao::xmlDoPedido(LayNfeRetAutorizacao, campos)};
        Apuracao apuracao(nfe_, comunicacao, *this);
        // The average time in tMed belongs to the last batch sent and says nothing about another
        // receipt.
        const bool ajusta = conf.AjustaAguardaConsultaRet && Recibo == enviar.Recibo;
        // tMed comes in seconds and can only shorten the wait: 1 against a setting of 5000 waits
        // 1000 ms. The clamp also keeps the product within an int.
        comunicacao.espera(ajusta ? std::min(conf.AguardarConsultaRet, std::clamp(enviar.tMed, 0, 9999) * 1000) : conf.AguardarConsultaRet);

        // Five tries when none are configured, with at least a second between them.
        for (int vez = 0; vez < (conf.Tentativas > 0 ? conf.Tentativas : 5); ++vez) {
            if (vez > 0) comunicacao.espera(std::max(conf.IntervaloTentativas, 1000));
            std::optional<DocumentoXml> resposta;
            try {
                resposta = comunicacao.pergunta(pedido, *this);
            } catch (const EFiscNFeComunicacao&) {
                // With the connection lost, asking by key replaces further polling.
                break;
            }
            if (cStat == cStatLoteProcessado) return apuracao.doLote(resposta->raiz());
            // After these the batch may still be waiting.
            if (cStatServicoParado(cStat) || cStat == cStatConsumoIndevido || cStat == cStatLoteNaoLocalizado) break;
            // Any status left besides "still processing" is a refusal of the receipt or of the
            // batch.
            if (cStat != cStatLoteEmProcessamento) return apuracao.recusaDoRecibo();
        }
        return apuracao.semRespostaDoLote(true);
    });
}

bool WebServicesNFe::Envia(const QString& lote, bool sincrono) {
    const Comunicacao comunicacao(nfe_);
    Enviar.Lote = lote;
    Enviar.Sincrono = sincrono;
    if (!Enviar.Executar()) nfe_.falha(Enviar.codigoEMotivo());
    // Any other status at this point means that the invoices were authorised at once.
    if (Enviar.cStat != cStatLoteRecebido) return true;
    Retorno.Recibo = Enviar.Recibo;
    if (!Retorno.Executar())
        nfe_.falha(Retorno.cStat ? Retorno.codigoEMotivo() : "A SEFAZ processou o lote sem esta nota; envie-a de novo.");
    return true;
}

// Retorno is cleared at each send, so a status there belongs to the current batch and is the later
// word.
const RespostaDoServico& WebServicesNFe::respostaDoEnvio() const {
    return Retorno.cStat > 0 ? static_cast<const RespostaDoServico&>(Retorno) : Enviar;
}

QString chaveCitadaEm(const QString& motivo) {
    // The lookahead consumes nothing, so overlapping runs are tried too: 45 digits in a row give
    // two candidates, and the first that ValidarChave accepts is returned.
    static const QRegularExpression digitos("(?=([0-9]{44}))");
    for (const QRegularExpressionMatch& achado : digitos.globalMatch(motivo))
        if (ValidarChave(achado.captured(1))) return achado.captured(1);
    return {};
}
