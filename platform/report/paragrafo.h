#pragma once

#include "platform/pages/pagina.h"

namespace bandas {

// A line of text, or a whole paragraph before it is broken into lines.
struct Paragrafo {
    struct Trecho {
        QString texto;
        papel::Fonte fonte;
    };
    std::vector<Trecho> trechos;
    bool centrado = false;

    double largura() const;
    void corta(double largura);  // ends in an ellipsis
};

enum class Marcacao { Nenhuma, Marcas, Html };

std::vector<Paragrafo> emParagrafos(const QString& texto, const papel::Fonte& fonte, Marcacao marcacao);
std::vector<Paragrafo> emLinhas(std::vector<Paragrafo> paragrafos, double largura);

}  // namespace bandas
