#include "figura.h"

#include <QPainter>

#include "estilo.h"

Figura::Figura(QString rotulo, bool escura, QWidget* pai) : QWidget(pai), rotulo_(std::move(rotulo)), escura_(escura) {}

void Figura::escreve(const QString& texto) {
    texto_ = texto;
    update();
}

void Figura::rotula(const QString& rotulo) {
    rotulo_ = rotulo;
    update();
}

void Figura::escurece(bool escura) {
    escura_ = escura;
    update();
}

QSize Figura::sizeHint() const { return {medida::largura(escura_ ? 3 : 2), 68}; }

void Figura::paintEvent(QPaintEvent*) {
    QPainter p(this);
    p.setRenderHint(QPainter::Antialiasing);
    p.setPen(escura_ ? noite : paleta::linha);
    p.setBrush(escura_ ? noite : paleta::soLeitura);
    if (escura_ || emCaixa) p.drawRoundedRect(QRectF(rect()).adjusted(.5, .5, -.5, -.5), 3, 3);

    const QRect dentro = rect().adjusted(12, 6, -12, -3);
    p.setFont(emCaixa ? fonte(15, escura_) : fonte(13));
    p.setPen(escura_ ? paleta::rotuloNaNoite : tinta2);
    p.drawText(dentro, Qt::AlignTop | (escura_ || emCaixa ? Qt::AlignLeft : Qt::AlignRight), rotulo_);

    int pixels = escura_ ? corpo : 26;
    while (pixels > 14 && QFontMetrics(fonte(pixels, escura_)).horizontalAdvance(texto_) > dentro.width()) pixels -= 2;
    p.setFont(fonte(pixels, escura_));
    p.setPen(escura_ ? paleta::branco : tinta);
    p.drawText(dentro.right() - p.fontMetrics().horizontalAdvance(texto_), dentro.bottom() - std::max(8, corpo / 5), texto_);
}
