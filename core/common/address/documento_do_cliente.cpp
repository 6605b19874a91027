#include "documento_do_cliente.h"

#include "platform/base/digitos.h"

QString recusaDoDocumento(const QString& documento, bool podeFaltar, bool confereDigitos) {
    const auto letras = documento.size();
    if (letras == 0)
        return podeFaltar ? "" : "CPF/CNPJ não pode ser vazio!\rPara cadastrar em branco, altere o parâmetro no cadastro da empresa.";
    if (letras < 11) return "CPF Inválido! Deve possuir 11 dígitos.";
    if (letras != 11 && letras != 14) return "CNPJ Inválido! Deve possuir 14 dígitos.";
    if (!confereDigitos || cpfOuCnpjValido(documento)) return {};
    return letras == 11 ? "CPF Inválido! Verifique os números digitados." : "CNPJ Inválido! Verifique os números digitados.";
}
