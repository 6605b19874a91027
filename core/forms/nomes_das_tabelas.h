#pragma once

#include <QString>

// What the shop calls the rows of a table that can hold up a deletion, to follow "em uso em". Empty for any other.
QString nomeDaTabela(const QString& tabela);
