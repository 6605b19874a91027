#pragma once

#include "campos.h"

// A password or key. Its value is the stored form, and what is stored is never shown: the box begins empty, and untouched it keeps
// what it had. Typing replaces it; emptying removes it, and with `.vazioNulo = false` stores the form of the empty text.
// What an older version left in the clear is protected when its record is saved.
class TSegredo : public TEdit {
public:
    enum Forma { Resumo, Cifrado };  // only ever compared; handed on to somebody

    TSegredo(Lugar* lugar, QString rotulo, const QString& coluna, Forma forma, Op op = {.letras = Op::ComoDigitado, .colunas = 2});
    CAMPO_ATRIBUIVEL(TSegredo)
    Valor valor() const override;
    bool vazio() const override { return tocado_ ? edicao_->text().isEmpty() : guardado_.vazio(); }
    bool tocado() const { return tocado_; }
    QString claro() const;  // of a Cifrado: what was typed, or else what is stored

protected:
    void escreve(const Valor& valor) override;
    void atualiza() override;
    Valor reforma(const Valor& guardado) const override;

private:
    QString formaDe(const QString& claro) const;

    Forma forma_;
    Valor guardado_;
    mutable std::optional<Valor> novo_;  // each protection of one text differs, and a digest is slow
    bool tocado_ = false;
};
