#pragma once

#include <chrono>
#include <functional>

#include "clientes_tef.h"
#include "copias_tef.h"
#include "platform/base/erro.h"

struct EsperaDoTEF {
    QString arquivo;
    int segundos = 0;           // left for a status; gone by for an answer, which has no limit
    bool pelaResposta = false;  // else for the status
    bool interrompivel = true;
};

struct TEFInterrompido : Erro {
    TEFInterrompido() : Erro("Operação de TEF interrompida") {}
};

// Card payments through a client that exchanges files. It remembers nothing but what lies in the backup folder, so every operation
// may be repeated after a failure or a power cut.
class TFiscTEFD {
public:
    TFiscTEFD(ClienteTEF cliente, const QString& pastaDeCopias) : cliente_(std::move(cliente)), copias_(pastaDeCopias) {}

    std::chrono::milliseconds esperaDoStatus{7000};
    std::function<bool(const EsperaDoTEF&)> OnAguardaResp = [](auto&) { return true; };  // again and again; false interrupts
    std::function<void(const TransacaoTEF&)> OnImprimeVia = [](auto&) {};
    std::function<void(const TransacaoTEF&)> OnCancelada = [](auto&) {};

    std::vector<TransacaoTEF> RespostasPendentes() const { return copias_.todas(); }
    bool haRespostaPorLer() const;

    // CRT, CHQ or ADM; what was approved before is confirmed first. Gives the approved transaction. Anything else is an Erro for
    // the cashier, and leaves what may have been approved to CancelarTransacoesPendentes.
    TransacaoTEF pede(const MensagemTEF& pedido, int venda, int forma);

    void imprime(TransacaoTEF& transacao);  // its voucher, unless that was done
    void confirma(TransacaoTEF transacao);  // and forgets it
    void desiste(TransacaoTEF transacao);   // only notes it

    // Undoes all that was given up or never accepted, an answer still lying in the folder too.
    void CancelarTransacoesPendentes();

private:
    void Inicializar();
    bool envia(MensagemTEF pedido, qint64 numero);
    void exigeEnvio(const MensagemTEF& pedido, qint64 numero);
    void aguarda(EsperaDoTEF espera);
    MensagemTEF aguardaResposta();
    void guardaResposta(const MensagemTEF& resposta);
    void confere(const MensagemTEF& resposta, const TransacaoTEF& pedida) const;
    TransacaoTEF transaciona(TransacaoTEF transacao);

    void CNF(TransacaoTEF& transacao);
    void desfazNaoConfirmadas();
    void CNC(const TransacaoTEF& original);
    void concluiEstorno(TransacaoTEF estorno);

    ClienteTEF cliente_;
    CopiasTEF copias_;
    bool confirmando_ = false;  // the sale stands: keys are left alone, for the next one
};

QString dadosDaTransacao(const TransacaoTEF& transacao);  // network, NSU and amount, a line each
