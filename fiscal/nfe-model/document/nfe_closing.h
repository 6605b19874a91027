#pragma once

// What follows the items: totals, transport, billing, payment and the closing groups.

#include "nfe_reform.h"

struct TICMSTot {
    Currency vBC, vICMS, vICMSDeson, vFCPUFDest, vICMSUFDest, vICMSUFRemet, vFCP, vBCST, vST, vFCPST, vFCPSTRet;
    Currency vProd, vFrete, vSeg, vDesc, vII, vIPI, vIPIDevol, vPIS, vCOFINS, vOutro, vNF, vTotTrib;
    Currency vICMSMono, vICMSMonoReten, vICMSMonoRet, qBCMono, qBCMonoReten, qBCMonoRet;
    bool operator==(const TICMSTot&) const = default;
};

struct TISSQNtot {
    Currency vServ, vBC, vISS, vPIS, vCOFINS;
    QDate dCompet;
    Currency vDeducao, vOutro, vDescIncond, vDescCond, vISSRet;
    TRegTribISSQN cRegTrib{};
    bool operator==(const TISSQNtot&) const = default;
};

struct TretTrib {
    Currency vRetPIS, vRetCOFINS, vRetCSLL, vBCIRRF, vIRRF, vBCRetPrev, vRetPrev;
    bool operator==(const TretTrib&) const = default;
};

// Nothing adds the items up, whoever builds the invoice fills these.
struct TTotal {
    TICMSTot ICMSTot;
    TISSQNtot ISSQNtot;
    TretTrib retTrib;
    TISTot ISTot;
    TIBSCBSTot IBSCBSTot;
    Currency vNFTot;
    bool operator==(const TTotal&) const = default;
};

struct TTransporta {
    QString CNPJCPF, xNome, IE, xEnder, xMun, UF;
    bool operator==(const TTransporta&) const = default;
};

struct TretTransp {
    Currency vServ, vBCRet, pICMSRet, vICMSRet;
    QString CFOP;
    int cMunFG = 0;
    bool operator==(const TretTransp&) const = default;
};

// A vehicle or trailer, present when it has a plate.
struct TveicTransp {
    QString placa, UF, RNTC;
    bool operator==(const TveicTransp&) const = default;
};
using TReboqueCollectionItem = TveicTransp;

struct TLacresCollectionItem {
    QString nLacre;
    bool operator==(const TLacresCollectionItem&) const = default;
};

struct TVolCollectionItem {
    int qVol = 0;
    QString esp, marca, nVol;
    Currency pesoL, pesoB;
    std::vector<TLacresCollectionItem> Lacres;
    bool operator==(const TVolCollectionItem&) const = default;
};

struct TTransp {
    TnfModalidadeFrete modFrete{};
    TTransporta Transporta;
    TretTransp retTransp;
    TveicTransp veicTransp;
    std::vector<TVolCollectionItem> Vol;
    std::vector<TReboqueCollectionItem> Reboque;
    QString vagao, balsa;
    bool operator==(const TTransp&) const = default;
};

struct TFat {
    QString nFat;
    Currency vOrig, vDesc, vLiq;
    bool operator==(const TFat&) const = default;
};

struct TDupCollectionItem {
    QString nDup;
    QDate dVenc;
    Currency vDup;
    bool operator==(const TDupCollectionItem&) const = default;
};

struct TCobr {
    TFat Fat;
    std::vector<TDupCollectionItem> Dup;
    bool operator==(const TCobr&) const = default;
};

struct TpagCollectionItem {
    TnfFormaPagamento tPag{};
    QString xPag;
    Currency vPag;
    TtpIntegra tpIntegra{};  // the card's fields are written only when this is informed
    QString CNPJ;
    TnfBandeiraCartao tBand = bcNenhuma;
    QString cAut;
    TnfIndicadorPagamento indPag = ipNenhum;
    QDate dPag;
    QString CNPJPag, UFPag, CNPJReceb, idTermPag;
    bool operator==(const TpagCollectionItem&) const = default;
};

struct TpagCollection : std::vector<TpagCollectionItem> {
    Currency vTroco;
    bool operator==(const TpagCollection&) const = default;
};

struct TinfIntermed {
    QString CNPJ, idCadIntTran;
    bool operator==(const TinfIntermed&) const = default;
};

struct TobsItem {
    QString xCampo, xTexto;
    bool operator==(const TobsItem&) const = default;
};
using TobsContCollectionItem = TobsItem;
using TobsFiscoCollectionItem = TobsItem;

struct TprocRefCollectionItem {
    QString nProc;
    TnfIndicadorProcesso indProc{};
    TtpAto tpAto{};
    bool operator==(const TprocRefCollectionItem&) const = default;
};

struct TInfAdic {
    QString infAdFisco, infCpl;
    std::vector<TobsItem> obsCont, obsFisco;
    std::vector<TprocRefCollectionItem> procRef;
    bool operator==(const TInfAdic&) const = default;
};

struct TExporta {
    QString UFembarq, xLocEmbarq;  // before layout 3.10
    QString UFSaidaPais, xLocExporta, xLocDespacho;
    bool operator==(const TExporta&) const = default;
};

struct TCompra {
    QString xNEmp, xPed, xCont;
    bool operator==(const TCompra&) const = default;
};

struct TForDiaCollectionItem {
    int dia = 0;
    Decimal qtde;
    bool operator==(const TForDiaCollectionItem&) const = default;
};

struct TDeducCollectionItem {
    QString xDed;
    Currency vDed;
    bool operator==(const TDeducCollectionItem&) const = default;
};

struct Tcana {
    QString safra, ref;
    std::vector<TForDiaCollectionItem> fordia;
    Decimal qTotMes, qTotAnt, qTotGer;
    std::vector<TDeducCollectionItem> deduc;
    Currency vFor, vTotDed, vLiqFor;
    bool operator==(const Tcana&) const = default;
};

struct TinfNFeSupl {
    QString qrCode, urlChave;
    bool operator==(const TinfNFeSupl&) const = default;
};

struct TinfRespTec {
    QString CNPJ, xContato, email, fone;
    int idCSRT = 0;  // these two are only read: the writer takes them from its options
    QString hashCSRT;
    bool operator==(const TinfRespTec&) const = default;
};

struct TdefensivoCollectionItem {
    QString nReceituario, CPFRespTec;
    bool operator==(const TdefensivoCollectionItem&) const = default;
};

struct TguiaTransito {
    QString UFGuia;
    TtpGuia tpGuia{};
    QString serieGuia, nGuia;
    bool operator==(const TguiaTransito&) const = default;
};

struct Tagropecuario {
    std::vector<TdefensivoCollectionItem> defensivo;
    TguiaTransito guiaTransito;
    bool operator==(const Tagropecuario&) const = default;
};
