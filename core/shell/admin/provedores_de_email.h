#pragma once

#include <QString>

struct ServidorDeEnvio {
    QString servidor;  // empty where the address is of no well-known provider
    int porta = 587;
};

ServidorDeEnvio servidorDoEndereco(const QString& email);
