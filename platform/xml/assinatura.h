#pragma once

#include "certificado.h"
#include "xml.h"

// Enveloped XML signatures in the form that the tax authorities agreed on: Canonical XML 1.0, SHA-1, RSA,
// one reference to the `Id` of a child of the root, and the holder's certificate alone.

struct ErroDeAssinatura : Erro {
    enum Causa { ForaDoPadrao, NaoConfere };
    ErroDeAssinatura(Causa causa, const QString& texto) : Erro(texto), causa(causa) {}
    Causa causa;
};

// The same text, to the byte, with the signature of that element as the last child of the root.
QByteArray assinaXml(const QByteArray& xml, std::string_view elemento, const Certificado& certificado);

// The certificate that signed that element; whether it is trusted is the caller's business.
Certificado confereAssinatura(const DocumentoXml& documento, std::string_view elemento);

// The `DigestValue` of the signature that is a child of this element, in Base64; empty when there is none.
QString resumoAssinado(ElementoXml assinado);
