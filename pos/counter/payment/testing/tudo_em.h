#pragma once

#include "core/forms/testing/usuario.h"
#include "pos/counter/payment/UFechaVenda.h"

// In the payment window: all that is due goes to the method of that name, and the sale is closed.
inline void tudoEm(Usuario& u, const QString& descricao) {
    const pos::Formas& formas = dynamic_cast<pos::TFrmFechaVenda&>(*u.janela()).formas();
    for (size_t i = 0; i < formas.size(); ++i) u.tecla(Key_Up);
    for (size_t i = 0; formas.at(i).DESCRICAO != descricao; ++i) u.tecla(Key_Down);
    u.tecla(Key_F6), u.tecla(Key_F5);
}
