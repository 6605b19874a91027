#pragma once

#include <QKeyEvent>

// For a window that turns pages by itself: 1 for Ctrl+PgDn and Ctrl+Tab, -1 for Ctrl+PgUp, 0 for any other key.
inline int passoDasPaginas(const QKeyEvent& evento) {
    if (!evento.modifiers().testFlag(Qt::ControlModifier)) return 0;
    if (evento.key() == Qt::Key_PageUp) return -1;
    return evento.key() == Qt::Key_PageDown || evento.key() == Qt::Key_Tab ? 1 : 0;
}
