#pragma once

// The identification of an invoice and its parties.

#include <QDateTime>
#include <QStringList>
#include <vector>

#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "platform/base/numeros.h"

inline constexpr int codigoDoBrasil = 1058;

struct TinfNFe {
    QString ID;         // "NFe" and the access key, set by the writer
    double Versao = 0;  // the layout: set it to 4 before writing
    bool operator==(const TinfNFe&) const = default;
};

// A paper invoice, present when it has a number.
struct TRefNF {
    int cUF = 0;
    QString AAMM, CNPJ;
    int modelo = 0, serie = 0, nNF = 0;
    bool operator==(const TRefNF&) const = default;
};

// A rural producer's invoice, present when it has a number.
struct TRefNFP {
    int cUF = 0;
    QString AAMM, CNPJCPF, IE, modelo;
    int serie = 0, nNF = 0;
    bool operator==(const TRefNFP&) const = default;
};

// A fiscal printer's coupon, present when it has a counter.
struct TRefECF {
    TnfECFModRef modelo{};
    QString nECF, nCOO;
    bool operator==(const TRefECF&) const = default;
};

struct TNFrefCollectionItem {
    QString refNFe, refNFeSig, refCTe;
    TRefNF RefNF;
    TRefECF RefECF;
    TRefNFP RefNFP;
    bool operator==(const TNFrefCollectionItem&) const = default;
};

// A government purchase, present when both codes are set.
struct TgCompraGov {
    TtpEnteGov tpEnteGov{};
    Currency pRedutor;
    TtpOperGov tpOperGov{};
    bool operator==(const TgCompraGov&) const = default;
};

struct TIde {
    int cUF = 0;
    int cNF = 0;  // 0 lets the writer draw one, -2 stands for a real 0
    QString natOp;
    TnfIndicadorPagamento indPag{};  // before layout 4.00
    int modelo = 0;                  // 55 or 65
    int serie = 0, nNF = 0;
    QDateTime dEmi, dSaiEnt;
    QTime hSaiEnt;  // before layout 3.00
    TTipoNFe tpNF{};
    TnfDestinoOperacao idDest{};
    int cMunFG = 0;
    std::vector<TNFrefCollectionItem> NFref;
    TFiscTipoImpressao tpImp{};
    TFiscTipoEmissao tpEmis{};
    int cDV = 0;
    TFiscTipoAmbiente tpAmb{};
    TnfFinalidadeNFe finNFe{};
    TnfConsumidorFinal indFinal{};
    TnfPresencaComprador indPres{};
    TindIntermed indIntermed{};
    TFiscProcessoEmissao procEmi{};
    QString verProc;
    QDateTime dhCont;
    QString xJust;
    int cMunFGIBS = 0;
    TtpNFDebito tpNFDebito{};
    TtpNFCredito tpNFCredito{};
    TgCompraGov gCompraGov;
    QStringList gPagAntecipado;  // access keys of the invoices paid in advance
    QDate dPrevEntrega;
    bool operator==(const TIde&) const = default;
};

struct TEnderecoNFe {
    QString xLgr, nro, xCpl, xBairro;
    int cMun = 0;
    QString xMun, UF;
    int CEP = 0;
    int cPais = codigoDoBrasil;
    QString xPais = QStringLiteral("BRASIL");
    QString fone;
    bool operator==(const TEnderecoNFe&) const = default;
};
using TenderEmit = TEnderecoNFe;
using TEnderDest = TEnderecoNFe;

struct TEmit {
    QString CNPJCPF, xNome, xFant;
    TenderEmit EnderEmit;
    QString IE, IEST, IM, CNAE;
    TnfCRT CRT = crtRegimeNormal;
    bool operator==(const TEmit&) const = default;
};

// The tax office that issues for a taxpayer, present when it has a CNPJ.
struct TAvulsa {
    QString CNPJ, xOrgao, matr, xAgente, fone, UF, nDAR;
    QDate dEmi;
    Currency vDAR;
    QString repEmi;
    QDate dPag;
    bool operator==(const TAvulsa&) const = default;
};

struct TDest {
    QString CNPJCPF, idEstrangeiro, xNome;
    TEnderDest EnderDest;
    TindIEDest indIEDest{};
    QString IE, ISUF, IM, Email;
    bool operator==(const TDest&) const = default;
};

// A place of pickup or delivery, present when it has a street.
struct TLocalNFe {
    QString CNPJCPF, xNome, xLgr, nro, xCpl, xBairro;
    int cMun = 0;
    QString xMun, UF;
    int CEP = 0, cPais = 0;
    QString xPais, fone, Email, IE;
    bool operator==(const TLocalNFe&) const = default;
};
using TRetirada = TLocalNFe;
using TEntrega = TLocalNFe;

struct TautXMLCollectionItem {
    QString CNPJCPF;
    bool operator==(const TautXMLCollectionItem&) const = default;
};
