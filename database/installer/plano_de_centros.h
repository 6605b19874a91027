#pragma once

#include "platform/database/banco.h"

// Adds the accounts of the default chart whose numbers are missing, after the highest code. What is there stays as it is.
void completaPlanoDeCentros(Transacao& t);
