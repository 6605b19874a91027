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
    QSize sizeHint() const override;

private:
    void paintEvent(QPaintEvent*) override;

    QString rotulo_, texto_ = "0,00";
    bool escura_;
};
