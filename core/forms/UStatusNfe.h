#pragma once

#include <QWidget>

class QLabel;

// Says what is being waited for, as a child of the window in front, which must outlive it. It never takes the keyboard.
class TFrmStatusNfe : public QWidget {
public:
    TFrmStatusNfe();
    void mostra(const QString& texto);  // in front, painted at once

    QLabel* const LblStatus;

private:
    void paintEvent(QPaintEvent*) override;
};

QWidget* janelaDaFrente();  // where a wait is shown; null while none is up
