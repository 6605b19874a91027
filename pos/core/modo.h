#pragma once

#include <QString>

namespace pos {

// What the company serves: PARAMETROS.REST_TIPO as the terminal last read it. None counts as tables.
enum class ModoDeAtendimento { Mesa, Comanda, Hotel };
ModoDeAtendimento modoDeAtendimento();

struct PalavrasDoModo {
    QString ponto;    // "Mesa", "Comanda", "Quarto"
    QString pontos;   // "Mesas", "Comandas", "Quartos"
    QString doPonto;  // "da Mesa", "da Comanda", "do Quarto"
    QString aberto;   // "Aberta", "Aberta", "Aberto"
    QString garcom;   // "Garçon", "Garçon", "Atendente"
};
const PalavrasDoModo& palavrasDoModo();

QString doAtendimento(bool delivery);  // "do Delivery", or the mode's "da Mesa"

}  // namespace pos
