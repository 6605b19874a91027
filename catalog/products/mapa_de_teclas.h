#pragma once

#include <QSet>
#include <QWidget>

// The keyboard of a scale. A key shows its number when it is taken or reserved.
class MapaDeTeclas : public QWidget {
public:
    static bool reservada(int tecla) { return tecla == 64 || tecla == 128 || tecla == 192; }

    void ocupa(QSet<int> teclas);
    const QSet<int>& ocupadas() const { return ocupadas_; }
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent*) override;

private:
    QSet<int> ocupadas_;
};
