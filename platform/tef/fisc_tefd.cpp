/*
 * Talks to a card client through request, status and answer files and keeps a backup of each
 * transaction in step with it. pede clears what earlier runs left, then transaciona saves the
 * request, sends it, stores the answer and checks it. confirma settles a transaction with a CNF,
 * while desiste marks it to be undone, by desfazNaoConfirmadas with an NCN or, once it is final,
 * by a CNC for a card. The phase saved in copias_ lets CancelarTransacoesPendentes finish the work
 * after a restart.
 */
#include "fisc_tefd.h"

#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QFile>
#include <QScopedValueRollback>
#include <QThread>

#include "platform/base/arquivos_em_uso.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "platform/files/programas.h"

using enum MensagemTEF::Campo;

namespace {

constexpr int pausaMs = 20;
constexpr int paraTerminarDeEscreverMs = 2000;  // not every client renames its answer into place
constexpr char semResposta[] = "TEF não responde";

struct TEFRecusou : Erro {
    using Erro::Erro;
};

// Empty while it is missing, or locked by the client that writes it.
MensagemTEF leSePuder(const QString& arquivo) {
    QFile local(caminho(arquivo));
    return local.open(QIODevice::ReadOnly) ? MensagemTEF::de(local.readAll()) : MensagemTEF();
}

MensagemTEF finalizacao(const char* comando, const TransacaoTEF& transacao) {
    return MensagemTEF(comando).copia(transacao.campos, {Documento, Rede, NSU, Finalizacao});
}

// One that asks for no confirmation is final as it stands.
TransacaoTEF::Fase faseDaAprovada(const MensagemTEF& resposta) {
    // Fewer receipt lines than announced, such as 12 of 20, mean a cut answer: it stays Aprovada
    // and can still be undone, whether or not it asks for confirmation.
    const bool incompleta = !resposta.inteira() || resposta[LinhasDoComprovante].toInt() > resposta.comprovante().size();
    return incompleta || resposta.pedeConfirmacao() ? TransacaoTEF::Aprovada : TransacaoTEF::Confirmada;
}

}  // namespace

QString dadosDaTransacao(const TransacaoTEF& transacao) {
    const MensagemTEF& campos = transacao.campos;
    return "Rede: " + campos[Rede] + "\nNSU: " + campos[NSU] + "\nValor: " + campos.valor().formata();
}

bool TFiscTEFD::haRespostaPorLer() const { return existeArquivo(cliente_.resposta); }

void TFiscTEFD::aguarda(EsperaDoTEF espera) {
    espera.interrompivel = espera.pelaResposta || !confirmando_;  // only a status has a time limit
    if (!OnAguardaResp(espera) && espera.interrompivel) {
        // Taken back first, so that the client does not act on a request the caller has given up.
        apagaArquivoDoTEF(cliente_.pedido);
        throw TEFInterrompido();
    }
    QThread::msleep(pausaMs);
}

// False when no status came in time; the request is then taken back.
bool TFiscTEFD::envia(MensagemTEF pedido, qint64 numero) {
    apagaArquivoDoTEF(cliente_.status);
    // QFile::rename does not overwrite, so an old request has to be out of the way. The new one is
    // written under another name first, and the client finds it only when it is whole.
    apagaArquivoDoTEF(cliente_.pedido);
    gravaArquivo(cliente_.temporario, pedido.poe(Numero, QString::number(numero)).arquivo());
    if (!insiste([&] { return QFile::rename(caminho(cliente_.temporario), caminho(cliente_.pedido)); }))
        throw Erro("Não foi possível gravar o arquivo " + caminho(cliente_.pedido));

    for (const QDeadlineTimer prazo(esperaDoStatus);;) {
        // Read before the status is looked at, so one more look follows the deadline and a status
        // that came during the pause still counts.
        const bool ultimaVez = prazo.hasExpired();
        if (leSePuder(cliente_.status)[Numero].toLongLong() == numero) {
            QFile::remove(caminho(cliente_.status));
            return true;
        }
        if (ultimaVez) {
            apagaArquivoDoTEF(cliente_.pedido);
            return false;
        }
        aguarda({.arquivo = cliente_.status, .segundos = int((prazo.remainingTime() + 999) / 1000)});
    }
}

void TFiscTEFD::exigeEnvio(const MensagemTEF& pedido, qint64 numero) {
    if (!envia(pedido, numero)) throw Erro(semResposta);
}

// A client serves one request at a time: once it has answered this one, the answer to any earlier one lies in the folder.
void TFiscTEFD::Inicializar() {
    if (!envia(MensagemTEF("ATV"), copias_.proximoNumero())) {
        if (cliente_.programa.isEmpty() || !existeArquivo(cliente_.programa)) throw Erro(semResposta);
        iniciaPrograma(caminho(cliente_.programa));
        exigeEnvio(MensagemTEF("ATV"), copias_.proximoNumero());
    }
    if (haRespostaPorLer()) guardaResposta(aguardaResposta());
}

MensagemTEF TFiscTEFD::aguardaResposta() {
    QElapsedTimer decorrido;
    decorrido.start();
    // The two seconds start when the answer file appears; until then the timer is wound back on
    // each turn. An answer still cut or locked after that is returned as it is, so callers must
    // expect an incomplete one.
    for (QDeadlineTimer escrita(paraTerminarDeEscreverMs);;) {
        if (!haRespostaPorLer())
            escrita.setRemainingTime(paraTerminarDeEscreverMs);
        else if (const MensagemTEF resposta = leSePuder(cliente_.resposta); resposta.inteira() || escrita.hasExpired())
            return resposta;
        aguarda({.arquivo = cliente_.resposta, .segundos = int(decorrido.elapsed() / 1000), .pelaResposta = true});
    }
}

// Whatever it approves goes to the backup folder, as something to undo, before the answer is deleted.
void TFiscTEFD::guardaResposta(const MensagemTEF& resposta) {
    const std::vector<TransacaoTEF> todas = copias_.todas();
    const auto pedida = std::ranges::find(todas, resposta[Numero].toLongLong(), &TransacaoTEF::numero);
    const bool conhecida = pedida != todas.end();
    // vale stays false here. An approval with no backup gets a new number; one already past Pedida
    // is left as it is, so reading the same answer twice does not set it back.
    if (resposta.aprovada() && (!conhecida || pedida->fase == TransacaoTEF::Pedida)) {
        TransacaoTEF transacao = conhecida ? *pedida : TransacaoTEF{.numero = copias_.proximoNumero()};
        transacao.campos.junta(resposta);
        transacao.fase = faseDaAprovada(resposta);
        copias_.grava(transacao);
    } else if (conhecida && pedida->fase == TransacaoTEF::Pedida && resposta.inteira() && !resposta[Resultado].isEmpty()) {
        // A whole answer with a result that is not an approval leaves nothing to undo. A cut one
        // keeps the request as Pedida, and an NCN follows later.
        copias_.apaga(pedida->numero);
    }
    apagaArquivoDoTEF(cliente_.resposta);
}

void TFiscTEFD::confere(const MensagemTEF& resposta, const TransacaoTEF& pedida) const {
    const auto exige = [this](bool certo, int campo) {
        if (!certo) throw Erro("Inconsistência no campo " + comZeros(campo, 3) + " do arquivo " + cliente_.resposta + " gerado pelo TEF");
    };
    exige(resposta.inteira(), Fim);
    exige(resposta[Numero].toLongLong() == pedida.numero, Numero);
    exige(resposta[Comando] == pedida.campos[Comando], Comando);
    exige(!resposta[Resultado].isEmpty(), Resultado);
    // Its own type lets CNC tell a refusal from other errors. The checks above come first, so that
    // it is a refusal of this very request.
    if (!resposta.aprovada()) throw TEFRecusou(resposta[Texto].isEmpty() ? "Transação não autorizada" : resposta[Texto]);
    exige(resposta[LinhasDoComprovante].toInt() == resposta.comprovante().size(), LinhasDoComprovante);

    const bool cobra = resposta[Comando] == u"CRT" || (resposta[Comando] == u"CHQ" && !resposta[Centavos].isEmpty());
    if (!cobra) return;
    exige(resposta.valor() > 0, Centavos);
    // More than asked passes; with less, the saved approval keeps vale false and is undone later.
    if (resposta.valor() < pedida.campos.valor())
        throw Erro("O TEF aprovou " + resposta.valor().formata() + ", menos que o valor pedido, " + pedida.campos.valor().formata() + '.');
}

TransacaoTEF TFiscTEFD::transaciona(TransacaoTEF transacao) {
    for (TransacaoTEF& anterior : copias_.todas())
        if (anterior.vale) CNF(anterior);

    transacao.numero = copias_.proximoNumero();
    // Saved as Pedida before it is sent: if the program stops now, the next run finds it and sends
    // an NCN.
    copias_.grava(transacao);
    exigeEnvio(transacao.campos, transacao.numero);
    const MensagemTEF resposta = aguardaResposta();
    guardaResposta(resposta);
    confere(resposta, transacao);

    transacao.campos.junta(resposta);
    transacao.fase = faseDaAprovada(resposta);
    // From here on the transaction counts; a throw before this line leaves it to be undone.
    transacao.vale = true;
    copias_.grava(transacao);
    return transacao;
}

TransacaoTEF TFiscTEFD::pede(const MensagemTEF& pedido, int venda, int forma) {
    Inicializar();
    desfazNaoConfirmadas();
    return transaciona({.campos = pedido, .venda = venda, .forma = forma});
}

// Noted first: after a power cut it may be confirmed or not, and is then confirmed once more.
void TFiscTEFD::CNF(TransacaoTEF& transacao) {
    if (transacao.fase == TransacaoTEF::Confirmada) return;
    // Restored also when a throw leaves the method. While it is set, aguarda does not let a wait
    // for a status be broken off.
    const QScopedValueRollback emCurso(confirmando_, true);
    const bool jaTentada = std::exchange(transacao.fase, TransacaoTEF::EmConfirmacao) == TransacaoTEF::EmConfirmacao;
    if (!jaTentada) copias_.grava(transacao);
    // Without a status this throws with EmConfirmacao saved, a phase that desfazNaoConfirmadas
    // skips, since the client may have confirmed.
    exigeEnvio(finalizacao("CNF", transacao), copias_.proximoNumero());
    transacao.fase = TransacaoTEF::Confirmada;
    copias_.grava(transacao);
}

void TFiscTEFD::imprime(TransacaoTEF& transacao) {
    if (transacao.impressa) return;
    // Printed before it is marked: a stop in between prints it twice rather than not at all.
    OnImprimeVia(transacao);
    transacao.impressa = true;
    copias_.grava(transacao);
}

void TFiscTEFD::confirma(TransacaoTEF transacao) {
    const QScopedValueRollback emCurso(confirmando_, true);
    if (transacao.fase != TransacaoTEF::Confirmada) Inicializar();
    CNF(transacao);
    copias_.apaga(transacao.numero);
}

void TFiscTEFD::desiste(TransacaoTEF transacao) {
    transacao.vale = false;
    copias_.grava(transacao);
}

// Of a request without an answer only the document is known. A client that is there and passes over such an NCN holds nothing of it.
void TFiscTEFD::desfazNaoConfirmadas() {
    for (const TransacaoTEF& transacao : copias_.todas()) {
        if (transacao.vale || transacao.fase > TransacaoTEF::Aprovada) continue;
        const bool aprovada = transacao.fase == TransacaoTEF::Aprovada;
        if (!envia(finalizacao("NCN", transacao), copias_.proximoNumero()) && aprovada) throw Erro(semResposta);
        copias_.apaga(transacao.numero);
        if (aprovada && !transacao.estorna) OnCancelada(transacao);
    }
}

void TFiscTEFD::CancelarTransacoesPendentes() {
    const auto porDesfazer = [](const TransacaoTEF& transacao) { return !transacao.vale || transacao.estorna; };
    if (!haRespostaPorLer() && std::ranges::none_of(copias_.todas(), porDesfazer)) return;
    Inicializar();
    desfazNaoConfirmadas();
    // Started cancellations come first and delete their originals; the folder is then read again,
    // so that those sales are not cancelled a second time.
    for (const TransacaoTEF& transacao : copias_.todas())
        if (transacao.estorna) concluiEstorno(transacao);
    for (TransacaoTEF& transacao : copias_.todas()) {
        if (transacao.vale) continue;
        // What is left can no longer be undone with an NCN, so it is confirmed to the end and a
        // card sale is then cancelled by a CNC.
        CNF(transacao);
        transacao.campos[Comando] == u"CRT" ? CNC(transacao) : copias_.apaga(transacao.numero);  // only a card has taken money
    }
}

void TFiscTEFD::CNC(const TransacaoTEF& original) {
    const MensagemTEF pedido = MensagemTEF("CNC").copia(original.campos, {Centavos, Rede, NSU, Data, Hora});
    try {
        concluiEstorno(transaciona({.campos = pedido, .venda = original.venda, .estorna = original.numero}));
    } catch (const TEFRecusou& recusa) {
        copias_.apaga(original.numero);  // asking again would be refused again, for ever
        throw Erro(
            recusa.texto() + "\nO cartão continua cobrado. Cancele esta transação no programa do TEF:\n" + dadosDaTransacao(original));
    }
}

void TFiscTEFD::concluiEstorno(TransacaoTEF estorno) {
    imprime(estorno);
    CNF(estorno);
    const std::vector<TransacaoTEF> todas = copias_.todas();
    const auto original = std::ranges::find(todas, estorno.estorna, &TransacaoTEF::numero);
    // The original goes first: if the program stops between the two, the cancellation is still
    // there to be finished, and then finds no original to report.
    copias_.apaga(estorno.estorna);
    copias_.apaga(estorno.numero);
    if (original != todas.end()) OnCancelada(*original);
}
