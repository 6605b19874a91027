#pragma once

#include <QString>

// The partners that reach the demonstration shop through files in its station.

// An invoice of supplier 2: its file in "xml-do-fornecedor", and in the authority's stand-in under the key that names the file.
void recebeNotaDoFornecedor(const QString& sefaz);

// The bank answers each new file of "Boletos/Remessas" in "Boletos/Retornos": the first title is paid, the others are confirmed.
void respondeRemessas();
