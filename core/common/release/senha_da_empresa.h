#pragma once

#include "core/forms/campos.h"

// Empties the field, and refuses with that text unless it held the current company's password for releases and deletions.
void exigeSenhaDaEmpresa(Campo& senha, const QString& recusa);
