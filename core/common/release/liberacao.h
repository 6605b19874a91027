#pragma once

#include "platform/base/numeros.h"

struct TAuthUser {
    bool AUTORIZADO = false;
    QString USUARIO = {};
    int COD_USUARIO = 0;
};

TAuthUser usuarioDaSessao();  // for what needs no supervisor

// A logged supervisor is authorised at once; anybody else has to call one, who types his name and password.
TAuthUser Autenticar(const QString& operacao);

enum class MotivoDaLiberacao { Credito, Desconto, Peso, Atraso };

// Asks for the company's release password.
bool pedeSenhaDeLiberacao(MotivoDaLiberacao motivo, Currency descontoMaximo = 0);
