#include "painel_da_marca.h"

#include <QPainter>
#include <QPainterPath>
#include <cmath>
#include <numbers>

#include "platform/controls/estilo.h"

void PainelDaMarca::paintEvent(QPaintEvent*) {
    QPainter pintor(this);
    pintor.setRenderHint(QPainter::Antialiasing);
    pintor.fillRect(rect(), escuro ? noite : paleta::fundo);

    QColor agua = azul;
    agua.setAlphaF(escuro ? .45f : .055f);
    for (int onda = 0; onda < 3; ++onda) {
        QPainterPath crista(QPointF(0, height()));
        for (int x = 0; x < width() + 8; x += 8) {
            const double fase = 2 * std::numbers::pi * x / width() * (1 + .25 * onda) + 2.2 * onda;
            crista.lineTo(x, height() * (.71 + .09 * onda + .027 * std::sin(fase)));
        }
        crista.lineTo(width() + 8, height());
        pintor.fillPath(crista, agua);
    }

    QColor letra = escuro ? paleta::branco : azul;
    if (!escuro) letra.setAlphaF(.33f);
    pintor.setPen(letra);
    pintor.setFont(fonte(escuro ? 36 : 64, true));
    pintor.drawText(rect().adjusted(0, 0, 0, escuro ? -height() / 4 : 0), Qt::AlignCenter, nome);
}
