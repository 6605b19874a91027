#pragma once

#include "platform/database/banco.h"

// The product registry as text, for another database: "TABELA;value;value;" on each line, with the columns of TABELAS_CAMPOS.
using AndamentoDaTroca = std::function<void(const QString& tabela, const QString& chave)>;
QByteArray exportaCadastros(Transacao& t, const AndamentoDaTroca& andamento);

// Inserts or updates each line, and commits now and then. Gives a message for each one that wrote nothing, with its number and the reason.
QStringList importaCadastros(const QByteArray& arquivo, const AndamentoDaTroca& andamento);

QByteArray produtosParaOColetor(Transacao& t);
