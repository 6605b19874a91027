#pragma once

#include <QSemaphore>
#include <QThread>

#include "platform/database/banco.h"

namespace pos {

Linha estaEstacao();  // as CAIXA names who uses a register: USO_MAQUINA, USO_PASTA

// The session's register, held by this program for as long as this lives. It has a connection of its own, idle but for a sign of life
// every few seconds: no transaction stays open, and a busy window gives the register up to nobody.
class PosseDoCaixa {
public:
    PosseDoCaixa();  // refuses, naming the machine, while another workstation has it
    ~PosseDoCaixa();

    const Linha estacao = estaEstacao();

private:
    void ocupa(Transacao::Bloqueios bloqueios);
    void renova() noexcept;

    Banco banco_;
    const int empresa_, caixa_;
    QSemaphore fim_;
    std::unique_ptr<QThread> vigia_;
};

}  // namespace pos
