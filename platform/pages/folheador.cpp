#include "folheador.h"

#include <QPainter>
#include <QScrollBar>
#include <QWheelEvent>

#include "platform/controls/estilo.h"

namespace {
constexpr int vao = 16;
constexpr double pontosPorMilimetro = 96 / 25.4;
}  // namespace

Folheador::Folheador(const std::vector<papel::PaginaGuardada>& paginas, QWidget* pai) : QAbstractScrollArea(pai), paginas_(paginas) {
    setFrameShape(NoFrame);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    verticalScrollBar()->setSingleStep(40);
    horizontalScrollBar()->setSingleStep(40);
    dispoe();
}

double Folheador::escala() const { return pontosPorMilimetro * zoom_ / 100; }

void Folheador::dispoe() {
    topos_.clear();
    largura_ = 0;
    int altura = 0;
    for (const papel::PaginaGuardada& pagina : paginas_) {
        topos_.push_back(altura);
        altura += qRound(pagina.tamanho.height() * escala()) + vao;
        largura_ = std::max(largura_, qRound(pagina.tamanho.width() * escala()) + 2 * vao);
    }
    verticalScrollBar()->setPageStep(viewport()->height());
    verticalScrollBar()->setRange(0, std::max(0, altura + vao - viewport()->height()));
    horizontalScrollBar()->setPageStep(viewport()->width());
    horizontalScrollBar()->setRange(0, std::max(0, largura_ - viewport()->width()));
    viewport()->update();
}

void Folheador::vaiPara(int pagina) {
    if (paginas_.empty()) return;
    pagina = std::clamp(pagina, 0, int(paginas_.size()) - 1);
    verticalScrollBar()->setValue(topos_[size_t(pagina)]);
    pagina_ = pagina;  // the last pages may never reach the top of the window
    if (aoMudar) aoMudar();
}

void Folheador::amplia(int zoom) {
    const int atual = pagina_;
    zoom_ = std::clamp(zoom, 10, 400);
    dispoe();
    vaiPara(atual);
}

int Folheador::zoomDaLargura() const {
    return paginas_.empty() ? 100 : int(100 * (viewport()->width() - 2 * vao) / (paginas_[pagina_].tamanho.width() * pontosPorMilimetro));
}

int Folheador::zoomDaPagina() const {
    if (paginas_.empty()) return 100;
    return std::min(
        zoomDaLargura(), int(100 * (viewport()->height() - 2 * vao) / (paginas_[pagina_].tamanho.height() * pontosPorMilimetro)));
}

void Folheador::paintEvent(QPaintEvent*) {
    QPainter pintor(viewport());
    pintor.fillRect(viewport()->rect(), paleta::linha);
    const int rolado = verticalScrollBar()->value();
    const int meio = std::max(largura_, viewport()->width()) / 2 - horizontalScrollBar()->value();
    for (size_t i = 0; i < paginas_.size(); ++i) {
        const QSize tamanho = (paginas_[i].tamanho * escala()).toSize();
        const QRect folha(QPoint(meio - tamanho.width() / 2, topos_[i] + vao - rolado), tamanho);
        if (!folha.intersects(viewport()->rect())) continue;
        pintor.fillRect(folha.adjusted(-1, -1, 1, 1), paleta::borda);
        pintor.fillRect(folha, paleta::branco);
        pintor.save();
        pintor.setClipRect(folha);
        pintor.translate(folha.topLeft());
        papel::pinta(pintor, paginas_[i].inteira(), escala());
        pintor.restore();
    }
}

void Folheador::resizeEvent(QResizeEvent*) { dispoe(); }

void Folheador::scrollContentsBy(int, int) {
    const auto seguinte = std::ranges::upper_bound(topos_, verticalScrollBar()->value() + viewport()->height() / 3);
    pagina_ = std::max(0, int(seguinte - topos_.begin()) - 1);
    viewport()->update();
    if (aoMudar) aoMudar();
}

void Folheador::wheelEvent(QWheelEvent* evento) {
    if (evento->modifiers() & Qt::ControlModifier)
        amplia(zoom_ + evento->angleDelta().y() / 12);
    else
        QAbstractScrollArea::wheelEvent(evento);
}
