#pragma once

#include <QString>

namespace pos {

// The sale file that the program's third argument names, until the sale screen has taken it.
inline QString sParamArquivoVenda;

}  // namespace pos
