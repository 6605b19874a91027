#pragma once

#include <QDeadlineTimer>
#include <QScopeGuard>

#include "platform/base/tarefas.h"
#include "platform/controls/entrada_pendente.h"
#include "tenta_escrever.h"

// For work inside `aguarda`: says in the window's status line how far it is. Ten times a second at most, for painting every step would
// take longer than the work.
class AndamentoNaTela {
public:
    explicit AndamentoNaTela(TForm& janela) : janela_(&janela) {}

    void operator()(const QString& passo) {
        if (!proximo_.hasExpired()) return;
        naTela(janela_, [&] { janela_->anuncia(passo); });
        proximo_.setRemainingTime(100);
    }
    void operator()(int feitos, int total) { (*this)(QString("Gravados: %1 de %2").arg(feitos).arg(total)); }

private:
    QPointer<TForm> janela_;
    QDeadlineTimer proximo_{0};
};

// For work that may last: the window goes on repainting, and what was pressed meanwhile is dropped, for it would answer the next question.
// What the work needs of the window's fields is taken before.
inline void trabalhaAoFundo(const std::function<void()>& trabalho) {
    const auto aoFim = qScopeGuard(descartaEntradaPendente);
    aguarda(trabalho);
}

// As tentaEscrever, but so.
inline bool tentaEscreverAoFundo(TForm& janela, const QString& erro, const std::function<void(Transacao&)>& trabalho) {
    return janela.acao([&] { comErro(erro, [&] { trabalhaAoFundo([&] { escreve(trabalho); }); }); });
}
