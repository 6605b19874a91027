#include "abas.h"

#include <QPainter>

#include "estilo.h"

Abas::Abas() {
    setFocusPolicy(Qt::NoFocus);
    setExpanding(false);
    setDrawBase(false);
}

void Abas::assinala(int aba, bool falta) {
    if (tabData(aba).toBool() == falta) return;
    setTabData(aba, falta);
    update();
}

QSize Abas::tabSizeHint(int aba) const {
    return {QFontMetrics(fonte(14, true)).size(Qt::TextShowMnemonic, tabText(aba)).width() + medida::margem + 6, 36};
}

void Abas::paintEvent(QPaintEvent*) {
    QPainter p(this);
    p.fillRect(rect(), paleta::branco);
    p.fillRect(0, height() - 1, width(), 1, paleta::linha);
    for (int aba = 0; aba < count(); ++aba) {
        if (!isTabVisible(aba)) continue;
        const bool atual = aba == currentIndex();
        p.setFont(fonte(14, atual));
        p.setPen(atual ? azul : tinta);
        QRect texto;
        p.drawText(tabRect(aba).adjusted(medida::margem, 0, 0, 0), Qt::AlignVCenter | Qt::TextShowMnemonic, tabText(aba), &texto);
        if (atual) p.fillRect(texto.left(), height() - 3, texto.width(), 3, azul);
        if (!tabData(aba).toBool()) continue;
        p.setRenderHint(QPainter::Antialiasing);
        p.setPen(Qt::NoPen);
        p.setBrush(vermelho);
        p.drawEllipse(QPointF(texto.right() + 7, 12), 3.5, 3.5);
    }
}
