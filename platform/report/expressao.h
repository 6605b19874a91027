#pragma once

#include <vector>

#include "platform/base/valor.h"

namespace bandas {

// A formula of a template, parsed. `Avaliador` gives it a value.
struct Expressao {
    enum Tipo { Nenhuma, Constante, Nome, Operacao };

    Tipo tipo = Nenhuma;
    QString nome{};    // of the field or variable; the operator or function
    QString tabela{};  // where the field's name says it
    Valor valor{};
    std::vector<Expressao> argumentos{};

    static Expressao le(const QString& texto);  // a blank text is none
    explicit operator bool() const { return tipo != Nenhuma; }
    bool cita(const QString& variavel) const;
};

// A text with "[expression:mask]" in it.
struct Frase {
    struct Trecho {
        Expressao expressao;
        QString mascara;
        Valor seNulo{};
    };
    std::vector<Trecho> trechos;

    static Frase le(const QString& texto);
};

}  // namespace bandas
