#pragma once

#include <QEvent>
#include <QPushButton>

// Of a double click the first half has done its work: what the second would meet is the next row, or another window. A button that is
// pressed quickly on purpose, as those that turn pages, has `autoRepeat`.
inline bool sobraDoClique(const QAbstractButton& botao, const QEvent& evento) {
    return evento.type() == QEvent::MouseButtonDblClick && !botao.autoRepeat();
}

// A button that shows its key.
class Botao : public QPushButton {
public:
    enum Forma { Comum, DeBarra, DeColuna, Grande };

    explicit Botao(const QString& rotulo, QString tecla = {}, QWidget* pai = nullptr);

    Forma forma = Comum;
    bool principal = false;  // blue while it can be pressed

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

private:
    bool event(QEvent* evento) override;
    void paintEvent(QPaintEvent*) override;
    void pintaFundo(QPainter& p) const;

    QString tecla_;
};
