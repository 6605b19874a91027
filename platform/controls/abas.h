#pragma once

#include <QTabBar>

// The white strip over pages: the current one is bold with a bar below, a red dot marks one with a missing field.
class Abas : public QTabBar {
public:
    Abas();
    void assinala(int aba, bool falta);

private:
    QSize tabSizeHint(int aba) const override;
    void paintEvent(QPaintEvent*) override;
};
