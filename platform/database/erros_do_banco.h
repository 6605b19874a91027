/*
 * Declares how an engine exception becomes an ErroBanco, with one function for each place where it
 * arises: a statement, connecting or a service.
 */
#pragma once

#include "banco.h"

namespace Firebird {
// Named only, as a reference to it needs no definition.
class FbException;
}

// The engine's failure in words for the user.
ErroBanco erroDeComando(const Firebird::FbException& falha, const QString& endereco, const QString& comando);
ErroBanco erroDeConexao(const Firebird::FbException& falha, const QString& endereco);
ErroBanco erroDeServico(const Firebird::FbException& falha, const QString& endereco, const QString& oQueFalhou);
ErroBanco erroDeConexaoPerdida(const QString& comando, const QString& motor = {});

QString textoDeArquivoEmUso(const QString& endereco);
QString textoDeArquivoExistente(const QString& endereco);
QString textoDaInstalacaoIncompleta();
