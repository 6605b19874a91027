#pragma once

#include <optional>

#include "platform/database/banco.h"
#include "platform/testing/maquina.h"

// A private Firebird server on a free port of this machine, with users of its own. It is no system service, and ends with the test.
class ServidorDeTeste {
public:
    ServidorDeTeste();  // running on return

    // Address, user and password of that file; a name without folder lies in the server's own.
    Conexao conexao(const QString& arquivo) const;

    void derruba();  // as a power cut would
    void inicia();   // again, on the same port

private:
    void configura();
    void criaUsuario();
    bool tentaIniciar();

    QTemporaryDir pasta_;
    QString senha_;
    quint16 porta_ = 0;
    std::optional<ProgramaDaMaquina> processo_;
};
