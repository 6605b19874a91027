#pragma once

#include "platform/database/banco.h"

// Runs the program bvbanco on that database, and gives what it said. Its complaint is thrown.
QByteArray bvbanco(const QString& comando, const Conexao& conexao, const QByteArray& digitado = {});

// As docs/installation.md installs a shop: a new database whose ADM has that password, and the program's folder as its workstation.
// Gives what "estacao" said.
QByteArray instalaLoja(const Conexao& conexao, const QByteArray& senha);
