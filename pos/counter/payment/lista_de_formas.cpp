#include "lista_de_formas.h"

#include <QMouseEvent>
#include <QPainter>

#include "platform/controls/estilo.h"

namespace pos {

namespace {
constexpr int altura = 34, maisLinhasAVista = 9, larguraDoValor = 130, folga = 16;
constexpr int restoDaJanela = 320;  // above and below the list, without a title bar
}  // namespace

ListaDeFormas::ListaDeFormas(const Formas& formas, const VendaAberta& venda, QWidget* pai)
    : QScrollArea(pai), formas_(formas), venda_(venda), linhas_(new QWidget) {
    setWidget(linhas_);
    setWidgetResizable(true);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setStyleSheet("QScrollArea { border: 1px solid " + paleta::borda.name() + "; }");
}

void ListaDeFormas::recebe(QWidget* campo) {
    campo_ = campo;
    campo->setParent(linhas_);
    campo->setFont(fonte(18, true));
    campo->setStyleSheet("QLineEdit { background: transparent; border: 0; padding: 0; }");
    campo->installEventFilter(this);
}

void ListaDeFormas::mostra(int atual) {
    atual_ = atual;
    const int quantas = int(formas_.size()), cabem = (areaDeTrabalho(this).height() - restoDaJanela) / altura;
    setFixedHeight(std::max(minimumHeight(), std::clamp(quantas, 3, std::clamp(cabem, 3, maisLinhasAVista)) * altura + 1));
    linhas_->setMinimumHeight(std::max(quantas * altura - 1, 0));
    posicionaCampo();
    linhas_->update();
}

QRect ListaDeFormas::lugarDa(int linha) const { return {0, linha * altura, linhas_->width(), altura - 1}; }

void ListaDeFormas::posicionaCampo() {
    const QRect linha = lugarDa(atual_);
    campo_->setGeometry(linha.adjusted(linha.width() - larguraDoValor - folga, 0, 3 - folga, 0));
    ensureVisible(0, linha.center().y(), 0, altura / 2);
}

bool ListaDeFormas::eventFilter(QObject* alvo, QEvent* evento) {
    const auto tipo = evento->type();
    if (alvo == campo_ && (tipo == QEvent::FocusIn || tipo == QEvent::FocusOut)) linhas_->update();
    if (alvo == linhas_ && tipo == QEvent::Resize && campo_) posicionaCampo();
    if (alvo == linhas_ && tipo == QEvent::Paint) {
        pinta();
        return true;
    }
    if (alvo == linhas_ && tipo == QEvent::MouseButtonPress) return aoClicar(static_cast<QMouseEvent*>(evento)->pos().y() / altura), true;
    return QScrollArea::eventFilter(alvo, evento);
}

void ListaDeFormas::pinta() {
    QPainter p(linhas_);
    p.fillRect(linhas_->rect(), paleta::branco);
    const bool comTeclado = window()->focusWidget() == campo_;
    for (int i = 0; const Forma& forma : formas_) {
        const bool atual = i == atual_;
        const QRect linha = lugarDa(i++);
        p.fillRect(0, linha.bottom() + 1, linha.width(), 1, paleta::linha);
        if (atual) {
            p.fillRect(linha, comTeclado ? paleta::foco : azulClaro);
            p.fillRect(0, linha.top(), 4, linha.height(), comTeclado ? tinta : azul);
        }
        QRect nome = linha.adjusted(12, 0, -larguraDoValor - folga, 0);
        if (const Currency recebido = totalRegistrado(venda_, {forma}, forma.TIPO); recebido > 0) {
            const QString texto = "pago " + recebido.formata();
            p.setPen(azul);
            p.setFont(fonte(16, true));
            p.drawText(nome, Qt::AlignVCenter | Qt::AlignRight, texto);
            nome.setRight(nome.right() - p.fontMetrics().horizontalAdvance(texto) - 8);
        }
        p.setPen(tinta);
        p.setFont(fonte(16, atual));
        p.drawText(nome, Qt::AlignVCenter, p.fontMetrics().elidedText(forma.DESCRICAO, Qt::ElideRight, nome.width()));
        if (atual) continue;
        p.setPen(forma.VALOR == 0 ? tinta2 : tinta);
        p.setFont(fonte(18, forma.VALOR != 0));
        p.drawText(linha.adjusted(0, 0, -folga, 0), Qt::AlignVCenter | Qt::AlignRight, forma.VALOR.formata());
    }
}

}  // namespace pos
