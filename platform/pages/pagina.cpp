#include "pagina.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QPainterPath>
#include <list>

namespace papel {
namespace {

// Text is measured and drawn at one large size and scaled, so that lines break alike on screen and paper.
constexpr int corpoDeMedida = 200;
constexpr double linhaDeBase = 0.92;

QFont emTamanhoDeMedida(const Fonte& fonte) {
    static const QHash<QString, QString> iguais = {
        {"Arial", "Liberation Sans"}, {"Times New Roman", "Liberation Serif"}, {"Courier New", "Liberation Mono"}};
    QFont f;
    f.setFamilies({iguais.value(fonte.familia, fonte.familia), iguais.key(fonte.familia, fonte.familia)});
    f.setPixelSize(corpoDeMedida);
    f.setBold(fonte.negrito);
    f.setItalic(fonte.italico);
    f.setUnderline(fonte.sublinhado);
    f.setKerning(false);
    f.setHintingPreference(QFont::PreferNoHinting);
    f.setStyleStrategy(QFont::PreferNoShaping);
    return f;
}

class Pincel {
public:
    explicit Pincel(QPainter& pintor) : pintor_(pintor) {}

    void operator()(const Texto& texto, const QRectF& area) {
        const double natural = texto.fonte.largura(texto.texto);
        if (natural <= 0) return;
        usa(texto.fonte);
        const double escala = texto.fonte.corpo / corpoDeMedida;
        pintor_.setPen(QColor(texto.cor));
        pintor_.translate(area.x(), area.y() + texto.fonte.corpo * linhaDeBase);
        pintor_.scale(escala * area.width() / natural, escala);
        pintor_.drawText(QPointF(), texto.texto);
    }
    void operator()(const Traco& traco, const QRectF& area) {
        QPen caneta(QColor(traco.cor), traco.espessura);
        if (traco.tracejado) caneta.setDashPattern({5, 5});
        pintor_.setPen(caneta);
        pintor_.drawLine(area.topLeft(), area.bottomRight());
    }
    void operator()(const Fundo& fundo, const QRectF& area) { pintor_.fillRect(area, QColor(fundo.cor)); }
    void operator()(const QImage& figura, const QRectF& area) { pintor_.drawImage(area, figura); }

    // One path, so that no seams show between neighbouring modules.
    void operator()(const Barras& barras, const QRectF& area) {
        QPainterPath caminho;
        caminho.setFillRule(Qt::WindingFill);
        for (const QRectF& forma : barras.formas) caminho.addRect(forma);
        pintor_.translate(area.topLeft());
        pintor_.scale(area.width() / barras.tamanho.width(), area.height() / barras.tamanho.height());
        pintor_.fillPath(caminho, Qt::black);
    }

private:
    void usa(const Fonte& fonte) {
        const auto corte = [](const Fonte& f) { return std::tie(f.familia, f.negrito, f.italico, f.sublinhado); };
        if (emUso_ && corte(*emUso_) == corte(fonte)) return;
        pintor_.setFont(emTamanhoDeMedida(fonte));
        emUso_ = &fonte;
    }

    QPainter& pintor_;
    const Fonte* emUso_ = nullptr;
};

}  // namespace

// A long report asks this millions of times, nearly always of one family and of Latin letters.
double Fonte::largura(QStringView texto) const {
    struct Medidas {
        std::array<double, 256> latinas = {};
        QHash<QChar, double> outras;
    };
    thread_local std::list<std::pair<QString, std::array<Medidas, 4>>> familias;
    auto conhecida = std::ranges::find_if(familias, [this](const auto& outra) { return outra.first == familia; });
    if (conhecida == familias.end()) conhecida = familias.insert(familias.end(), {familia, {}});
    Medidas& medidas = conhecida->second[negrito * 2 + italico];
    double soma = 0;
    for (QChar letra : texto) {
        double& medida = letra.unicode() < medidas.latinas.size() ? medidas.latinas[letra.unicode()] : medidas.outras[letra];
        if (medida == 0) medida = QFontMetricsF(emTamanhoDeMedida(*this)).horizontalAdvance(letra);
        soma += medida;
    }
    return soma * corpo / corpoDeMedida;
}

void pinta(QPainter& pintor, const Pagina& pagina, double pontosPorMilimetro) {
    pintor.save();
    pintor.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform | QPainter::LosslessImageRendering);
    pintor.scale(pontosPorMilimetro, pontosPorMilimetro);
    const QTransform daPagina = pintor.transform();
    Pincel pincel(pintor);
    for (const Elemento& elemento : pagina.elementos) {
        pintor.setTransform(daPagina);
        QRectF area = elemento.area;
        if (elemento.girado) {
            pintor.translate(area.bottomLeft());
            pintor.rotate(-90);
            area = QRectF(QPointF(), area.size().transposed());
        }
        std::visit([&](const auto& desenho) { pincel(desenho, area); }, elemento.desenho);
    }
    pintor.restore();
}

QString emTextoSimples(const Pagina& pagina) {
    std::vector<const Elemento*> textos;
    double letra = 2.54;
    for (const Elemento& elemento : pagina.elementos) {
        const auto* texto = std::get_if<Texto>(&elemento.desenho);
        if (!texto || texto->texto.isEmpty()) continue;
        textos.push_back(&elemento);
        if (!elemento.girado) letra = std::min(letra, std::max(1.2, elemento.area.width() / double(texto->texto.size())));
    }
    std::ranges::stable_sort(textos, {}, [](const Elemento* e) { return e->area.bottom(); });

    QString tudo;
    for (auto inicio = textos.begin(); inicio != textos.end();) {
        const double limite = (*inicio)->area.bottom() + 1;
        const auto fim = std::find_if(inicio, textos.end(), [&](const Elemento* e) { return e->area.bottom() > limite; });
        std::stable_sort(inicio, fim, [](const Elemento* a, const Elemento* b) { return a->area.x() < b->area.x(); });
        QString linha;
        for (double direita = 0; inicio != fim; direita = (*inicio++)->area.right()) {
            const QRectF& area = (*inicio)->area;
            if (area.x() > direita + 0.1) linha = linha.leftJustified(std::max<qsizetype>(qRound(area.x() / letra), linha.size() + 1));
            linha += std::get<Texto>((*inicio)->desenho).texto;
        }
        tudo += linha + u'\n';
    }
    return tudo;
}

}  // namespace papel
