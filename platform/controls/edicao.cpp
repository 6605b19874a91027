#include "edicao.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QRegularExpression>
#include <QStyledItemDelegate>
#include <QValidator>

#include "estilo.h"
#include "icones.h"

// A validator sees typed and pasted text alike. It lets pass what the program set, and any shortening of that.
class Edicao::Limite : public QValidator {
public:
    explicit Limite(Edicao* edicao) : QValidator(edicao), edicao_(*edicao) {}

    State validate(QString& texto, int& cursor) const override {
        if (doPrograma || texto == aceito_ || !edicao_.mascara_.isEmpty()) return aceita(texto);
        const bool cresceu = texto.size() > aceito_.size();
        const bool soApagou =
            texto.size() < aceito_.size() && aceito_.startsWith(texto.left(cursor)) && aceito_.endsWith(texto.mid(cursor));
        if (soApagou && edicao_.entrada != Quantia) return aceita(texto);
        if (edicao_.entrada == Maiusculas) texto = texto.toUpper();
        if (edicao_.entrada == Minusculas) texto = texto.toLower();
        if (edicao_.entrada == Quantia && !quantiaValida(texto, cursor)) return Invalid;
        if (edicao_.entrada == Digitos && !std::ranges::all_of(texto, [](QChar c) { return c >= u'0' && c <= u'9'; })) return Invalid;
        if (edicao_.maximo > 0 && texto.size() > edicao_.maximo && cresceu) return Invalid;
        return aceita(texto);
    }

    bool doPrograma = false;

private:
    State aceita(const QString& texto) const { return aceito_ = texto, Acceptable; }

    bool quantiaValida(QString& texto, int& cursor) const {
        const bool digitouPonto = cursor > 0 && texto.at(cursor - 1) == u'.' && texto.count('.') != aceito_.count('.');
        if (digitouPonto || texto == ".") texto[std::max(cursor, 1) - 1] = u',';  // the keypad's point is the comma
        static const QRegularExpression comPontoDecimal(R"(^-?(\d+\.(\d{1,2}|\d{4,})|0\.\d+)$)");
        if (comPontoDecimal.match(texto).hasMatch() && texto == QGuiApplication::clipboard()->text()) texto.replace('.', ',');
        cursor -= int(texto.left(cursor).count('.'));
        texto.remove('.');
        static const QRegularExpression forma(R"(^-?\d{0,12}(?:,(\d*))?$)");
        const auto achado = forma.match(texto);
        return achado.hasMatch() && achado.captured(1).size() <= edicao_.casas;
    }

    Edicao& edicao_;
    mutable QString aceito_;
};

Edicao::Edicao(Entrada entrada, QWidget* pai) : QLineEdit(pai), entrada(entrada) {
    setValidator(new Limite(this));
    if (entrada == Digitos || entrada == Quantia) setAlignment(Qt::AlignRight | Qt::AlignVCenter);
}

void Edicao::escreve(const QString& texto) {
    if (texto == (mascara_.isEmpty() ? text() : displayText())) return;
    auto* limite = findChild<QValidator*>();
    static_cast<Limite*>(limite)->doPrograma = true;
    setText(texto);
    static_cast<Limite*>(limite)->doPrograma = false;
    if (!hasFocus() || !mascara_.isEmpty())
        setCursorPosition(0);
    else if (trocaPorInteiro())
        selectAll();
}

void Edicao::usaMascara(const QString& mascara) {
    const QStringList partes = mascara.split(';');
    const QString desenho = QString(partes[0]).remove('!').remove('\\');
    if (desenho == mascara_) return;
    mascara_ = desenho;
    guardaLiterais_ = partes.value(1) != "0";
    // Completeness is the field's business, so to Qt every digit is optional, which it spells "0".
    setInputMask(QString(mascara_).replace('9', '0'));
}

QString Edicao::valorMascarado() const {
    const QString mostrado = displayText();
    if (guardaLiterais_) return mostrado;
    QString valor;
    for (int i = 0; i < mascara_.size(); ++i)
        if (mascara_[i].isLetterOrNumber()) valor += mostrado[i];
    return valor.trimmed();
}

bool Edicao::mascaraEmBranco() const {
    return std::ranges::none_of(displayText(), [](QChar c) { return c.isLetterOrNumber(); });
}

QSize Edicao::sizeHint() const { return {medida::coluna, std::max(medida::campo, fontMetrics().height() + 10)}; }

// Entering selects codes and amounts, never texts: one key would wipe them.
void Edicao::recomeca() {
    if (!mascara_.isEmpty()) return setCursorPosition(0);
    trocaPorInteiro() ? selectAll() : end(false);
}

void Edicao::focusInEvent(QFocusEvent* evento) {
    QLineEdit::focusInEvent(evento);
    if (evento->reason() == Qt::ActiveWindowFocusReason || evento->reason() == Qt::PopupFocusReason) return;
    if (evento->reason() != Qt::MouseFocusReason) return recomeca();
    // The click that brought the keyboard is still to come, and would place the cursor.
    if (trocaPorInteiro() || (!mascara_.isEmpty() && mascaraEmBranco()))
        QMetaObject::invokeMethod(this, &Edicao::recomeca, Qt::QueuedConnection);
}

// An Alt letter that belongs to no button is no text.
void Edicao::keyPressEvent(QKeyEvent* evento) {
    const bool letraComAlt = evento->modifiers() == Qt::AltModifier && evento->key() >= Qt::Key_A && evento->key() <= Qt::Key_Z;
    letraComAlt ? evento->ignore() : QLineEdit::keyPressEvent(evento);
}

Lista::Lista(QWidget* pai) : QComboBox(pai) {
    setFocusPolicy(Qt::StrongFocus);
    setMaxVisibleItems(16);
    setItemDelegate(new QStyledItemDelegate(this));  // the one that obeys the style sheet
}

QSize Lista::sizeHint() const { return {medida::coluna, std::max(medida::campo, fontMetrics().height() + 10)}; }

void Lista::paintEvent(QPaintEvent* evento) {
    QComboBox::paintEvent(evento);
    QPainter pintor(this);
    if (isEnabled()) pintaIcone(pintor, Icone::Seta, QRectF(width() - 23, 0, 16, height()));
}

void Lista::wheelEvent(QWheelEvent* evento) { hasFocus() ? QComboBox::wheelEvent(evento) : evento->ignore(); }
