/*
 * Gathers the taxes of one item in TImposto, which embeds one object per tax, including TgIS and
 * TIBSCBS from the reform header. Since they all exist in memory at any time, codes and amounts
 * decide what gets written. The ICMS code reaches the members of TICMS through member pointers, so
 * a new ICMS field needs an entry in its campos table and in its group lines before it is both
 * read and written. Equality is generated member by member.
 */
#pragma once

// The taxes of an item. Nothing is computed here: whoever builds the invoice fills bases, rates and values.

#include "nfe_reform.h"

// The issuer's regime decides whether CST or CSOSN counts, and that code which of the fields are written.
struct TICMS {
    TOrigemMercadoria orig{};
    // Also selects the group element: cstPart10 and cst10 are separate values, as are cstRep60 and
    // cst60, because the groups ICMSPart and ICMSST reuse codes of the ordinary ones.
    TCSTIcms CST{};
    TCSOSNIcms CSOSN{};
    TnfDeterminacaoBaseIcms modBC{};
    // An amount above zero is enough to bring an optional set of fields into the output, so values
    // left over from another situation should be cleared.
    Currency pRedBC, vBC, pICMS, vICMS;
    TnfDeterminacaoBaseIcmsST modBCST{};
    Currency pMVAST, pRedBCST, vBCST, pICMSST, vICMSST;
    QString UFST;
    Currency pBCOp, vBCSTRet, vICMSSTRet;
    TnfMotivoDesoneracaoICMS motDesICMS{};
    Currency pCredSN, vCredICMSSN, vBCSTDest, vICMSSTDest, vICMSDeson, vICMSOp, pDif, vICMSDif;
    Currency vBCFCP, pFCP, vFCP, vBCFCPST, pFCPST, vFCPST, vBCFCPSTRet, pFCPSTRet, vFCPSTRet;
    Currency pST, pRedBCEfet, vBCEfet, pICMSEfet, vICMSEfet, vICMSSubstituto, vICMSSTDeson;
    TnfMotivoDesoneracaoICMS motDesICMSST{};
    Currency vFCPDif, vFCPEfet, pFCPDif;
    Currency adRemICMS, vICMSMono, adRemICMSReten, vICMSMonoReten, vICMSMonoDif, adRemICMSRet, vICMSMonoRet;
    Currency qBCMono, qBCMonoReten, pRedAdRem;
    TmotRedAdRem motRedAdRem{};
    Currency vICMSMonoOp, qBCMonoRet;
    TIndicadorEx indDeduzDeson{};
    QString cBenefRBC;
    bool operator==(const TICMS&) const = default;
};

struct TIPI {
    QString clEnq, CNPJProd, cSelo;
    int qSelo = 0;
    QString cEnq;
    TnfCstIpi CST{};
    Currency vBC, qUnid, vUnid, pIPI, vIPI;
    bool operator==(const TIPI&) const = default;
};

struct TII {
    Currency vBc, vDespAdu, vII, vIOF;
    bool operator==(const TII&) const = default;
};

struct TPIS {
    TCSTPis CST{};
    Currency vBC, pPIS, vPIS, qBCProd, vAliqProd;
    bool operator==(const TPIS&) const = default;
};

struct TPISST {
    // Spelt vBc and pPis here, against vBC and pPIS in TPIS; C++ takes them as different names.
    Currency vBc, pPis, qBCProd, vAliqProd, vPIS;
    TIndSomaPISST indSomaPISST{};
    bool operator==(const TPISST&) const = default;
};

struct TCOFINS {
    TCSTCofins CST{};
    // vBCProd and qBCProd are two separate members; TCOFINSST below has only the second.
    Currency vBC, pCOFINS, vCOFINS, vBCProd, vAliqProd, qBCProd;
    bool operator==(const TCOFINS&) const = default;
};

struct TCOFINSST {
    Currency vBC, pCOFINS, qBCProd, vAliqProd, vCOFINS;
    TIndSomaCOFINSST indSomaCOFINSST{};
    bool operator==(const TCOFINSST&) const = default;
};

struct TISSQN {
    Currency vBC, vAliq, vISSQN;
    int cMunFG = 0;
    QString cListServ;  // makes the item a service
    TnfISSQNcSitTrib cSitTrib{};
    Currency vDeducao, vOutro, vDescIncond, vDescCond;
    TnfindISSRet indISSRet{};
    Currency vISSRet;
    TnfindISS indISS{};
    QString cServico;
    int cMun = 0, cPais = 0;
    QString nProcesso;
    TindIncentivo indIncentivo{};
    bool operator==(const TISSQN&) const = default;
};

// The share of the state of destination, present when pICMSInterPart is above zero.
struct TICMSUFDest {
    // With pICMSInterPart at zero the whole group is absent, whatever the other members hold.
    Currency vBCUFDest, vBCFCPUFDest, pFCPUFDest, pICMSUFDest, pICMSInter, pICMSInterPart, vFCPUFDest, vICMSUFDest, vICMSUFRemet;
    bool operator==(const TICMSUFDest&) const = default;
};

struct TImposto {
    Currency vTotTrib;
    TICMS ICMS;
    TIPI IPI;
    TII II;
    TPIS PIS;
    TPISST PISST;
    TCOFINS COFINS;
    TCOFINSST COFINSST;
    TISSQN ISSQN;
    TICMSUFDest ICMSUFDest;
    TgIS ISel;
    TIBSCBS IBSCBS;
    bool operator==(const TImposto&) const = default;
};
