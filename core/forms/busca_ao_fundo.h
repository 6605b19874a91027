#pragma once

#include <QObject>
#include <future>

#include "platform/database/banco.h"

// Reads for one window, on another thread and an attachment of its own. Only the latest request counts: it breaks off the one before.
// Nothing but largaConexoes() waits for the database, not even the destructor.
class BuscaAoFundo {
public:
    struct Pedido {
        QString sql;
        Linha valores;
        bool operator==(const Pedido&) const = default;
    };

    explicit BuscaAoFundo(std::function<void()> aoTerminar);  // called on the window's thread, also for a request that was dropped
    ~BuscaAoFundo();

    void conecta();  // ahead of the first request
    std::future<Tabela> le(Pedido pedido);
    void desiste();

    // Before a restore: every search is broken off, also those of closed windows, and no attachment of theirs is left on return.
    static void largaConexoes();

private:
    struct Fila;
    QObject destinatario_;
    std::shared_ptr<Fila> fila_;
};
