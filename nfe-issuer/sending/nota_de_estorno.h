#pragma once

#include <QString>

// A copy of an authorised note as an entry that refers to it, with the next number of its series. Gives its code.
int GeraNotaDeEstorno(int codNF, const QString& justificativa);
