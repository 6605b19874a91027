#include "mapa_de_teclas.h"

#include <QPainter>

#include "platform/controls/estilo.h"

namespace {
constexpr int filas = 12, porFila = 16, folga = 4;
}

void MapaDeTeclas::ocupa(QSet<int> teclas) {
    ocupadas_ = std::move(teclas);
    update();
}

QSize MapaDeTeclas::sizeHint() const { return {medida::largura(9), filas * (medida::campo + folga) - folga}; }

void MapaDeTeclas::paintEvent(QPaintEvent*) {
    QPainter pintor(this);
    pintor.setFont(fonte(13));
    const auto esquerda = [this](int coluna) { return coluna * (width() + folga) / porFila; };
    for (int tecla = 1; tecla <= filas * porFila; ++tecla) {
        const int coluna = (tecla - 1) % porFila, fila = (tecla - 1) / porFila;
        const QRect caixa(
            esquerda(coluna), fila * (medida::campo + folga), esquerda(coluna + 1) - esquerda(coluna) - folga - 1, medida::campo - 1);
        const bool livre = !reservada(tecla) && !ocupadas_.contains(tecla);
        pintor.setPen(paleta::linha);
        pintor.setBrush(livre ? paleta::branco : reservada(tecla) ? paleta::faixa : azulClaro);
        pintor.drawRect(caixa);
        pintor.setPen(tinta);
        if (!livre) pintor.drawText(caixa, Qt::AlignCenter, QString::number(tecla));
    }
}
