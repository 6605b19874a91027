#pragma once

#include <QImage>
#include <QRectF>
#include <QString>
#include <variant>
#include <vector>

class QPainter;

// A finished page, the same for screen, printer and PDF. All lengths are millimetres.
namespace papel {

inline constexpr double ponto = 25.4 / 72;
inline constexpr QRgb preto = 0xFF000000;

struct Fonte {
    QString familia = QStringLiteral("Liberation Sans");
    double corpo = 9 * ponto;
    bool negrito = false, italico = false, sublinhado = false;

    double largura(QStringView texto) const;
    double entrelinha() const { return corpo * 1.15; }
};

// One line, narrowed or widened to the width of its area.
struct Texto {
    QString texto;
    Fonte fonte;
    QRgb cor = preto;
};

// From the top left of its area to the bottom right.
struct Traco {
    double espessura = 0.2;
    QRgb cor = preto;
    bool tracejado = false;
};

struct Fundo {
    QRgb cor;
};

// Black shapes within a symbol of the given size, which is scaled to the area.
struct Barras {
    QSizeF tamanho;
    std::vector<QRectF> formas;
};

struct Elemento {
    QRectF area;
    std::variant<Texto, Traco, Fundo, Barras, QImage> desenho;
    bool girado = false;  // read upwards; the area is still the one it covers on the page
};

struct Pagina {
    QSizeF tamanho;
    std::vector<Elemento> elementos;
};

void pinta(QPainter& pintor, const Pagina& pagina, double pontosPorMilimetro);
QString emTextoSimples(const Pagina& pagina);

}  // namespace papel
