#pragma once

#include <QStringList>

// Tests use tools that only the machine has, also those that run in Wine: there the machine sees our files under other names.
QString nomeNaMaquina(const QString& arquivo);

// What a shell script of the machine prints, its arguments as "$1" and so on. One that fails throws.
QByteArray saidaDaMaquina(const QString& roteiro, const QStringList& argumentos);
