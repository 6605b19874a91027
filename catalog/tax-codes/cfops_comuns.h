#pragma once

#include "platform/base/valor.h"

// The switches of a CFOP that follow the current company's regime.
Linha chavesDoRegime();

// The rows of the built-in list of common CFOPs that the table lacks.
std::vector<Linha> cfopsComunsEmFalta();

// Inserts them, all or none, and tells how many.
int carregaCfopsComuns();
