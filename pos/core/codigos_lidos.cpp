#include "codigos_lidos.h"

#include <QKeyEvent>

namespace pos {

bool ehEnter(const QKeyEvent& evento) { return evento.key() == Qt::Key_Return || evento.key() == Qt::Key_Enter; }

bool CodigosLidos::recebe(const QKeyEvent& evento) {
    if (ehEnter(evento)) {
        if (comecado_.size() >= menorCodigo_) inteiros_ << comecado_;
        comecado_.clear();
        return true;
    }
    const bool comando = evento.modifiers().testAnyFlags(Qt::ControlModifier | Qt::AltModifier);
    if (comando || evento.text().size() != 1 || !evento.text().at(0).isLetterOrNumber()) return false;
    comecado_ += evento.text().toUpper();
    return true;
}

}  // namespace pos
