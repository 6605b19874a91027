#pragma once

#include "core/forms/filtros.h"

namespace pessoas {

// Whoever has a birthday from one day to another, by a column of birth dates.
class TPeriodoDeAniversario : public TPeriodo {
public:
    using TPeriodo::TPeriodo;

private:
    QString condicao(Linha& valores) override;
};

}  // namespace pessoas
