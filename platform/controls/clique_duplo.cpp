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
        // The second half comes as a press too, with a flag, before it comes as a double click.
        if (tipo == QEvent::MouseButtonPress && !static_cast<QMouseEvent*>(evento)->flags().testFlag(Qt::MouseEventCreatedDoubleClick)) {
            clicada_ = alvo;
            sobrou_ = false;
        }
        if (tipo == QEvent::MouseButtonDblClick) return sobrou_ = clicada_ != alvo;
        if (tipo == QEvent::MouseMove) return sobrou_ && static_cast<QMouseEvent*>(evento)->buttons();  // it would mark half an amount
        return tipo == QEvent::MouseButtonRelease && std::exchange(sobrou_, false);
    }

    QPointer<QObject> clicada_;
    bool sobrou_ = false;
};

}  // namespace

void separaCliquesDuplos() { qApp->installEventFilter(new MetadesDoClique(qApp)); }
