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
