#pragma once

// One NF-e or NFC-e in memory: plain values named after the tags of the layout; nfe_xml.h writes and reads them.
// An empty text, a zero and an invalid date mean "not informed". Times are those on the issuer's wall clock.

#include "nfe_closing.h"
#include "nfe_header.h"
#include "nfe_product.h"
#include "nfe_taxes.h"

struct TDetCollectionItem {
    TProd Prod;
    TImposto Imposto;
    Currency pDevol, vIPIDevol;
    QString infAdProd;
    TobsItem obsCont, obsFisco;
    Currency vItem;
    TDFeReferenciado DFeReferenciado;
    bool operator==(const TDetCollectionItem&) const = default;
};

// Empty it before writing a changed invoice, or the old signature is written again.
struct TSignature {
    QString URI, DigestValue, SignatureValue, X509Certificate;
    bool operator==(const TSignature&) const = default;
};

// The protocol of the authorisation, present when it has a number.
struct TProcNFe {
    TFiscTipoAmbiente tpAmb{};
    QString verAplic, chNFe;
    QDateTime dhRecbto;
    QString nProt, digVal;
    int cStat = 0;
    QString xMotivo;
    int cMsg = 0;
    QString xMsg;
    bool operator==(const TProcNFe&) const = default;
};

struct TNFe {
    TinfNFe infNFe;
    TIde Ide;
    TEmit Emit;
    TAvulsa Avulsa;
    TDest Dest;
    TRetirada Retirada;
    TEntrega Entrega;
    std::vector<TautXMLCollectionItem> autXML;
    std::vector<TDetCollectionItem> Det;
    TTotal Total;
    TTransp Transp;
    TCobr Cobr;
    TpagCollection pag;
    TinfIntermed infIntermed;
    TInfAdic InfAdic;
    TExporta exporta;
    TCompra compra;
    Tcana cana;
    TinfRespTec infRespTec;
    Tagropecuario agropecuario;
    TinfNFeSupl infNFeSupl;
    TSignature signature;
    TProcNFe procNFe;
    bool operator==(const TNFe&) const = default;
};
