#pragma once

#include "platform/base/tabela.h"

struct TExcel {
    // Writes the columns at these positions to a new workbook in "Planilhas", each at its own place, and opens it for the user.
    // Titles go with the positions; a missing one is the column's name. Gives the file.
    static QString Export(const Tabela& dados, const std::vector<int>& campos, const QStringList& titulos = {});
};
