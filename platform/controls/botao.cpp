#include "botao.h"

#include <QPainter>
#include <QShortcutEvent>

#include "clique_duplo.h"
#include "estilo.h"

namespace {
int larguraDe(const QString& texto, const QFont& fonte) { return QFontMetrics(fonte).size(Qt::TextShowMnemonic, texto).width(); }
}  // namespace

Botao::Botao(const QString& rotulo, QString tecla, QWidget* pai) : QPushButton(rotulo, pai), tecla_(std::move(tecla)) {
    setAutoDefault(false);
    setFocusPolicy(Qt::TabFocus);  // a click leaves the keyboard in its field
    setAttribute(Qt::WA_Hover);
    setAutoRepeatDelay(600);  // a slow click turns one page
}

QSize Botao::sizeHint() const {
    const int rotulo = larguraDe(text(), fonte(14, principal));
    if (forma == DeBarra) return {std::max(76, rotulo + 22), 46};
    if (forma == DeColuna) return {206, 34};
    if (forma == Grande) return {206, 52};
    const int tecla = tecla_.isEmpty() ? 0 : larguraDe(tecla_, fonte(12)) + 8;
    return {std::max(medida::coluna - 4, rotulo + tecla + 24), medida::botao};
}

// Qt would click a tenth of a second after the Alt letter, and the keys that follow it would come first.
bool Botao::event(QEvent* evento) {
    if (sobraDoClique(*this, *evento)) return true;
    if (evento->type() != QEvent::Shortcut || static_cast<QShortcutEvent*>(evento)->isAmbiguous()) return QPushButton::event(evento);
    click();
    return true;
}

void Botao::pintaFundo(QPainter& p) const {
    const bool realce = isEnabled() && (isDown() || underMouse() || isChecked());
    QColor fundo = realce ? azulClaro : isEnabled() ? paleta::branco : paleta::fundo;
    QColor borda = isEnabled() ? paleta::borda : paleta::linha;
    if (hasFocus()) {
        fundo = paleta::foco;
        borda = tinta;
    } else if (principal && isEnabled())
        fundo = borda = realce ? azul.darker(125) : azul;
    else if (forma == DeBarra)
        fundo = borda = realce ? azulClaro : paleta::branco;
    p.setRenderHint(QPainter::Antialiasing);
    p.setPen(borda);
    p.setBrush(fundo);
    p.drawRoundedRect(QRectF(rect()).adjusted(.5, .5, -.5, -.5), 3, 3);
}

void Botao::paintEvent(QPaintEvent*) {
    QPainter p(this);
    pintaFundo(p);

    const QFont doRotulo = fonte(forma == Grande ? 20 : 14, principal && isEnabled()), daTecla = fonte(12);
    QRect rotulo = rect(), tecla = rect();
    int alinhaRotulo = Qt::AlignCenter, alinhaTecla = Qt::AlignCenter;
    if (forma == DeBarra) {
        rotulo = {0, 4, width(), 22};
        tecla = {0, 25, width(), 16};
    } else {
        const int conteudo = larguraDe(text(), doRotulo) + (tecla_.isEmpty() ? 0 : larguraDe(tecla_, daTecla) + 8);
        const int folga = forma == DeColuna ? 12 : (width() - conteudo) / 2;
        rotulo = tecla = rect().adjusted(folga, 0, -folga, 0);
        alinhaRotulo = Qt::AlignVCenter | Qt::AlignLeft;
        alinhaTecla = Qt::AlignVCenter | Qt::AlignRight;
    }

    const bool sobreAzul = principal && isEnabled() && !hasFocus();
    p.setFont(doRotulo);
    p.setPen(sobreAzul ? paleta::branco : isEnabled() ? tinta : apagado);
    p.drawText(rotulo, alinhaRotulo | Qt::TextShowMnemonic | Qt::TextDontClip, text());
    p.setFont(daTecla);
    p.setPen(sobreAzul ? paleta::branco : isEnabled() ? tinta2 : apagado);
    p.drawText(tecla, alinhaTecla, tecla_);
}
