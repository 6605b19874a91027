#pragma once

#include <QWidget>

namespace pos {

// A face on which all is placed on a drawing of 1366 x 768, which grows as a whole with the window; nothing ever moves.
class PainelEmEscala : public QWidget {
public:
    explicit PainelEmEscala(QWidget* pai);

    void poe(QWidget* widget, const QRect& lugar, int letra = 0, bool negrito = false);  // 0 leaves its font alone
    void poeCampo(QWidget* campo, const QRect& lugar, int letra, bool negrito = false);

protected:
    void resizeEvent(QResizeEvent*) override;
    QRect naJanela(const QRect& noDesenho) const;
    int px(int medida) const { return qRound(medida * escala_); }

    QPoint origem_;

private:
    struct Posto {
        QWidget* widget;
        QRect lugar;
        int letra;
        bool negrito;
    };

    std::vector<Posto> postos_;
    qreal escala_ = 1;
};

}  // namespace pos
