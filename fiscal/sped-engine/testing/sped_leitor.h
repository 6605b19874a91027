#pragma once

#include <QStringList>

// Reads a finished file as the tax authority would, knowing nothing of how it was written.

QStringList linhasDe(const QString& arquivo);

// Line ends, delimiters, the count of each block, and all of block 9.
QStringList defeitosDeContagem(const QString& arquivo);

// Against a table of record:parent:fields: each line has its number of fields, its parent above it, and its place among its siblings.
QStringList defeitosDeLeiaute(const QString& arquivo, const QString& tabela);

QStringList tiposAusentes(const QString& arquivo, const QString& tabela);
