#pragma once

#include "core/forms/campos.h"

// A margin that gives a price. One that a "Não" has brought back gives none: it is rounded, and the price beside it may be another.
class TMargem : public TCurrencyEdit {
public:
    using TCurrencyEdit::TCurrencyEdit;
    CAMPO_ATRIBUIVEL(TMargem)

    // For the screen's constructor. `daPreco` is told whether the doubt was asked about, and confirmed.
    void aoDigitar(const std::function<QString()>& duvida, const std::function<void(bool confirmada)>& daPreco) {
        confirma([this, duvida] {
            const QString texto = duvida();
            perguntada_ = !texto.isEmpty();
            return texto;
        });
        aoSair([this, daPreco] {
            const bool perguntada = std::exchange(perguntada_, false);
            if (!perguntada || valor() != antes()) daPreco(perguntada);
        });
    }

private:
    bool perguntada_ = false;
};
