#include "entrada_pendente.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QPointer>

namespace {

struct Descarte : QObject {
    QPointer<QObject> pediuParaSair;

    bool eventFilter(QObject* alvo, QEvent* evento) override {
        switch (evento->type()) {
            case QEvent::KeyPress:
                if (static_cast<QKeyEvent*>(evento)->key() == Qt::Key_Escape) pediuParaSair = alvo;
                return true;
            case QEvent::ShortcutOverride:
                return evento->accept(), true;  // so it is no shortcut, and comes as a key
            case QEvent::Close:
                return evento->ignore(), true;
            default:
                return evento->type() == QEvent::MouseButtonPress || evento->type() == QEvent::MouseButtonDblClick;
        }
    }
};

}  // namespace

void descartaEntradaPendente() {
    Descarte descarte;
    qApp->installEventFilter(&descarte);
    QCoreApplication::processEvents();
    if (descarte.pediuParaSair) QCoreApplication::postEvent(descarte.pediuParaSair, new QKeyEvent(QEvent::KeyPress, Qt::Key_Escape, {}));
}
