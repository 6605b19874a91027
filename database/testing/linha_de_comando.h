#pragma once

#include "platform/database/banco.h"

// Runs the program bvbanco on that database, and gives what it said. Its complaint is thrown.
QByteArray bvbanco(const QString& comando, const Conexao& conexao, const QByteArray& digitado = {});
