#pragma once

#include "platform/database/banco.h"

// Writes a stored note into the book of exits or of entries, in place of its former record, when its company keeps the books here.
void GerarSintegra(Transacao& t, int codigoDaNota);
