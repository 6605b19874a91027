#include "clique_duplo.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPointer>

namespace {

class MetadesDoClique : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject* alvo, QEvent* evento) override {
        if (!alvo->isWindowType()) return false;
        const auto tipo = evento->type();
        const auto* mouse = dynamic_cast<QMouseEvent*>(evento);
        if (!mouse) return false;
        // The second half comes as a press with a flag, and then as a double click. Qt must see neither, or it takes the button for held.
        if (tipo == QEvent::MouseButtonDblClick || mouse->flags().testFlag(Qt::MouseEventCreatedDoubleClick))
            return sobrou_ = clicada_ != alvo;
        if (tipo == QEvent::MouseButtonPress) {
            clicada_ = alvo;
            sobrou_ = false;
        }
        if (tipo == QEvent::MouseMove) return sobrou_ && mouse->buttons();  // a hand that trembles would mark the row there
        return tipo == QEvent::MouseButtonRelease && std::exchange(sobrou_, false);
    }

    QPointer<QObject> clicada_;
    bool sobrou_ = false;
};

}  // namespace

void separaCliquesDuplos() { qApp->installEventFilter(new MetadesDoClique(qApp)); }
