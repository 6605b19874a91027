#include "UStatusNfe.h"

#include <QApplication>
#include <QBoxLayout>
#include <QLabel>
#include <QPainter>
#include <QScreen>

#include "platform/controls/estilo.h"
#include "platform/controls/icones.h"

QWidget* janelaDaFrente() {
    QWidget* frente = QApplication::activeModalWidget() ? QApplication::activeModalWidget() : QApplication::activeWindow();
    return frente && frente->isVisible() ? frente : nullptr;
}

// A window of its own would lie behind one that fills the screen, and stay blank until events are served.
TFrmStatusNfe::TFrmStatusNfe() : QWidget(janelaDaFrente()), LblStatus(new QLabel) {
    if (isWindow()) setWindowFlags(Qt::SplashScreen | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus);
    const QRect area = isWindow() ? screen()->availableGeometry() : parentWidget()->rect();
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAttribute(Qt::WA_QuitOnClose, false);
    setFixedSize(std::min(563, area.width()), 71);

    auto* sinal = new QLabel;
    sinal->setPixmap(imagemDoIcone(Icone::Espera, 36, paleta::branco));
    LblStatus->setTextFormat(Qt::PlainText);
    LblStatus->setWordWrap(true);
    LblStatus->setStyleSheet("font-size: 18px; color: " + paleta::branco.name());
    auto* fila = new QHBoxLayout(this);
    fila->setContentsMargins(20, 0, 20, 0);
    fila->setSpacing(medida::margem);
    fila->addWidget(sinal);
    fila->addWidget(LblStatus, 1);
    move(area.center() - rect().center());
}

void TFrmStatusNfe::mostra(const QString& texto) {
    LblStatus->setText(texto);
    show();
    raise();
    repaint();
}

void TFrmStatusNfe::paintEvent(QPaintEvent*) { QPainter(this).fillRect(rect(), noite); }
