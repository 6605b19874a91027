#pragma once

#include <QString>

inline constexpr char diarioDeErros[] = "Log/erros.log";

// Appends one line with date and time to a log file (a path as `caminho` takes it), from any thread. A full log is set aside as
// "name.1". It is called while failures are handled, so it never fails: what cannot be written goes to the standard error output.
void anota(const QString& texto, const QString& arquivo = diarioDeErros) noexcept;
