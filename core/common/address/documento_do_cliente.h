#pragma once

#include <QString>

// Why a customer's CPF or CNPJ, given without its punctuation, is not accepted; empty when it is.
// The two switches are the company's CADASTRAR_CLIENTE_SEM_CPF and VALIDA_CPFCNPJ.
QString recusaDoDocumento(const QString& documento, bool podeFaltar, bool confereDigitos);
