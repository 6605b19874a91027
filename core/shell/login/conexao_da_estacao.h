#pragma once

#include "platform/base/ini.h"
#include "platform/database/banco.h"

// [ConfiguracaoLocal] of a settings file: SERVIDOR (empty for the embedded engine), CaminhoBanco, UsuarioBanco (SYSDBA when empty)
// and SenhaBanco, clear or as `protege` gives it. User and password that the file lacks are those of the workstation's file.
// Fails, naming the key, without a path, or with a server and no password.
Conexao conexaoDaEstacao(const QString& arquivo = iniDaEstacao);
Conexao montaConexao(const QString& servidor, const QString& banco, const QString& usuario, const QString& senha);  // of typed values

// Makes that the session's database and connects. When only connecting failed (ErroBanco), its next use tries again.
void conectaAoBanco(const QString& arquivo = iniDaEstacao);

// For back office and issuer: the session's database, which the login is the first to use, and the workstation's register and skin.
void preparaEstacao();

// Program and database must be of one version. Gives what to tell the user; empty when they are. An older database is not brought up
// to date here: other workstations may be working in it. One that was left half made fails.
QString diferencaDeVersao(const QString& programa);

// That, and "versao.txt" must be there and name no newer version: otherwise it says so and gives false.
bool VerificaVersao();
