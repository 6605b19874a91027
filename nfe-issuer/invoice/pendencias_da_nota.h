#pragma once

#include "nota_fiscal.h"
#include "platform/database/banco.h"

// What the authority would reject, and where the clerk mends it.
struct PendenciaDaNota {
    enum Onde { Destinatario, Modelo, Serie, Numero, Saida, Referencias, Produto, Cfop };
    Onde onde;
    QString texto;
    int item = 0;  // its ORDEM
};

inline constexpr char faltaChaveDevolvida[] = "Informe a chave da nota que está sendo devolvida.";

std::vector<PendenciaDaNota> pendenciasDaNota(Transacao& t, int codigo);  // of a stored note, before it is sent

QString recusaDoNumero(Transacao& t, const Linha& cabecalho);  // empty while no other note of the series has it
