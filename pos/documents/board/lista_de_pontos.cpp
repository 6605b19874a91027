#include "lista_de_pontos.h"

#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>

#include "platform/controls/estilo.h"

namespace pos {

namespace {

constexpr int alturaDaCelula = 76, larguraDaFileira = 620, fileirasAVista = 7;

// The pale colours are told apart by a word too.
QString palavraDe(const Ladrilho& ladrilho) {
    if (ladrilho.figura == Ladrilho::EmLimpeza) return "Em Limpeza";
    if (ladrilho.figura == Ladrilho::EmEntrega) return "Em Entrega";
    return ladrilho.figura == Ladrilho::Junto ? "Junta" : ladrilho.nome;
}

}  // namespace

QColor corDoLadrilho(Ladrilho::Figura figura) {
    if (figura == Ladrilho::Livre) return paleta::branco;
    if (figura == Ladrilho::Aberto) return {0xB5, 0x44, 0x3C};
    return figura == Ladrilho::Junto ? QColor(0xF2, 0xB2, 0x7A) : QColor(255, 209, 87);
}

class ListaDePontos::Modelo : public QAbstractListModel {
public:
    explicit Modelo(ListaDePontos* lista) : QAbstractListModel(lista), lista_(*lista) {}

    int rowCount(const QModelIndex&) const override { return int(lista_.ladrilhos_.size()); }
    QVariant data(const QModelIndex& lugar, int papel) const override {
        return papel == Qt::DisplayRole ? lista_.ladrilhos_[lugar.row()].numero : QVariant();
    }

    friend class ListaDePontos;

private:
    ListaDePontos& lista_;
};

class ListaDePontos::Pintor : public QStyledItemDelegate {
public:
    explicit Pintor(ListaDePontos* lista) : QStyledItemDelegate(lista), lista_(*lista) {}

    QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex&) const override { return lista_.gridSize(); }

    void paint(QPainter* p, const QStyleOptionViewItem& opcao, const QModelIndex& lugar) const override {
        const Ladrilho& ladrilho = lista_.ladrilhos_[lugar.row()];
        const QSizeF celula = opcao.rect.size();  // drawn out on a screen of 4:3, which gives its letters no more width
        const qreal escala = std::min(celula.height() / alturaDaCelula, celula.width() * lista_.colunas / larguraDaFileira);
        const QRectF caixa = QRectF({}, celula / escala).adjusted(5.5, 5.5, -5.5, -5.5);
        p->save();
        p->setRenderHint(QPainter::Antialiasing);
        p->translate(opcao.rect.topLeft());
        p->scale(escala, escala);
        const bool atual = lista_.hasFocus() ? lugar == lista_.currentIndex() : ladrilho.codigo == lista_.destacado_;
        if (atual || (opcao.state & QStyle::State_Selected)) {
            p->setPen(QPen(atual ? tinta : azul, 2));
            p->setBrush(atual ? paleta::foco : azulClaro);
            p->drawRoundedRect(caixa.adjusted(-3.5, -3.5, 3.5, 3.5), 6, 6);
        }
        pintaLadrilho(*p, ladrilho, atual ? caixa.adjusted(2, 2, -2, -2) : caixa);
        p->restore();
    }

private:
    static void pintaLadrilho(QPainter& p, const Ladrilho& ladrilho, const QRectF& caixa) {
        const QColor cor = corDoLadrilho(ladrilho.figura);
        p.setPen(ladrilho.figura == Ladrilho::Livre ? paleta::borda : cor);
        p.setBrush(cor);
        p.drawRoundedRect(caixa, 3, 3);

        const QString palavra = palavraDe(ladrilho);
        p.setPen(ladrilho.figura == Ladrilho::Aberto ? paleta::branco : tinta);
        p.setFont(fonte(26, true));
        const QRectF daPalavra(caixa.left() + 3, caixa.center().y() + 2, caixa.width() - 6, 28);  // two lines
        p.drawText(caixa.translated(0, palavra.isEmpty() ? 0 : -13), Qt::AlignCenter,
            ladrilho.quarto ? '[' + ladrilho.numero + ']' : ladrilho.numero);
        p.setFont(fonte(12));
        p.drawText(daPalavra, Qt::AlignHCenter | Qt::TextWordWrap, palavra);
    }

    ListaDePontos& lista_;
};

ListaDePontos::ListaDePontos() : modelo_(new Modelo(this)) {
    setModel(modelo_);
    setItemDelegate(new Pintor(this));
    setFlow(LeftToRight);
    setWrapping(true);
    setResizeMode(Adjust);
    setUniformItemSizes(true);
    setSelectionMode(ExtendedSelection);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setStyleSheet("QListView { border: 0; background: " + paleta::fundo.name() + " }");
}

void ListaDePontos::mostra(std::vector<Ladrilho> ladrilhos) {
    if (ladrilhos == ladrilhos_) return;
    if (std::ranges::equal(ladrilhos, ladrilhos_, {}, &Ladrilho::codigo, &Ladrilho::codigo)) {
        ladrilhos_ = std::move(ladrilhos);
        return viewport()->update();
    }
    const auto noCursor = atual();
    const auto marcados = selecionados();
    const int rolagem = verticalScrollBar()->value();
    modelo_->beginResetModel();
    ladrilhos_ = std::move(ladrilhos);
    modelo_->endResetModel();
    if (noCursor) selectionModel()->setCurrentIndex(lugarDe(noCursor->codigo), QItemSelectionModel::NoUpdate);
    for (const Ladrilho& marcado : marcados) selectionModel()->select(lugarDe(marcado.codigo), QItemSelectionModel::Select);
    executeDelayedItemsLayout();
    verticalScrollBar()->setValue(rolagem);
}

QModelIndex ListaDePontos::lugarDe(int codigo) const {
    return modelo_->index(int(std::ranges::find(ladrilhos_, codigo, &Ladrilho::codigo) - ladrilhos_.begin()));
}

std::optional<Ladrilho> ListaDePontos::atual() const {
    if (!currentIndex().isValid()) return {};
    return ladrilhos_[currentIndex().row()];
}

std::vector<Ladrilho> ListaDePontos::selecionados() const {
    QModelIndexList lugares = selectedIndexes();
    std::sort(lugares.begin(), lugares.end());
    std::vector<Ladrilho> marcados;
    for (const QModelIndex& lugar : lugares) marcados.push_back(ladrilhos_[lugar.row()]);
    return marcados;
}

void ListaDePontos::destaca(int codigo) {
    if (std::exchange(destacado_, codigo) != codigo) marcaODestacado();
}

void ListaDePontos::marcaODestacado() {
    clearSelection();
    if (const QModelIndex lugar = lugarDe(destacado_); lugar.isValid())
        selectionModel()->setCurrentIndex(lugar, QItemSelectionModel::ClearAndSelect);
    viewport()->update();
}

void ListaDePontos::focusInEvent(QFocusEvent* evento) {
    QListView::focusInEvent(evento);
    if (evento->reason() == Qt::TabFocusReason && !selectionModel()->hasSelection())
        selectionModel()->select(currentIndex(), QItemSelectionModel::Select);
    viewport()->update();
}

void ListaDePontos::focusOutEvent(QFocusEvent* evento) {
    QListView::focusOutEvent(evento);
    viewport()->update();
}

// Qt keeps the room of the scroll bar free, whether it shows or not.
void ListaDePontos::resizeEvent(QResizeEvent* evento) {
    const int largura = width() - style()->pixelMetric(QStyle::PM_ScrollBarExtent) - 1;
    setGridSize({largura / colunas, height() / fileirasAVista});
    QListView::resizeEvent(evento);
}

}  // namespace pos
