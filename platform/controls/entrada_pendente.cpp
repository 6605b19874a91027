#include "entrada_pendente.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QPointer>

namespace {

struct Coletor : QObject {
    explicit Coletor(const RecebeTecla& recebe) : recebe(recebe) {}
    const RecebeTecla& recebe;

    bool eventFilter(QObject* alvo, QEvent* evento) override {
        switch (evento->type()) {
            case QEvent::KeyPress:
                return recebe(alvo, *static_cast<QKeyEvent*>(evento)), true;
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

void retiraEntradaPendente(const RecebeTecla& recebe) {
    Coletor coletor(recebe);
    qApp->installEventFilter(&coletor);
    QCoreApplication::processEvents();
}

void descartaEntradaPendente() {
    QPointer<QObject> pediuParaSair;
    retiraEntradaPendente([&](QObject* alvo, const QKeyEvent& tecla) {
        if (tecla.key() == Qt::Key_Escape) pediuParaSair = alvo;
    });
    if (pediuParaSair) QCoreApplication::postEvent(pediuParaSair, new QKeyEvent(QEvent::KeyPress, Qt::Key_Escape, {}));
}
