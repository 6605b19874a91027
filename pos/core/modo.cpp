#include "modo.h"

#include "dm_pdv.h"

namespace pos {

ModoDeAtendimento modoDeAtendimento() {
    if (DM.terminal.hotel()) return ModoDeAtendimento::Hotel;
    return DM.terminal.REST_TIPO == "COMANDA" ? ModoDeAtendimento::Comanda : ModoDeAtendimento::Mesa;
}

const PalavrasDoModo& palavrasDoModo() {
    static const PalavrasDoModo palavras[] = {
        {"Mesa", "Mesas", "da Mesa", "Aberta", "Garçon"},
        {"Comanda", "Comandas", "da Comanda", "Aberta", "Garçon"},
        {"Quarto", "Quartos", "do Quarto", "Aberto", "Atendente"},
    };
    return palavras[int(modoDeAtendimento())];
}

QString doAtendimento(bool delivery) { return delivery ? "do Delivery" : palavrasDoModo().doPonto; }

}  // namespace pos
