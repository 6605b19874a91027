#pragma once

#include <QWidget>

// A sum with its caption. The one the user came for is dark; there are never two of those.
class Figura : public QWidget {
public:
    explicit Figura(QString rotulo, bool escura = false, QWidget* pai = nullptr);

    const QString& texto() const { return texto_; }
    void escreve(const QString& texto);
    void rotula(const QString& rotulo);
    void escurece(bool escura);
    bool emCaixa = false;  // the light one has a box too, so that two can take turns at being dark
    int corpo = 44;        // pixels of the dark one
    QSize sizeHint() const override;

private:
    void paintEvent(QPaintEvent*) override;

    QString rotulo_, texto_ = "0,00";
    bool escura_;
};
