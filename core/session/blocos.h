#pragma once

#include "platform/database/banco.h"

// A register that sells a product waits for whoever has changed it. So long work is written in blocks, each committed by itself: at most
// 1,000 items, and 0.2 s. `alguns` writes from that item on, at least one, and says how many; it may be asked for the same ones again.
// A failure says how many are stored, and the user begins again: what is written twice must be as good as written once.
using AndamentoDosBlocos = std::function<void(int feitos, int total)>;
void escreveEmBlocos(int total, const std::function<int(Transacao&, int primeiro)>& alguns, const AndamentoDosBlocos& andamento = {});

// One statement for each of these rows; see EscritaEmMassa. They go in the order of their first column, the key, so that two stations
// that change the same rows never hold each other up.
struct MudancaEmMassa {
    QString tabela, comando;
    std::vector<Linha> linhas;
    Linha comuns = {};

    void escreve(const AndamentoDosBlocos& andamento = {}) const;
};
