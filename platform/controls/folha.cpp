#include "folha.h"

#include <QLabel>
#include <QPainter>

#include "estilo.h"

namespace {

constexpr int menorElastica = 84;

// A blue heading and a line to the end of its columns.
struct Titulo : QWidget {
    explicit Titulo(QString texto) : texto(std::move(texto)) {}
    void paintEvent(QPaintEvent*) override {
        QPainter p(this);
        p.setFont(fonte(13, true));
        p.setPen(azul);
        p.drawText(rect(), Qt::AlignVCenter, texto);
        p.setPen(paleta::linha);
        p.drawLine(p.fontMetrics().horizontalAdvance(texto) + 10, height() / 2, width(), height() / 2);
    }
    QString texto;
};

bool escondido(const QWidget* widget) { return widget->isHidden() && widget->testAttribute(Qt::WA_WState_ExplicitShowHide); }

int alturaDe(const Celula& celula) { return celula.altura ? celula.altura : celula.widget->sizeHint().height(); }

}  // namespace

struct Folha::Fila {
    std::vector<Posto> postos;
    int ocupadas = 0, altura = 0, minima = 0;
    bool comTitulo = false, comRotulo = false, elastica = false, aDireita = false, semMargem = false;

    int cabeca() const { return (comTitulo ? medida::titulo : 0) + (comRotulo ? medida::rotulo : 0); }

    void acrescenta(const Item& item, int colunas, int reservadas, QWidget* titulo) {
        postos.push_back({&item, ocupadas, colunas, titulo});
        ocupadas += reservadas;
        const int propria = alturaDe(item);
        altura = std::max(altura, propria);
        minima =
            std::max(minima, item.elastica ? std::min(propria, std::max(menorElastica, item.widget->minimumSizeHint().height())) : propria);
        comTitulo |= titulo != nullptr;
        comRotulo |= item.rotulo != nullptr;
        elastica |= item.elastica;
        aDireita |= item.aDireita;
        semMargem |= item.semMargem;
    }
};

Folha::Folha(QWidget* dono) : QLayout(dono) { setContentsMargins(medida::margem, 12, medida::margem, 12); }

Folha::~Folha() { qDeleteAll(itens_); }

void Folha::poe(Celula celula) {
    Item item{std::move(celula)};
    if (!item.grupo.isEmpty()) item.titulo = new Titulo(item.grupo);
    for (QWidget* widget : std::initializer_list<QWidget*>{item.titulo, item.rotulo, item.widget})
        if (widget) addWidget(widget);
    celulas_.push_back(std::move(item));
}

QLayoutItem* Folha::takeAt(int i) {
    if (i < 0 || i >= count()) return nullptr;
    std::erase_if(celulas_, [&](const Item& item) { return item.widget == itens_[i]->widget(); });
    return itens_.takeAt(i);
}

// A caption longer than its field leaves the next column free.
int Folha::colunasDe(const Item& item) const {
    int n = item.colunas ? item.colunas : colunas;
    while (item.rotulo && item.rotulo->sizeHint().width() > medida::largura(n) + medida::vao - 2) ++n;
    return std::min(n, colunas);
}

int Folha::colunasDoGrupo(size_t inicio) const {
    int soma = 0;
    for (size_t i = inicio; i < celulas_.size() && (i == inicio || !celulas_[i].titulo); ++i)
        if (!escondido(celulas_[i].widget)) soma += celulas_[i].novaLinha ? colunas : colunasDe(celulas_[i]);
    return soma;
}

std::vector<Folha::Fila> Folha::filas() const {
    std::vector<Fila> filas;
    QWidget* titulo = nullptr;  // waits for the first visible cell of its group
    int doGrupo = 0;
    for (size_t i = 0; i < celulas_.size(); ++i) {
        const Item& item = celulas_[i];
        if (item.titulo) {
            titulo = item.titulo;
            doGrupo = colunasDoGrupo(i);
        }
        if (item.titulo && item.elastica && escondido(item.widget)) titulo = nullptr;  // a list's title is its own
        if (escondido(item.widget)) continue;

        const int livres = filas.empty() ? 0 : colunas - filas.back().ocupadas;
        int reservadas = colunasDe(item);
        bool cabe = !item.novaLinha && livres >= (item.minimo ? std::min(item.minimo, reservadas) : reservadas);
        if (cabe && titulo) cabe = filas.back().comTitulo && doGrupo <= livres;  // two small groups share a row
        if (cabe && item.aDireita) cabe = filas.back().aDireita;
        if (cabe)
            reservadas = std::min(reservadas, livres);
        else
            filas.emplace_back();
        filas.back().acrescenta(item, item.colunas ? std::min(item.colunas, reservadas) : reservadas, reservadas, titulo);
        titulo = nullptr;
    }
    return filas;
}

int Folha::altura(bool minima) const {
    const auto todas = filas();
    if (todas.empty()) return 0;
    int soma = -medida::vao;
    for (const Fila& fila : todas) soma += fila.cabeca() + (minima ? fila.minima : fila.altura) + medida::vao;
    return soma + (todas.front().semMargem ? 0 : contentsMargins().top()) + (todas.back().semMargem ? 0 : contentsMargins().bottom());
}

QSize Folha::sizeHint() const { return {medida::largura(colunas) + contentsMargins().left() + contentsMargins().right(), altura(false)}; }

QSize Folha::minimumSize() const { return {sizeHint().width() * 3 / 4, altura(true)}; }

Qt::Orientations Folha::expandingDirections() const {
    return std::ranges::any_of(filas(), &Fila::elastica) ? Qt::Vertical : Qt::Orientations();
}

void Folha::setGeometry(const QRect& lugar) {
    QLayout::setGeometry(lugar);
    for (const Item& item : celulas_) {
        if (item.titulo) item.titulo->resize(0, 0);
        if (item.rotulo && escondido(item.widget)) item.rotulo->resize(0, 0);
    }
    const auto todas = filas();
    if (todas.empty()) return;
    const int elasticas = int(std::ranges::count_if(todas, &Fila::elastica));
    const int sobra = elasticas ? (lugar.height() - altura(false)) / elasticas : 0;
    int topo = lugar.top() + (todas.front().semMargem ? 0 : contentsMargins().top());
    for (const Fila& fila : todas) {
        const int parte = fila.elastica ? std::max(sobra, fila.minima - fila.altura) : 0;
        coloca(fila, lugar, topo, parte);
        topo += fila.cabeca() + fila.altura + parte + medida::vao;
    }
}

void Folha::coloca(const Fila& fila, const QRect& lugar, int topo, int sobra) const {
    const QRect util = lugar.marginsRemoved(contentsMargins());
    const int desvio = fila.aDireita ? colunas - fila.ocupadas : 0;
    const auto x = [&](int coluna) { return util.left() + coluna * (util.width() + medida::vao) / colunas; };
    const int linha = topo + fila.cabeca();
    int fimDoTitulo = util.right() + 1, fimDoRotulo = lugar.right();
    for (auto posto = fila.postos.rbegin(); posto != fila.postos.rend(); ++posto) {
        const Item& item = *posto->item;
        const int esquerda = x(posto->coluna + desvio), largura = x(posto->coluna + desvio + posto->colunas) - medida::vao - esquerda;
        const int altura = item.elastica ? fila.altura + sobra : alturaDe(item);
        item.widget->setGeometry(
            item.semMargem ? QRect(lugar.left(), linha, lugar.width(), altura) : QRect(esquerda, linha, largura, altura));
        if (item.rotulo) {
            const int doRotulo = std::min(std::max(largura, item.rotulo->sizeHint().width()), fimDoRotulo - esquerda);
            item.rotulo->setGeometry(esquerda, linha - medida::rotulo, doRotulo, medida::rotulo);
        }
        fimDoRotulo = esquerda - 2;
        if (!posto->titulo) continue;
        posto->titulo->setGeometry(esquerda, topo, fimDoTitulo - esquerda, 20);
        fimDoTitulo = esquerda - medida::vao;
    }
}
