#pragma once

#include "platform/base/numeros.h"

struct Pesagem {
    enum Codigo { Pesou = 1, NadaLido = 0, Instavel = -1, Negativo = -2, Sobrepeso = -10 };
    Currency peso;  // kilograms; above 0 only with Pesou
    Codigo codigo = NadaLido;
};

// A checkout scale. The port is open only during a call, so that any thread may make it: aguarda([&] { return balanca.le(); }).
struct Balanca {
    int protocolo = 0;  // 1 Filizola, 2 Toledo, 3 Toledo2180
    QString porta;
    int velocidade = 9600;

    void ativa() const;  // fails for a protocol that is not supported or a port that does not open
    Pesagem le(int limiteMs = 1000) const;
};
