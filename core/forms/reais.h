#pragma once

#include "telas.h"

inline constexpr char emReais[] = "R$ ,0.00;-R$ ,0.00";

// An amount that is only shown.
struct TReais : TEdit {
    TReais(Lugar* lugar, const QString& rotulo, int colunas = 2, const QString& mascara = emReais);
    void operator=(const Valor& quantia);

private:
    QString mascara_;
};
