#pragma once

#include <QPointer>
#include <QWidget>

// Reminds whoever may see the financial summary of overdue bills, with a toast: when the window is shown, then every ten minutes.
class LembreteFinanceiro : public QObject {
public:
    explicit LembreteFinanceiro(QWidget* janela);
    void VerificaContas();

private:
    void MostraPopUp(const QString& mensagem);

    QWidget* janela_;
    QPointer<QWidget> popup_;
    bool AbertoResumo = false;
};
