#pragma once

#include "core/forms/campos.h"

// A colour, stored by its standard name ("clRed") or as "$00BBGGRR". F2 offers those that are not listed.
class TCor : public TComboBox {
public:
    TCor(Lugar* lugar, QString rotulo, const QString& coluna, Op op = {.colunas = 2});
    CAMPO_ATRIBUIVEL(TCor)

protected:
    void atualiza() override;

private:
    void escolheOutra();
};

QColor corDoTexto(const QString& texto);  // invalid when it names none
QString textoDaCor(QColor cor);
