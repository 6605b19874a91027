#pragma once

// An invoice as the XML of the tax authority, and back. XML is UTF-8, without declaration or indentation.

#include <QByteArray>
#include <optional>

#include "fiscal/nfe-model/document/nfe_document.h"
#include "fiscal/nfe-model/xml/xml_text.h"

struct TNFeXmlWriterOptions : TFiscXmlWriterOptions {
    bool CamposFatObrigatorios = true;
    TForcarGeracaoTag ForcarGerarTagRejeicao938 = fgtNunca;  // the retained ST of the ICMS, even when zero
    TForcarGeracaoTag ForcarGerarTagRejeicao906 = fgtNunca;  // the effective ICMS for a final consumer, even when zero
    int IdCSRT = 0;
    QString CSRT;                      // only its hash with the key is written
    std::optional<int> minutosDoFuso;  // from UTC, such as -180; without it the zone of the issuer's state

    bool NormatizarMunicipios = false;  // looks up a missing code or name
    QString PathArquivoMunicipios;
    bool AjustarTagNro = false;
    bool GerarTagIPIparaNaoTributado = true;
    bool ValidarInscricoes = false;
    bool ValidarListaServicos = false;
    TFiscTagAssinatura GerarTagAssinatura = taSomenteSeAssinada;
};

struct XmlGerado {
    QByteArray xml;
    QStringList alertas;  // one line for each missing, too long or invalid value; the value is written all the same
};

// <NFe>, or <nfeProc> when the invoice has a protocol. Never stops at a bad value.
// It changes the invoice: ID, cNF and cDV (store them before sending, or a second try gets another key), "SEM GTIN", cEnq, and in
// homologation the recipient's name and the first product of an NFC-e.
// Never write again what was read or authorised: the signature would not hold. Keep its text.
XmlGerado GerarXml(TNFe& nfe, const TNFeXmlWriterOptions& opcoes = {});

// A signed NFC-e with the <infNFeSupl> of `nfe` put before its signature, which does not cover it.
QByteArray comInfNFeSupl(QByteArray xmlAssinado, const TNFe& nfe);

QString ObterNomeArquivo(const TNFe& nfe);  // the key and "-nfe.xml"

// <NFe> or <nfeProc> of any layout, in the encoding it declares. What the document lacks stays as it was, and an unknown code reads
// as "none". Fails with Erro only on what is no invoice.
void LerXml(QByteArrayView xml, TNFe& destino);
TNFe LerXml(QByteArrayView xml);
