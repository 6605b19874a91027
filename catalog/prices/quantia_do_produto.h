#pragma once

#include "core/forms/ficha.h"

// Asks for one amount of a product, with the decimals of its column. Is given, and gives, the amount under the column's name.
struct TFrmQuantiaDoProduto : TFrmDialogo {
    TFrmQuantiaDoProduto(const QString& titulo, const QString& coluna, const QString& confirma, const QString& cancela)
        : TFrmDialogo("PRODUTO"), janela(this, titulo, 3), EdtQuantia(this, titulo, coluna, {.colunas = 3}) {
        BtnOK.rotula(confirma);
        BtnCancelar.rotula(cancela);
    }

    Janela janela;
    TCurrencyEdit EdtQuantia;
};
