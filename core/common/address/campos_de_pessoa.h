#pragma once

#include "core/forms/campos.h"

TComboBox::Itens siglasDosEstados();  // the 27, in alphabetical order
TComboBox::Itens estadosEExterior();  // and "EX" after them

// A CPF or CNPJ, held with its punctuation. It follows the field above it that says "F" or "J"; without one it is a CNPJ.
class TDocumento : public TMaskEdit {
public:
    TDocumento(Lugar* lugar, QString rotulo, const QString& coluna, Campo* tipoDePessoa = nullptr, Op op = {});
    CAMPO_ATRIBUIVEL(TDocumento)

    bool pessoaFisica() const { return tipo_ && tipo_->texto() == "F"; }
    void confereDigitos();  // in the constructor: "CPF Inválido" or "CNPJ Inválido" on leaving; a blank one passes

protected:
    void escreve(const Valor& valor) override;
    void atualiza() override;

private:
    void ajustaMascara();
    Campo* tipo_;
};

// A telephone under a mask that makes room for a mobile's ninth digit when it is typed.
class TTelefone : public TMaskEdit {
public:
    TTelefone(Lugar* lugar, QString rotulo, const QString& coluna, Op op = {});
    CAMPO_ATRIBUIVEL(TTelefone)
    Valor valor() const override;

protected:
    void escreve(const Valor& valor) override;

private:
    void acompanhaDigitos();
    bool comNono_ = false;
};
