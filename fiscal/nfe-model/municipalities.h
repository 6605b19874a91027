#pragma once

// Lookups in "FiscIBGE.txt" of a folder (the program's when none is given): one "code;name" a line. Without the file nothing is found.

#include <QString>

QString ObterNomeMunicipio(int cMun, const QString& pasta = {});                              // empty when unknown
int ObterCodigoMunicipio(const QString& nome, const QString& UF, const QString& pasta = {});  // 0 when unknown; any case or accents
