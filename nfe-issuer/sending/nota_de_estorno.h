#pragma once

#include "platform/base/valor.h"

void exigeEstornavel(const Linha& nota);  // authorised, and not undone by a cancellation

// A copy of an authorised note as an entry that refers to it, with the next number of its series. Gives its code.
int GeraNotaDeEstorno(int codNF, const QString& justificativa);
