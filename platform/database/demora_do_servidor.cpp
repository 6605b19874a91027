#include "demora_do_servidor.h"

#include <future>

namespace {
thread_local AvisoDeDemora avisoDaThread;
}

void defineAvisoDeDemora(AvisoDeDemora aviso) { avisoDaThread = std::move(aviso); }

void chamaServidor(const std::function<void()>& chamada) {
    if (!avisoDaThread) return chamada();
    std::future<void> resposta = std::async(std::launch::async, std::cref(chamada));
    if (resposta.wait_for(std::chrono::seconds(2)) == std::future_status::timeout) avisoDaThread([&] { resposta.wait(); });
    resposta.get();
}
