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
        // The second half comes as a press with a flag, and then as a double click. Where Qt sees but the press, it holds the button down.
        const bool aperta = tipo == QEvent::MouseButtonPress;
        const bool segunda = aperta && static_cast<QMouseEvent*>(evento)->flags().testFlag(Qt::MouseEventCreatedDoubleClick);
        if (segunda || tipo == QEvent::MouseButtonDblClick) return sobrou_ = clicada_ != alvo;
        if (aperta) {
            clicada_ = alvo;
            sobrou_ = false;
        }
        if (tipo == QEvent::MouseMove) return sobrou_;  // a hand that trembles would mark the row there
        return tipo == QEvent::MouseButtonRelease && std::exchange(sobrou_, false);
    }

    QPointer<QObject> clicada_;
    bool sobrou_ = false;
};

}  // namespace

void separaCliquesDuplos() { qApp->installEventFilter(new MetadesDoClique(qApp)); }
