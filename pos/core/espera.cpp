#include "espera.h"

#include <QApplication>
#include <QLabel>
#include <QScreen>

#include "estilo.h"

namespace pos {

Espera::Espera(const QString& texto, const QString& titulo) : janela_(std::make_unique<QLabel>()) {
    janela_->setWindowFlags(Qt::Tool | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus);
    janela_->setAttribute(Qt::WA_ShowWithoutActivating);
    janela_->setWindowTitle(titulo);
    janela_->setTextFormat(Qt::PlainText);
    janela_->setAlignment(Qt::AlignCenter);
    janela_->setWordWrap(true);
    janela_->setStyleSheet(
        QString("background: white; color: %1; font-size: 18px; padding: 16px; border: 1px solid %2; border-top: 4px solid %2")
            .arg(tinta.name(), azul.name()));
    janela_->setFixedSize(541, 130);
    if (!texto.isEmpty()) mostra(texto);
}

Espera::~Espera() = default;

void Espera::mostra(const QString& texto) {
    janela_->setText(texto);
    if (!janela_->isVisible()) {
        const QWidget* frente = QApplication::activeWindow();
        janela_->move((frente ? frente->geometry() : janela_->screen()->geometry()).center() - janela_->rect().center());
        janela_->show();
        QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);  // it cannot paint before the system has mapped it
    }
    janela_->repaint();
}

void Espera::esconde() { janela_->hide(); }

}  // namespace pos
