#pragma once

#include <QLabel>
#include <functional>

// User, company, date, clock, release and the sign of the updater.
class BarraDeEstado : public QWidget {
public:
    explicit BarraDeEstado(std::function<void()> atualiza);
    void mostraSessao();

private:
    void mostraHora();
    bool eventFilter(QObject* alvo, QEvent* evento) override;

    QLabel *quem_, *quando_;
    std::function<void()> atualiza_;
};
