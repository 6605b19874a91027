#pragma once

#include <QAbstractButton>

namespace pos {

// A key of the counter, for the mouse and as a reminder. It never takes the keyboard.
class TeclaDoCaixa : public QAbstractButton {
public:
    enum Forma { Funcao, Principal, SemCaixa, Baixa };  // the first three show the key above the caption

    TeclaDoCaixa(QWidget* pai, const QString& rotulo, QString tecla, Forma forma);

private:
    bool event(QEvent* evento) override;
    void paintEvent(QPaintEvent*) override;
    void pintaTextos(QPainter& p, bool sobreAzul) const;

    QString tecla_;
    Forma forma_;
};

}  // namespace pos
