#pragma once

#include <QWidget>

// The product's name over its waves: the ground of the main window and the head of login and about box.
class PainelDaMarca : public QWidget {
public:
    QString nome = "Bravimar";
    bool escuro = true;

    QSize sizeHint() const override { return {200, 120}; }

private:
    void paintEvent(QPaintEvent*) override;
};
