#pragma once

#include <QPointer>

#include "pos/counter/payment-dialogs/dialogo_da_venda.h"

class QBoxLayout;

namespace pos {

// A window that lies on the sale screen, which it veils. It has a frame of its own and places its members itself.
class TJanelaDoCaixa : public TFrmDaVenda {
public:
    TJanelaDoCaixa();
    ~TJanelaDoCaixa() override;

protected:
    static constexpr int larguraUtil = 468;

    QBoxLayout* montaMoldura();  // gives the column below the title
    static QLayout* linhasDeTeclas(const std::vector<std::pair<QString, QString>>& teclas);

    void showEvent(QShowEvent* evento) override;
    void hideEvent(QHideEvent* evento) override;
    void paintEvent(QPaintEvent*) override;

private:
    QPointer<QWidget> veu_;
};

}  // namespace pos
