#pragma once

#include "platform/database/banco.h"

// Changes the row only while it still holds the values that the screen showed (a NULL among them asks for NULL), and refuses otherwise:
// of two stations that settle or cancel the same thing, the second is told, and its transaction is undone.
void alteraSeComoListado(Transacao& t, const QString& tabela, const Linha& chave, const Linha& comoListado, const Linha& valores);

// Whether another station has deleted the row already. Whoever deletes it from a list must not be refused over that: the list is read
// again, the cursor stands on another row, and his next try would take that one.
bool jaExcluido(Transacao& t, const QString& tabela, const Linha& chave);
