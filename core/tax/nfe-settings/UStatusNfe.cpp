#include "UStatusNfe.h"

#include <QBoxLayout>
#include <QLabel>
#include <QPointer>
#include <QScreen>

#include "fiscal/nfe-services/fisc_nfe.h"
#include "platform/controls/estilo.h"
#include "platform/controls/icones.h"

TFrmStatusNfe::TFrmStatusNfe()
    : QWidget(nullptr, Qt::SplashScreen | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus), LblStatus(new QLabel) {
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAttribute(Qt::WA_QuitOnClose, false);
    setAutoFillBackground(true);
    setPalette(QPalette(noite));
    setFixedSize(563, 71);

    auto* sinal = new QLabel;
    sinal->setPixmap(imagemDoIcone(Icone::Espera, 36, paleta::branco));
    LblStatus->setTextFormat(Qt::PlainText);
    LblStatus->setStyleSheet("font-size: 18px; color: " + paleta::branco.name());
    auto* fila = new QHBoxLayout(this);
    fila->setContentsMargins(20, 0, 20, 0);
    fila->setSpacing(medida::margem);
    fila->addWidget(sinal);
    fila->addWidget(LblStatus, 1);
    move(screen()->availableGeometry().center() - rect().center());
}

void TFrmStatusNfe::mostra(const QString& texto) {
    LblStatus->setText(texto);
    show();
    raise();
    repaint();
}

void mostraAndamentoDe(TFiscNFe& nfe) {
    QObject::connect(&nfe, &TFiscNFe::OnStatusChange, &nfe, [janela = QPointer<TFrmStatusNfe>()](TStatusFiscNFe status) mutable {
        if (status == stIdle) delete janela;
        const QString texto = textoDoStatus(status);
        if (texto.isEmpty()) return;
        if (!janela) janela = new TFrmStatusNfe;
        janela->mostra(texto);
    });
}
