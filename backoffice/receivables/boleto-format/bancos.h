#pragma once

#include "cedente.h"

namespace receber {

// What a bank makes of an issuer's data and a title's sequence.
struct NumeroDoBanco {
    QString numero, digito;
    QString impresso;      // "Nosso Número"
    QString beneficiario;  // "Agência/Código do Beneficiário"
    QString campoLivre;    // the barcode's last 25 digits
};

struct BancoDeCobranca {
    int numero;  // as the issuer's record has it
    QString codigo, digito, nome;
    NumeroDoBanco (*regra)(const Cedente&, const Titulo&);  // none: no boletos of this bank
    QString noCadastro = {};                                // its name in the issuer's registry, where that differs
    QString variacaoUsual = {};
};

const std::vector<BancoDeCobranca>& bancosDeCobranca();
const BancoDeCobranca& bancoDeCobranca(int numero);  // fails for one that is unknown, or has no boletos

// What does not fit the bank is refused by the name of its field, never cut.
NumeroDoBanco numeroDoBanco(const Cedente& cedente, const Titulo& titulo);
QString codigoDeBarras(const Cedente& cedente, const Titulo& titulo);
QString linhaDigitavel(const QString& codigoDeBarras);

}  // namespace receber
