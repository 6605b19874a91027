#pragma once

// <nfeProc>: the signed invoice, byte for byte, followed by its protocol. It is the form in which an authorised invoice is kept and
// handed on. A result has either its XML, with declaration, or alerts; the protocol of another key is one.

#include "nfe_xml.h"

QByteArray notaAssinada(const QByteArray& xml);  // the <NFe> alone, in UTF-8; fails on what is no XML

XmlGerado GerarNFeProc(const QByteArray& XML_NFe, const QByteArray& XML_prot, const QString& Versao = "4.00");  // <protNFe> as received
XmlGerado GerarNFeProc(const QByteArray& XML_NFe, const TProcNFe& protocolo, const QString& Versao = "4.00");

// From the file of the invoice and that of an answer (of a receipt or of a situation) that holds its protocol.
XmlGerado GerarNFeProcDosArquivos(
    const QString& PathNFe, const QString& PathRetConsReciNFe, const QString& PathRetConsSitNFe, const QString& Versao = "4.00");

QByteArray GerarSignature(const TSignature& assinatura);  // <Signature>
