#pragma once

#include "platform/base/valor.h"

// The rows of the built-in list of common CFOPs that the table lacks, with the switches of the current company's regime.
std::vector<Linha> cfopsComunsEmFalta();

// Inserts them, all or none, and tells how many.
int carregaCfopsComuns();
