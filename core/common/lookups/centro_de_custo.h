#pragma once

#include "core/forms/campos.h"

// An account of the cost-centre chart that takes postings: its number is typed, its CODIGO is the value. `aceita` is taken.
class TCentroDeCusto : public TCodigo {
public:
    enum Nivel { QualquerNivel, TerceiroNivel };

    TCentroDeCusto(Lugar* lugar, QString rotulo, const QString& coluna, Nivel nivel = QualquerNivel, Op op = {});
    CAMPO_ATRIBUIVEL(TCentroDeCusto)

protected:
    void assenta() override;

private:
    Nivel nivel_;
};
