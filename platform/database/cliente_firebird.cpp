#include "cliente_firebird.h"

#include "motor_embutido.h"

Firebird::IMaster* clienteFirebird() {
    static Firebird::IMaster* const cliente = (preparaMotorEmbutido(), Firebird::fb_get_master_interface());
    return cliente;
}
