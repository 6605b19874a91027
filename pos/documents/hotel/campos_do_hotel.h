#pragma once

#include "core/forms/telas.h"

namespace pos {

// How many adults, children or babies. A scanned barcode is refused.
struct THospedes : TAlignEdit {
    THospedes(Lugar* lugar, const QString& rotulo, const QString& coluna, Op op = {}) : TAlignEdit(lugar, rotulo, coluna, op) {
        confere([this] { return codigo() > 999 ? "Número de hóspedes inválido" : ""; });
    }
};

inline ColunaDaGrade colunaDeMomento(const QString& titulo, const QByteArray& campo) {
    return {.titulo = titulo, .campo = campo, .largura = 16, .mascara = "dd/mm/yyyy hh:nn"};
}

}  // namespace pos
