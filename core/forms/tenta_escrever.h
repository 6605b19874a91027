#pragma once

#include "telas.h"

// One transaction whose failure or refusal is shown at once, the former under `erro`. The caller goes on either way, mostly to read its
// list again: the cause may be another station's work. True when it was stored.
inline bool tentaEscrever(TForm& janela, const QString& erro, const std::function<void(Transacao&)>& trabalho) {
    return janela.acao([&] { comErro(erro, [&] { escreve(trabalho); }); });
}
