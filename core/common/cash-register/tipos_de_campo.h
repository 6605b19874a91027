#pragma once

#include "core/forms/campos.h"

// The kinds of field that the encodings of a CAIXA row need.

// Stored without the blanks around it.
struct TTextoAparado : TEdit {
    using TEdit::TEdit;
    CAMPO_ATRIBUIVEL(TTextoAparado)
    Valor valor() const override {
        const QString texto = edicao_->text().trimmed();
        return texto.isEmpty() ? Valor() : texto;
    }
};

struct TNumeroOuZero : TAlignEdit {
    using TAlignEdit::TAlignEdit;
    CAMPO_ATRIBUIVEL(TNumeroOuZero)
    Valor valor() const override { return edicao_->text().toInt(); }
};

// A list that stores the position of its item, counted from `primeiro`. No choice is the number before that.
class TListaPorPosicao : public TComboBox {
public:
    TListaPorPosicao(Lugar* lugar, QString rotulo, const QString& coluna, const QStringList& textos, int primeiro, Op op);
    CAMPO_ATRIBUIVEL(TListaPorPosicao)
    Valor valor() const override { return TComboBox::valor().nulo() ? nenhum_ : TComboBox::valor(); }

private:
    void escreve(const Valor& valor) override { TComboBox::escreve(valor == nenhum_ ? Valor() : valor); }
    Valor nenhum_;
};

// The day of a moment, which it stores together with the time in the field after it.
class TDataComHora : public TDateEdit {
public:
    TDataComHora(Lugar* lugar, QString rotulo, const QString& coluna, TTimeEdit& hora, Op op);
    CAMPO_ATRIBUIVEL(TDataComHora)
    Valor valor() const override;

private:
    void escreve(const Valor& valor) override;
    TTimeEdit& hora_;
};

TComboBox::Itens itensNumerados(const QStringList& textos, int primeiro);
