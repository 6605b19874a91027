#pragma once

#include <QString>

inline constexpr char iniDaEstacao[] = "radiduzidav.ini";

// Plain Windows INI files, read anew at each call. A name without folder lies in the program's folder.
QString LeIni(const QString& arquivo, const QString& secao, const QString& chave, const QString& padrao = "");
void GravaIni(const QString& arquivo, const QString& secao, const QString& chave, const QString& valor);
