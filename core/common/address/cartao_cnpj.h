#pragma once

#include "platform/base/valor.h"

// Reads the register's "Comprovante de Inscrição e de Situação Cadastral" of that company, in which each value stands below its caption.
// Gives Tipo, Razao, Fantasia, Endereco, Numero, Complemento, Bairro, Cidade, UF, CEP, Situacao and Abertura.
// Fails when the text is no such card, or another company's.
Linha leCartaoCnpj(const QString& texto, const QString& cnpj, bool removeEspacosDuplos);

QString textoDaPagina(QString html);  // a line for each cell, as a browser copies it
