#include "atualiza_mesas.h"

#include <QApplication>

#include "pos/core/dm_pdv.h"

using namespace std::chrono_literals;

namespace pos {

static constexpr std::chrono::milliseconds intervalo = 500ms, paciencia = 10s;

static Ladrilho::Figura figuraDe(const Ponto& ponto) {
    if (ponto.juntado) return ponto.delivery ? Ladrilho::Livre : Ladrilho::Junto;
    switch (ponto.status) {
        case StatusDaConta::Aberta:
            return Ladrilho::Aberto;
        case StatusDaConta::Juntada:
            return Ladrilho::Junto;
        case StatusDaConta::EmLimpeza:
            return Ladrilho::EmLimpeza;
        case StatusDaConta::EmEntrega:
            return Ladrilho::EmEntrega;
        default:
            return Ladrilho::Livre;
    }
}

std::vector<Ladrilho> ladrilhosDe(const std::vector<Ponto>& pontos, bool delivery, bool hotel) {
    const bool quarto = hotel && !delivery;
    std::vector<Ladrilho> ladrilhos;
    for (const Ponto& ponto : pontos)
        if (ponto.delivery == delivery)
            ladrilhos.push_back({ponto.COD, ponto.numero(), quarto, quarto ? ponto.NOME_PRO : QString(), figuraDe(ponto)});
    return ladrilhos;
}

TAtualizaMesas::TAtualizaMesas(QWidget* janela) : janela_(*janela), pausa_(janela) {
    pausa_.setSingleShot(true);
    pausa_.callOnTimeout([this] { vence(); });
}

void TAtualizaMesas::vence() {
    if (leitura_.valid()) return aoFalhar(Erro("O servidor demora a responder"));
    const QWidget* naFrente = QApplication::activeModalWidget();
    if (naFrente && naFrente != &janela_) return pausa_.start(intervalo);
    agora();
}

void TAtualizaMesas::agora() {
    deNovo_ = leitura_.valid();
    if (deNovo_) return;
    leitura_ = aoFundo_.le({consultaDosPontos(DM.terminal.hotel(), legenda), {}});
    pausa_.start(paciencia);
}

void TAtualizaMesas::entrega() {
    if (!leitura_.valid() || leitura_.wait_for(0s) != std::future_status::ready) return;  // only the connection was made
    if (deNovo_) {
        leitura_ = {};
        return agora();
    }
    pausa_.start(intervalo);
    try {
        aoLer(pontosDe(leitura_.get()));
    } catch (const Erro& erro) {
        aoFalhar(erro);
    }
}

}  // namespace pos
