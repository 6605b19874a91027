#pragma once

#include "banco.h"

// From the system tables. An unknown table fails.
Estrutura leEstrutura(Transacao& transacao, const QString& tabela);
