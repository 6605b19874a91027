#pragma once

#include <QStringList>

// Reads a finished file as the tax authority would, knowing nothing of how it was written.

// All that the validator would refuse: frame, layout and the rules between records. Each begins with the code of its rule, if it has one.
// Not judged, because the system does not supply them: the key of a third party's NF-e, the records that ST, an interstate consumer sale or
// an industry ask for, February's inventory, whether a PIS code fits its rate, and whether an account is analytic.
QStringList defeitosDaEFD(const QString& arquivo);
QStringList defeitosDaEFDContribuicoes(const QString& arquivo);

QStringList linhasDe(const QString& arquivo);  // without a signature at the end

// Line ends, delimiters, the count of each block, and all of block 9.
QStringList defeitosDeContagem(const QString& arquivo);

// Against a table of record:parent:fields: each line has its number of fields, its parent above it, and its place among its siblings.
QStringList defeitosDeLeiaute(const QString& arquivo, const QString& tabela);

QStringList tiposAusentes(const QString& arquivo, const QString& tabela);
