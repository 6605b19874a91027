#pragma once

#include "fiscal/nfe-model/codes/code_table.h"

struct EFiscDFeException : EFiscException {
    using EFiscException::EFiscException;
};

// Whatever fails in the NF-e component.
struct EFiscNFeException : EFiscDFeException {
    using EFiscDFeException::EFiscDFeException;
    bool registrada = false;  // already given to the log
};

// Ours could not be used: neither to send nor to sign anything else.
struct EFiscNFeCertificado : EFiscNFeException {
    using EFiscNFeException::EFiscNFeException;
};

// No answer could be had from the authority.
struct EFiscNFeComunicacao : EFiscNFeException {
    EFiscNFeComunicacao(const QString& texto, bool enviado) : EFiscNFeException(texto), enviado(enviado) {}
    bool enviado;  // false when the request certainly did not leave
};
