#pragma once

#include "platform/base/tabela.h"
#include "platform/labels/escritor_de_etiqueta.h"

// The clothing labels of a thermal printer. Each strip is a job of its own.
struct EtiquetasDeRoupa {
    enum Tipo { De50x70 = 3, De35x60 = 4 };  // their places among the label screen's layouts

    Tipo tipo;
    EscritorDeEtiqueta::Linguagem linguagem;
    QImage logotipo = {};
    QString letrasDoPreco = "ABCDEFGHIJ";  // for the digits 0 to 9 of the wholesale price

    QByteArrayList tiras(const Tabela& etiquetas) const;  // a row for each label
    QByteArray teste() const;
};
