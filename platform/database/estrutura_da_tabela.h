#pragma once

#include "banco.h"

// What the numbering triggers of each table say. All are read at once, since there are few.
using Numeradores = QHash<QString, QString>;
Numeradores leNumeradores(Transacao& transacao);

// From the system tables. An unknown table fails.
Estrutura leEstrutura(Transacao& transacao, const QString& tabela, const QString& numeradores);
