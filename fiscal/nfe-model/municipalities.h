#pragma once

// Lookups in the built-in list, the one that a new database gets. A file "FiscIBGE.txt" in the folder (the program's when none is given),
// with one "code;name" a line, takes its place.

#include <QString>

QString ObterNomeMunicipio(int cMun, const QString& pasta = {});                              // empty when unknown
int ObterCodigoMunicipio(const QString& nome, const QString& UF, const QString& pasta = {});  // 0 when unknown; any case or accents
