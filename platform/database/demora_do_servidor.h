#pragma once

#include <functional>

// From now on, when a server leaves a call of this thread unanswered for two seconds, `aviso` runs on this thread. It says so, calls
// `espera`, which returns with the answer, and takes its notice away. It must serve no events: the caller is in the middle of its work.
using AvisoDeDemora = std::function<void(const std::function<void()>& espera)>;
void defineAvisoDeDemora(AvisoDeDemora aviso);

void chamaServidor(const std::function<void()>& chamada);  // under that watch, where there is one
