#pragma once

#include <QScrollArea>

#include "regras_do_pagamento.h"

namespace pos {

// The payment forms with their amounts, and what each has taken already. The one field in which they are typed lies on the current row.
class ListaDeFormas : public QScrollArea {
public:
    ListaDeFormas(const Formas& formas, const VendaAberta& venda, QWidget* pai);

    std::function<void(int linha)> aoClicar;

    void recebe(QWidget* campo);
    void mostra(int atual);  // it grows with the list and never shrinks, so nothing below it moves

private:
    bool eventFilter(QObject* alvo, QEvent* evento) override;
    bool focusNextPrevChild(bool adiante) override { return QWidget::focusNextPrevChild(adiante); }
    QRect lugarDa(int linha) const;
    void posicionaCampo();
    void pinta();

    const Formas& formas_;
    const VendaAberta& venda_;
    QWidget *linhas_, *campo_ = nullptr;
    int atual_ = 0;
};

}  // namespace pos
