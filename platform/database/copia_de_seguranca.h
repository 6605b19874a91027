#pragma once

#include "banco.h"

// The engine's backup and restore, with a server or embedded. Both take long and return when all is done, so they belong on a worker;
// the engine's lines reach `andamento` on that thread as they come. Every failure is an ErroBanco.
using AndamentoDaCopia = std::function<void(const QString& linha)>;

// `arquivo` is a path of this machine, and replaces one that is there. Nobody need be disconnected. A server sends the backup without its
// lines: `andamento` is told how much has come ("50 MB"), and a failure leaves no file.
void copiaBanco(const Conexao& origem, const QString& arquivo, const AndamentoDaCopia& andamento = {});

// `arquivo` is a path of this machine, and is sent piece by piece. Replacing is refused while anybody is attached (`Bloqueado`).
// Once it has begun the former database is gone, even if the backup proves to be cut: restore it into a new database first.
// A restore that fails may leave half a database, whose MON$SHUTDOWN_MODE is not 0.
enum class Restauracao { BancoNovo, Substitui };
void restauraBanco(const Conexao& destino, const QString& arquivo, Restauracao como, const AndamentoDaCopia& andamento = {});

void apagaBanco(const Conexao& conexao);  // also one that is half restored

// Another database of the same server, with the same user; `arquivo` is a path of the server's disk.
Conexao noMesmoServidor(Conexao conexao, const QString& arquivo);
