#pragma once

#include "platform/base/tabela.h"

// A file for other programs, in Windows-1252: a line for each row, ended by CR LF, with "|" between the values as a screen shows them.
// There is no heading and no quoting; a "|" or a line break within a value becomes a blank.
QByteArray tabelaEmTexto(const Tabela& tabela);

// Writes "C:\<nome>_<today>.txt" and "C:\Itens_<today>.txt", or both beside the program, and tells the user where they are.
void exportaComItens(const QString& nome, const Tabela& documentos, const Tabela& itens);
