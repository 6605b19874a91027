#pragma once

#include <QString>
#include <functional>

// Windows neither opens, replaces nor removes a file that another program has taken, and a virus scanner takes each new one for a moment.
// There `tenta` has a second to succeed; elsewhere it runs once.
bool insiste(const std::function<bool()>& tenta);

// Puts a finished file in the place of another, or removes it when that fails. Both are paths of this machine, on one disk.
void substituiArquivo(const QString& arquivo, const QString& novo);
