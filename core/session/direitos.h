#pragma once

#include <QString>

bool superGrupo();  // of the logged user

// A function is the name of a main-menu item. Kinds: 'I' insert, 'A' alter, 'E' delete, 'C' consult.
bool Acesso(const QString& funcao, char tipo);
