#include "estilo.h"

#include <QApplication>
#include <QLibraryInfo>
#include <QPainter>
#include <QProxyStyle>
#include <QScreen>
#include <QStyleOption>
#include <QTranslator>
#include <QWidget>

#include "icones.h"

namespace {

// Rules of equal weight: the later one wins, so read-only stands before missing, and missing before focus.
constexpr char folhaDeEstilo[] = R"(
QLineEdit, QComboBox, QPlainTextEdit, QAbstractSpinBox { background: @branco; border: 1px solid @borda; border-radius: 2px; }
QLineEdit, QAbstractSpinBox { padding: 0 5px; }
QComboBox { padding: 0 0 0 6px; combobox-popup: 0; }
QComboBox::drop-down { border: 0; width: 22px; }
QComboBox QAbstractItemView { border: 1px solid @borda; background: @branco; outline: 0;
    selection-background-color: @foco; selection-color: @tinta; }
QLineEdit[readOnly="true"], QPlainTextEdit[readOnly="true"], QLineEdit:disabled, QComboBox:disabled {
    background: @soLeitura; border-color: @linha; color: @tinta; }
QLineEdit[falta="true"], QComboBox[falta="true"], QPlainTextEdit[falta="true"] { background: @falta; border-color: @vermelho; }
QLineEdit:focus, QComboBox:focus, QPlainTextEdit:focus, QAbstractSpinBox:focus { background: @foco; border-color: @tinta; }
QLineEdit[papel="juncao"], QToolButton[papel="juncao"] { border: 1px solid @borda; border-left: 0; border-radius: 0; }
QToolButton[papel="juncao"] { background: @branco; }
QToolButton[papel="juncao"]:hover { background: @azulClaro; }
QToolButton[papel="juncao"]:disabled { background: @soLeitura; }
*[papel="juncao"]:disabled, QLineEdit[papel="juncao"]:disabled, QToolButton[papel="juncao"]:disabled { border-color: @linha; }
QPushButton { background: @branco; border: 1px solid @borda; border-radius: 3px; padding: 6px 14px; outline: 0; }
QPushButton:hover { background: @azulClaro; }
QPushButton:focus { background: @foco; border-color: @tinta; }
QPushButton:disabled { background: @fundo; border-color: @linha; color: @apagado; }
QLabel[papel="rotulo"] { color: @tinta2; font-size: 13px; }
QLabel[obrigatorio="true"] { color: @tinta; font-weight: bold; }
*[papel="faixa"] { background: @branco; border-bottom: 1px solid @linha; }
*[papel="estado"] { background: @faixa; border-top: 1px solid @linha; font-size: 13px; padding: 0 12px; }
QTableView, QTreeView, QListView { background: @branco; border: 1px solid @borda; outline: 0; }
QTreeView::item, QListView::item { min-height: 26px; }
QTreeView::item:selected, QListView::item:selected { background: @azulClaro; color: @tinta; }
QTreeView::item:selected:active, QListView::item:selected:active { background: @foco; }
QHeaderView { background: @faixa; }
QHeaderView::section { background: @faixa; border: 0; border-bottom: 1px solid @borda; padding: 0 8px; font-size: 12px; font-weight: bold; }
QMenuBar { background: @branco; border-bottom: 1px solid @linha; }
QMenuBar::item { padding: 7px 12px; }
QMenuBar::item:selected { background: @azulClaro; }
QMenu { background: @branco; border: 1px solid @borda; padding: 4px 0; }
QMenu::item { padding: 5px 28px 5px 16px; }
QMenu::item:selected { background: @foco; color: @tinta; }
QMenu[caminho="true"]::item:selected { background: @azulClaro; }
QToolButton[papel="atalho"] { border: 0; border-radius: 3px; padding: 4px; font-size: 13px; }
QToolButton[papel="atalho"]:hover { background: @azulClaro; }
QToolButton[papel="atalho"]:focus { background: @foco; }
QToolButton[papel="atalho"]::menu-indicator { image: none; }
QMenu::item:disabled { color: @apagado; }
QMenu::separator { height: 1px; background: @linha; margin: 4px 0; }
QProgressBar { background: @linha; border: 0; color: transparent; }
QProgressBar::chunk { background: @azul; }
QToolTip { background: @branco; color: @tinta; border: 1px solid @borda; }
)";

QString comCores(QString folha) {
    using namespace paleta;
    // A name that begins another comes after it.
    const std::pair<const char*, QColor> cores[] = {{"@tinta2", tinta2}, {"@tinta", tinta}, {"@apagado", apagado},
        {"@azulClaro", azulClaro}, {"@azul", azul}, {"@vermelho", vermelho}, {"@branco", branco}, {"@fundo", fundo}, {"@faixa", faixa},
        {"@linha", linha}, {"@borda", borda}, {"@foco", foco}, {"@soLeitura", soLeitura}, {"@falta", falta}};
    for (const auto& [nome, cor] : cores) folha.replace(nome, cor.name());
    return folha;
}

// What a style sheet can only do with picture files: ticks, dots and arrows.
class Estilo : public QProxyStyle {
public:
    Estilo() : QProxyStyle("Fusion") {}

    int pixelMetric(PixelMetric metrica, const QStyleOption* opcao, const QWidget* widget) const override {
        switch (metrica) {
            case PM_IndicatorWidth:
            case PM_IndicatorHeight:
            case PM_ExclusiveIndicatorWidth:
            case PM_ExclusiveIndicatorHeight:
                return 16;
            default:
                return QProxyStyle::pixelMetric(metrica, opcao, widget);
        }
    }

    int styleHint(StyleHint dica, const QStyleOption* opcao, const QWidget* widget, QStyleHintReturn* retorno) const override {
        return dica == SH_EtchDisabledText ? 0 : QProxyStyle::styleHint(dica, opcao, widget, retorno);
    }

    void drawControl(ControlElement elemento, const QStyleOption* opcao, QPainter* p, const QWidget* widget) const override {
        if ((elemento == CE_CheckBox || elemento == CE_RadioButton) && (opcao->state & State_HasFocus))
            p->fillRect(opcao->rect, paleta::foco);
        QProxyStyle::drawControl(elemento, opcao, p, widget);
    }

    void drawPrimitive(PrimitiveElement elemento, const QStyleOption* opcao, QPainter* p, const QWidget* widget) const override {
        if (elemento == PE_IndicatorCheckBox || elemento == PE_IndicatorItemViewItemCheck || elemento == PE_IndicatorRadioButton)
            pintaMarca(*p, *opcao, elemento == PE_IndicatorRadioButton);
        else if (elemento != PE_FrameFocusRect)
            QProxyStyle::drawPrimitive(elemento, opcao, p, widget);
    }

private:
    static void pintaMarca(QPainter& p, const QStyleOption& opcao, bool redonda) {
        const bool ligada = opcao.state & State_On, livre = opcao.state & State_Enabled;
        const QColor cheia = livre ? azul : apagado, vazia = livre ? paleta::branco : paleta::soLeitura;
        const QRectF caixa = QRectF(opcao.rect).adjusted(.5, .5, -.5, -.5);
        p.save();
        p.setRenderHint(QPainter::Antialiasing);
        p.setPen(ligada ? cheia : paleta::borda);
        p.setBrush(ligada && !redonda ? cheia : vazia);
        const qreal raio = redonda ? caixa.width() / 2 : 2;
        p.drawRoundedRect(caixa, raio, raio);
        p.setBrush(cheia);
        if (ligada && redonda) p.drawEllipse(caixa.center(), 3.5, 3.5);
        if (ligada && !redonda) pintaIcone(p, Icone::Visto, caixa.adjusted(1, 1, -1, -1), paleta::branco);
        if (opcao.state & State_NoChange) p.drawRect(caixa.adjusted(4, 6.5, -4, -6.5));
        p.restore();
    }
};

QPalette paletaClara() {
    QPalette p(paleta::branco, paleta::fundo);
    for (auto papel : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) p.setColor(papel, tinta);
    p.setColor(QPalette::Disabled, QPalette::ButtonText, apagado);
    p.setColor(QPalette::Base, paleta::branco);
    p.setColor(QPalette::Highlight, azul);
    p.setColor(QPalette::HighlightedText, paleta::branco);
    p.setColor(QPalette::PlaceholderText, apagado);
    return p;
}

}  // namespace

QFont fonte(int pixels, bool negrito) {
    QFont f;
    f.setFamilies({"Liberation Sans", "Arial"});
    f.setPixelSize(pixels);
    f.setBold(negrito);
    return f;
}

void aplicaEstilo() {
    if (!qApp->styleSheet().isEmpty()) return;
    QApplication::setStyle(new Estilo);
    QApplication::setPalette(paletaClara());
    qApp->setStyleSheet(comCores(folhaDeEstilo));
    QApplication::setFont(fonte(14));  // last, since with each style come the fonts that Windows has for lists and menus
    auto* tradutor = new QTranslator(qApp);
    if (tradutor->load("qtbase_pt_BR", QLibraryInfo::path(QLibraryInfo::TranslationsPath))) QApplication::installTranslator(tradutor);
}

void daPapel(QWidget* widget, const char* papel) {
    widget->setProperty("papel", papel);
    widget->setAttribute(Qt::WA_StyledBackground);
}

void marca(QWidget* widget, const char* propriedade, bool ligada) {
    if (widget->property(propriedade).toBool() == ligada) return;
    widget->setProperty(propriedade, ligada);
    widget->style()->unpolish(widget);
    widget->style()->polish(widget);
    widget->update();
}

// Off screen there is no real screen: take the smallest one that shops have.
static bool semTela() { return QGuiApplication::platformName() == "offscreen"; }

QSize areaDeTrabalho(const QWidget* janela) { return semTela() ? QSize(1366, 728) : janela->screen()->availableSize() - QSize(0, 32); }

void ocupaATela(QWidget* janela, Qt::WindowState estado) {
    janela->resize(estado == Qt::WindowFullScreen ? QSize(1366, 768) : areaDeTrabalho(janela));
    if (!semTela()) janela->setWindowState(estado);
}
