#pragma once

#include <QAbstractButton>
#include <QEvent>

// Of a double click both halves go to the same window. Where the first has closed its own, or opened another, the second would open the
// row that lies there, or turn a tick, unseen.
void separaCliquesDuplos();

// In the same window a button drops it by itself, for the first half has done the work, and the second would do it to the next row. One
// that is pressed quickly on purpose, as those that turn pages, has `autoRepeat`.
inline bool sobraDoClique(const QAbstractButton& botao, const QEvent& evento) {
    return evento.type() == QEvent::MouseButtonDblClick && !botao.autoRepeat();
}
