#pragma once

#include "platform/base/valor.h"

// A `carta` is a row of NOTA_FISCAL_CCE.
bool cartaEnviada(const Linha& carta);

// Fails unless it is authorised; then it replaces the note's other letters, and is printed.
void EnviarCCe(int codigo);
void ImprimeCCe(int codigo);

// Its PDF, written anew, and its XML; none while this station lacks the XML.
QStringList arquivosDaCarta(int codigo);
