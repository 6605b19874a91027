#pragma once

#include <QPushButton>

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
