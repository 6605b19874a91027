/*
 * Prepares the embedded engine once before fetching Firebird's master interface, and restores the
 * default handling of two signals.
 */
#include "cliente_firebird.h"

#include <csignal>

#include "motor_embutido.h"

Firebird::IMaster* clienteFirebird() {
    static Firebird::IMaster* const cliente = (preparaMotorEmbutido(), Firebird::fb_get_master_interface());
    return cliente;
}

void devolveOsSinais() {
    std::signal(SIGINT, SIG_DFL);
    std::signal(SIGTERM, SIG_DFL);
}
