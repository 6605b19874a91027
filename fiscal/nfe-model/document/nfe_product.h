/*
 * Holds the goods part of an invoice item as plain values, with TProd as the root that owns the
 * other types directly or through one another. Blocks that occur at most once, such as the vehicle
 * and the fuel, are embedded and so exist in memory even when the item has none; a key field tells
 * whether they count. Repeated blocks are vectors, where empty means none. Equality is generated
 * member by member, so a new field joins the comparison by itself. Nothing here checks or derives
 * amounts.
 */
#pragma once

// The goods of an item.

#include <QDateTime>
#include <QStringList>
#include <vector>

#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "platform/base/numeros.h"

// Held in the adi list of a TDICollectionItem. Comparing two declarations compares these lists
// element by element, so the same entries in another order count as different.
struct TAdiCollectionItem {
    int nAdicao = 0, nSeqAdi = 0;
    QString cFabricante;
    Currency vDescDI;
    QString nDraw;
    bool operator==(const TAdiCollectionItem&) const = default;
};

// An import declaration.
struct TDICollectionItem {
    QString nDi;
    QDate dDi;
    QString xLocDesemb, UFDesemb;
    QDate dDesemb;
    // The braces set the enumeration to its zero value. Without them a fresh object would hold an
    // indeterminate value, and the generated comparison would read it.
    TnfTipoViaTransp tpViaTransp{};
    Currency vAFRMM;
    TnfTipoIntermedio tpIntermedio{};
    QString CNPJ, UFTerceiro, cExportador;
    std::vector<TAdiCollectionItem> adi;
    bool operator==(const TDICollectionItem&) const = default;
};

struct TdetExportCollectionItem {
    QString nDraw, nRE, chNFe;
    Currency qExport;
    bool operator==(const TdetExportCollectionItem&) const = default;
};

// The same four batch fields, nLote, qLote, dFab and dVal, also stand in TMedCollectionItem, so
// code that moves a batch has to choose by layout which of the two it fills.
struct TRastroCollectionItem {
    QString nLote;
    Currency qLote;
    QDate dFab, dVal;
    QString cAgreg;
    bool operator==(const TRastroCollectionItem&) const = default;
};

struct TMedCollectionItem {
    QString cProdANVISA, xMotivoIsencao;
    QString nLote;  // the batch stands here only before layout 4.00
    Currency qLote;
    QDate dFab, dVal;
    Currency vPMC;
    bool operator==(const TMedCollectionItem&) const = default;
};

struct TArmaCollectionItem {
    TnfTipoArma tpArma{};
    QString nSerie, nCano, descr;
    bool operator==(const TArmaCollectionItem&) const = default;
};

struct TCredPresumidoCollectionItem {
    QString cCredPresumido;
    Currency pCredPresumido, vCredPresumido;
    bool operator==(const TCredPresumidoCollectionItem&) const = default;
};

// A new vehicle, present when it has a chassis.
struct TveicProd {
    TnfTipoOperacao tpOP{};
    QString chassi, cCor, xCor, pot, Cilin, pesoL, pesoB, nSerie, tpComb, nMotor, CMT, dist;
    int anoMod = 0, anoFab = 0;
    QString tpPint;
    int tpVeic = 0, espVeic = 0;
    QString VIN;
    TnfCondicaoVeiculo condVeic{};
    QString cMod, cCorDENATRAN;
    int lota = 0, tpRest = 0;
    // Looked up from tpComb at each call and not stored, so it follows a change of tpComb and
    // plays no part in the comparison.
    QString CombDescricao() const { return descricaoDoCombustivel(tpComb); }
    bool operator==(const TveicProd&) const = default;
};

struct TCIDE {
    Currency qBCProd, vAliqProd, vCIDE;
    bool operator==(const TCIDE&) const = default;
};

struct TICMSComb {
    Currency vBCICMS, vICMS, vBCICMSST, vICMSST;
    bool operator==(const TICMSComb&) const = default;
};

struct TICMSInter {
    Currency vBCICMSSTDest, vICMSSTDest;
    bool operator==(const TICMSInter&) const = default;
};

struct TICMSCons {
    Currency vBCICMSSTCons, vICMSSTCons;
    QString UFcons;
    bool operator==(const TICMSCons&) const = default;
};

// The meter of a fuel pump, present when it has a nozzle.
struct Tencerrante {
    int nBico = 0, nBomba = 0, nTanque = 0;
    Currency vEncIni, vEncFin;
    bool operator==(const Tencerrante&) const = default;
};

struct TorigCombCollectionItem {
    TindImport indImport{};
    int cUFOrig = 0;
    Currency pOrig;
    bool operator==(const TorigCombCollectionItem&) const = default;
};

// Fuel, present when it has a product code.
struct TComb {
    int cProdANP = 0;
    Currency pMixGN;
    QString descANP;
    Currency pGLP, pGNn, pGNi, vPart;
    QString CODIF;
    Currency qTemp;
    QString UFcons;
    TCIDE CIDE;
    TICMSComb ICMS;
    TICMSInter ICMSInter;
    TICMSCons ICMSCons;
    Tencerrante encerrante;
    Currency pBio;
    std::vector<TorigCombCollectionItem> origComb;
    bool operator==(const TComb&) const = default;
};

struct TProd {
    QString cProd;
    int nItem = 0;
    QString cEAN, xProd, NCM, EXTIPI, CFOP, uCom;
    Currency qCom;
    Decimal vUnCom;  // ten decimals
    Currency vProd;
    QString cEANTrib, uTrib;
    Currency qTrib;
    Decimal vUnTrib;
    Currency vFrete, vSeg, vDesc, vOutro;
    TnfIndicadorTotal IndTot{};
    std::vector<TDICollectionItem> DI;
    QString xPed, nItemPed;
    std::vector<TdetExportCollectionItem> detExport;
    std::vector<TRastroCollectionItem> rastro;
    TveicProd veicProd;
    std::vector<TMedCollectionItem> med;
    std::vector<TArmaCollectionItem> arma;
    TComb comb;
    QString nRECOPI, nFCI;
    QStringList NVE;
    QString CEST;
    // Named, unlike the other enumerations here, so the default does not depend on which
    // enumerator happens to have the value zero.
    TnfIndEscala indEscala = ieNenhum;
    QString CNPJFab, cBenef, cBarra, cBarraTrib;
    std::vector<TCredPresumidoCollectionItem> CredPresumido;
    TIndicadorEx indBemMovelUsado{};
    TTpCredPresIBSZFM tpCredPresIBSZFM{};
    bool operator==(const TProd&) const = default;
};
