/*
 * Runs a call on a pool thread while its caller waits, so that a notice can appear; without a
 * notice the call runs in place.
 */
#include "demora_do_servidor.h"

#include <QThreadPool>
#include <future>

namespace {
thread_local AvisoDeDemora avisoDaThread;
}

void defineAvisoDeDemora(AvisoDeDemora aviso) { avisoDaThread = std::move(aviso); }

void chamaServidor(const std::function<void()>& chamada) {
    if (!avisoDaThread) return chamada();
    static QThreadPool chamadas;  // of its own: searches in the background may hold up the general one
    const auto tarefa = std::make_shared<std::packaged_task<void()>>(std::cref(chamada));
    std::future<void> resposta = tarefa->get_future();
    chamadas.start([tarefa] { (*tarefa)(); });
    if (resposta.wait_for(std::chrono::seconds(2)) == std::future_status::timeout) avisoDaThread([&] { resposta.wait(); });
    // Throws here what the call threw on the pool thread.
    resposta.get();
}
