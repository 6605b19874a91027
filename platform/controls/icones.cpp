#include "icones.h"

#include <QPainter>
#include <QPainterPath>
#include <QRegularExpression>

#include "estilo.h"

namespace {

// Strokes on a square of 24: M and L as in SVG, Z closes, O is a circle (x y r), A an arc (x y r from sweep, in degrees).
struct Desenho {
    Icone icone;
    QColor cor;
    const char* tracos;
};

constexpr Desenho desenhos[] = {
    {Icone::Lupa, azul, "O10 10 6 M14.5 14.5 L20 20"},
    {Icone::Mais, azul, "M12 4 L12 20 M4 12 L20 12"},
    {Icone::Seta, tinta2, "M6 9 L12 15 L18 9"},
    {Icone::Pasta, azul, "M3 5 L9 5 L11 8 L21 8 L21 19 L3 19 Z"},
    {Icone::Caixa, paleta::borda, "M12 2 L21 7 L21 17 L12 22 L3 17 L3 7 Z M3 7 L12 12 L21 7 M12 12 L12 22"},
    {Icone::Pergunta, azul, "O12 12 10 A12 9.6 3 170 -235 L12 13.2 L12 14 O12 17.2 .3"},
    {Icone::Erro, vermelho, "M12 3 L22 20.5 L2 20.5 Z M12 9 L12 14 O12 17.2 .3"},
    {Icone::Informacao, azul, "O12 12 10 M12 11 L12 17 O12 7.4 .3"},
    {Icone::Visto, verde, "M4.5 13 L9.5 18 L19.5 6.5"},
    {Icone::Proibido, vermelho, "O12 12 9 M7.5 12 L16.5 12"},
    {Icone::Cruz, vermelho, "M5.5 5.5 L18.5 18.5 M18.5 5.5 L5.5 18.5"},
    {Icone::Carta, azul, "M3 5 L21 5 L21 19 L3 19 Z M3 6 L12 13 L21 6"},
    {Icone::Troca, ambar, "M4 8 L20 8 M16 4 L20 8 L16 12 M20 16 L4 16 M8 12 L4 16 L8 20"},
    {Icone::Espera, azul, "A12 12 8 30 130 A12 12 8 210 130 M20 3 L19.5 8.5 L14 8 M4 21 L4.5 15.5 L10 16"},
    {Icone::Alerta, ambar, "M12 3 L22 20.5 L2 20.5 Z M12 9.5 L12 13.5 O12 17.2 .2"},
    {Icone::Cadeado, tinta2, "M5 11 L19 11 L19 21 L5 21 Z M8 11 L8 7.5 A12 7.5 4 180 -180 L16 11"},
    {Icone::Pessoa, azul, "O12 7.5 4 A12 21 8 0 180 L20 21"},
    {Icone::Loja, azul, "M5 4 L19 4 L21 10 L3 10 Z M4.5 10 L4.5 21 L19.5 21 L19.5 10 M10 21 L10 14.5 L14 14.5 L14 21"},
    {Icone::Caminhao, azul, "M4.5 17 L2 17 L2 6 L14 6 L14 17 L9.5 17 M14 9.5 L18.5 9.5 L22 13.5 L22 17 L20 17 O7 17.5 2.3 O17.5 17.5 2.3"},
    {Icone::Prancheta, azul,
        "M9 4.5 L4.5 4.5 L4.5 21.5 L19.5 21.5 L19.5 4.5 L15 4.5 M9 2.5 L15 2.5 L15 6.5 L9 6.5 Z M8 12 L16 12 M8 16 L16 16"},
    {Icone::Receber, azul, "M2.5 11 L21.5 11 L21.5 21.5 L2.5 21.5 Z O12 16.2 2.3 M12 2 L12 8 M9 5 L12 8 L15 5"},
    {Icone::Pagar, azul, "M2.5 11 L21.5 11 L21.5 21.5 L2.5 21.5 Z O12 16.2 2.3 M12 8 L12 2 M9 5 L12 2 L15 5"},
    {Icone::Balao, azul, "M3 4 L21 4 L21 17 L11 17 L7 21 L7 17 L3 17 Z M7.5 8.5 L16.5 8.5 M7.5 12.5 L13.5 12.5"},
    {Icone::Disco, azul, "M4 4 L17 4 L20 7 L20 20 L4 20 Z M8 4 L8 9 L15 9 L15 4 M8 20 L8 14 L16 14 L16 20"},
    {Icone::Documento, azul, "M5 2.5 L14 2.5 L19 7.5 L19 21.5 L5 21.5 Z M14 2.5 L14 7.5 L19 7.5 M8.5 12.5 L15.5 12.5 M8.5 16.5 L15.5 16.5"},
    {Icone::Baixar, azul, "M12 3 L12 15 M7 10.5 L12 15.5 L17 10.5 M4.5 20 L19.5 20"},
    {Icone::Sair, tinta, "M11 3 L3 3 L3 21 L11 21 M9 12 L21 12 M16.5 7.5 L21 12 L16.5 16.5"},
};

QPainterPath tracado(const QString& tracos) {
    static const QRegularExpression comando("([A-Z])([^A-Z]*)");
    QPainterPath caminho;
    for (const auto& achado : comando.globalMatch(tracos)) {
        QList<qreal> n;
        for (const QString& numero : achado.captured(2).split(' ', Qt::SkipEmptyParts)) n << numero.toDouble();
        const QChar letra = achado.captured(1).at(0);
        if (letra == u'M') caminho.moveTo(n[0], n[1]);
        if (letra == u'L') caminho.lineTo(n[0], n[1]);
        if (letra == u'Z') caminho.closeSubpath();
        if (letra == u'O') caminho.addEllipse(QPointF(n[0], n[1]), n[2], n[2]);
        if (letra == u'A') {
            const QRectF circulo(n[0] - n[2], n[1] - n[2], 2 * n[2], 2 * n[2]);
            caminho.arcMoveTo(circulo, n[3]);
            caminho.arcTo(circulo, n[3], n[4]);
        }
    }
    return caminho;
}

}  // namespace

void pintaIcone(QPainter& pintor, Icone icone, const QRectF& lugar, QColor cor) {
    const auto* desenho = std::ranges::find(desenhos, icone, &Desenho::icone);
    if (desenho == std::end(desenhos)) return;
    const qreal escala = std::min(lugar.width(), lugar.height()) / 24;
    const qreal traco = std::clamp(escala * 1.5, 1.8, 2.6);
    pintor.save();
    pintor.setRenderHint(QPainter::Antialiasing);
    pintor.translate(lugar.center() - QPointF(12, 12) * escala);
    pintor.scale(escala, escala);
    pintor.strokePath(
        tracado(desenho->tracos), QPen(cor.isValid() ? cor : desenho->cor, traco / escala, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    pintor.restore();
}

QPixmap imagemDoIcone(Icone icone, int lado, QColor cor) {
    QPixmap imagem(lado * 2, lado * 2);
    imagem.setDevicePixelRatio(2);
    imagem.fill(Qt::transparent);
    QPainter pintor(&imagem);
    pintaIcone(pintor, icone, QRectF(0, 0, lado, lado), cor);
    return imagem;
}
