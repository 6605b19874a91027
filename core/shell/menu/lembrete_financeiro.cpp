/*
 * Checks for unpaid bills on a timer and shows their totals in a popup that slides up from the
 * corner of the screen. Each visible tick runs VerificaContas, which builds the text and hands it
 * to MostraPopUp. A click on the message opens the summary and sets AbertoResumo, which silences
 * this reminder for the rest of its life.
 */
#include "lembrete_financeiro.h"

#include <QGridLayout>
#include <QLabel>
#include <QPropertyAnimation>
#include <QScreen>
#include <QToolButton>

#include "comandos_do_menu.h"
#include "core/forms/telas.h"
#include "core/session/direitos.h"

using namespace std::chrono_literals;

namespace {

// Of the kind of a tool tip, so that it never takes the keyboard from whoever is typing.
class TPopup : public QFrame {
public:
    // The owner must not be null: it gives the screen to appear on and is the context in which the
    // click action runs.
    TPopup(QWidget* dona, const QString& mensagem, Acao aoClicar)
        : QFrame(dona, Qt::ToolTip | Qt::WindowDoesNotAcceptFocus), Men(new QLabel(mensagem)), aoClicar_(std::move(aoClicar)) {
        setObjectName("Popup");
        setAttribute(Qt::WA_DeleteOnClose);
        setAttribute(Qt::WA_ShowWithoutActivating);
        setStyleSheet("#Popup { background: #FFFFBF; border: 1px solid #7D8895 } QLabel, QToolButton { background: none; border: none }");
        auto* titulo = new QLabel("Trovance Financeiro");
        titulo->setFont(fonte(13, true));
        auto* fechar = new QToolButton;
        fechar->setText("×");
        fechar->setFocusPolicy(Qt::NoFocus);
        connect(fechar, &QToolButton::clicked, this, &QWidget::close);
        Men->setObjectName("Men");
        Men->setAlignment(Qt::AlignCenter);
        Men->setCursor(Qt::PointingHandCursor);
        auto* grade = new QGridLayout(this);
        grade->setContentsMargins(10, 4, 4, 8);
        grade->setSpacing(2);
        grade->addWidget(titulo, 0, 0);
        grade->addWidget(fechar, 0, 1);
        grade->addWidget(Men, 1, 0, 1, 2);
        // Grows beyond 250 by 93 when the message needs more room, as with two totals.
        setFixedSize(sizeHint().expandedTo({250, 93}));
        // With the popup as context, the timer dies with it if it is closed earlier.
        QTimer::singleShot(20s, this, &QWidget::close);
    }

    void sobe() {
        // bottomRight is the last pixel inside the area, hence the 1. With a right edge of 1919
        // and a width of 250, x is 1670 and the popup covers 1670 to 1919; it starts just below
        // the area and rises by its own height.
        const QPoint canto = parentWidget()->screen()->availableGeometry().bottomRight() + QPoint(1 - width(), 1);
        auto* subida = new QPropertyAnimation(this, "pos", this);
        subida->setStartValue(canto);
        subida->setEndValue(canto - QPoint(0, height()));
        subida->setDuration(480);
        subida->start();
        show();
    }

private:
    void mouseReleaseEvent(QMouseEvent* evento) override {
        if (!Men->geometry().contains(evento->pos())) return;
        // The action is queued on the owner, not run here, so the popup can close first and its
        // deletion does not take the action along.
        QTimer::singleShot(0, parentWidget(), aoClicar_);
        close();
    }

    QLabel* Men;
    Acao aoClicar_;
};

}  // namespace

LembreteFinanceiro::LembreteFinanceiro(QWidget* janela) : QObject(janela), janela_(janela) {
    auto* relogio = new QTimer(janela);
    connect(relogio, &QTimer::timeout, this, [this, relogio] {
        // The timer starts at 0 for a first check as soon as the event loop runs; that tick sets
        // the lasting interval. A tick with the window hidden is skipped.
        relogio->setInterval(10min);
        if (janela_->isVisible()) noMenu([this] { VerificaContas(); });
    });
    relogio->start(0);
}

void LembreteFinanceiro::VerificaContas() {
    static constexpr std::pair<const char*, const char*> vencidas[] = {
        {"receber",
            "SELECT SUM(LIQUIDO) FROM PARCELAS_A_RECEBER "
            "WHERE VENCTO_CTR <= :DATA AND DTPAGTO_CTR IS NULL AND LIQUIDO > 0 AND COD_EMP = :CODEMP"},
        {"pagar", "SELECT SUM(VALOR_CTP) FROM CONTAS_PAGAR WHERE DTVENCTO_CTP <= :DATA AND DTPAGTO_CTP IS NULL AND COD_EMP = :CODEMP"}};
    if (AbertoResumo || !Acesso("M300", 'I')) return;
    QString mensagem;
    // SUM over no rows is null, so a kind with nothing due adds no text. Bills due today count as
    // well.
    for (const auto& [tipo, soma] : vencidas)
        if (const Valor total = leValor(soma, {{"DATA", QDate::currentDate()}}); !total.nulo())
            mensagem += QString("Você tem contas a %1 \nTotal: R$ %2\n").arg(tipo, total.formata(u"0.00"));
    if (!mensagem.isEmpty()) MostraPopUp(mensagem + "Clique aqui");
}

void LembreteFinanceiro::MostraPopUp(const QString& mensagem) {
    // The pointer turns null when a popup deletes itself, so only one still alive is closed here.
    if (popup_) popup_->close();
    auto* popup = new TPopup(janela_, mensagem, [this] {
        // Set before the screen opens, so that a tick while it is open already finds the reminder
        // off.
        AbertoResumo = true;
        noMenu([] { Tela::executa("TfrmResumo"); });
    });
    popup_ = popup;
    popup->sobe();
}
