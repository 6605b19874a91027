/*
 * Carries the reform taxes as nested plain values: TgIS and TIBSCBS belong to an item, TISTot and
 * TIBSCBSTot to the whole invoice. Small groups such as TgDif and TgRed are shared by TgIBSUF,
 * TgIBSMun and TgCBS, so a field added to one of them shows up in all three. Groups are embedded
 * by value and therefore exist, at their defaults, even where they do not apply. No total is
 * derived from its parts here: a caller that changes a part has to set the sums as well.
 */
#pragma once

// The taxes of the consumption-tax reform: IS, IBS and CBS, of an item and in total.

#include <QDateTime>
#include <QStringList>
#include <vector>

#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "platform/base/numeros.h"

// The selective tax, present when it has a situation.
struct TgIS {
    TCSTIS CSTIS{};
    QString cClassTribIS;
    Currency vBCIS, pIS, pISEspec;
    QString uTrib;
    Currency qTrib, vIS;
    bool operator==(const TgIS&) const = default;
};

struct TgDif {
    Currency pDif, vDif;
    bool operator==(const TgDif&) const = default;
};

struct TgDevTrib {
    Currency vDevTrib;
    bool operator==(const TgDevTrib&) const = default;
};

struct TgRed {
    Currency pRedAliq, pAliqEfet;
    bool operator==(const TgRed&) const = default;
};

// Parallel to TgIBSMun and TgCBS, but the rate and the value carry the name of their branch, so
// only the three nested groups can be handled by common code.
struct TgIBSUF {
    Currency pIBSUF;
    TgDif gDif;
    TgDevTrib gDevTrib;
    TgRed gRed;
    Currency vIBSUF;
    bool operator==(const TgIBSUF&) const = default;
};

struct TgIBSMun {
    Currency pIBSMun;
    TgDif gDif;
    TgDevTrib gDevTrib;
    TgRed gRed;
    Currency vIBSMun;
    bool operator==(const TgIBSMun&) const = default;
};

struct TgCBS {
    Currency pCBS;
    TgDif gDif;
    TgDevTrib gDevTrib;
    TgRed gRed;
    Currency vCBS;
    bool operator==(const TgCBS&) const = default;
};

struct TgTribRegular {
    TCSTIBSCBS CSTReg{};
    QString cClassTribReg;
    Currency pAliqEfetRegIBSUF, vTribRegIBSUF, pAliqEfetRegIBSMun, vTribRegIBSMun, pAliqEfetRegCBS, vTribRegCBS;
    bool operator==(const TgTribRegular&) const = default;
};

struct TgTribCompraGov {
    Currency pAliqIBSUF, vTribIBSUF, pAliqIBSMun, vTribIBSMun, pAliqCBS, vTribCBS;
    bool operator==(const TgTribCompraGov&) const = default;
};

struct TgIBSCBS {
    // vIBS is stored beside the vIBSUF and vIBSMun of the nested groups and does not follow them
    // when they change.
    Currency vBC, vIBS;
    TgIBSUF gIBSUF;
    TgIBSMun gIBSMun;
    TgCBS gCBS;
    TgTribRegular gTribRegular;
    TgTribCompraGov gTribCompraGov;
    bool operator==(const TgIBSCBS&) const = default;
};

struct TgMonoPadrao {
    // Both adRem members come before both values here, while TgMonoReten and TgMonoRet alternate
    // them. A positional initialiser written for those two would put its third number, meant for a
    // value, into adRemCBS.
    Currency qBCMono, adRemIBS, adRemCBS, vIBSMono, vCBSMono;
    bool operator==(const TgMonoPadrao&) const = default;
};

struct TgMonoReten {
    Currency qBCMonoReten, adRemIBSReten, vIBSMonoReten, adRemCBSReten, vCBSMonoReten;
    bool operator==(const TgMonoReten&) const = default;
};

struct TgMonoRet {
    Currency qBCMonoRet, adRemIBSRet, vIBSMonoRet, adRemCBSRet, vCBSMonoRet;
    bool operator==(const TgMonoRet&) const = default;
};

struct TgMonoDif {
    Currency pDifIBS, vIBSMonoDif, pDifCBS, vCBSMonoDif;
    bool operator==(const TgMonoDif&) const = default;
};

struct TgIBSCBSMono {
    TgMonoPadrao gMonoPadrao;
    TgMonoReten gMonoReten;
    TgMonoRet gMonoRet;
    TgMonoDif gMonoDif;
    Currency vTotIBSMonoItem, vTotCBSMonoItem;
    bool operator==(const TgIBSCBSMono&) const = default;
};

struct TgTransfCred {
    // CBS comes first here and in TgAjusteCompet, IBS first in TgEstornoCred, so prefer member
    // names to positional initialisers.
    Currency vCBS, vIBS;
    bool operator==(const TgTransfCred&) const = default;
};

struct TgAjusteCompet {
    // The comparison still takes the whole date: the 1st and the 15th of one month make two
    // otherwise equal groups differ. Use one fixed day throughout.
    QDate competApur;  // only year and month count
    Currency vCBS, vIBS;
    bool operator==(const TgAjusteCompet&) const = default;
};

struct TgEstornoCred {
    Currency vIBSEstCred, vCBSEstCred;
    bool operator==(const TgEstornoCred&) const = default;
};

struct TgIBSCBSCredPres {
    Currency pCredPres, vCredPres, vCredPresCondSus;
    bool operator==(const TgIBSCBSCredPres&) const = default;
};

struct TgCredPresOper {
    Currency vBCCredPres;
    TcCredPres cCredPres{};
    TgIBSCBSCredPres gIBSCredPres, gCBSCredPres;
    bool operator==(const TgCredPresOper&) const = default;
};

struct TCredPresIBSZFM {
    QDate competApur;  // only year and month count
    TTpCredPresIBSZFM tpCredPresIBSZFM{};
    Currency vCredPresIBSZFM;
    bool operator==(const TCredPresIBSZFM&) const = default;
};

// Present when it has a situation and a classification.
struct TIBSCBS {
    TCSTIBSCBS CST{};
    QString cClassTrib;
    TIndicadorEx indDoacao{};
    TgIBSCBS gIBSCBS;
    TgIBSCBSMono gIBSCBSMono;
    TgTransfCred gTransfCred;
    TgAjusteCompet gAjusteCompet;
    TgEstornoCred gEstornoCred;
    TgCredPresOper gCredPresOper;
    TCredPresIBSZFM gCredPresIBSZFM;
    bool operator==(const TIBSCBS&) const = default;
};

struct TDFeReferenciado {
    QString chaveAcesso;
    int nItem = 0;
    bool operator==(const TDFeReferenciado&) const = default;
};

struct TISTot {
    Currency vIS;
    bool operator==(const TISTot&) const = default;
};

struct TgIBSUFTot {
    Currency vDif, vDevTrib, vIBSUF;
    bool operator==(const TgIBSUFTot&) const = default;
};

struct TgIBSMunTot {
    Currency vDif, vDevTrib, vIBSMun;
    bool operator==(const TgIBSMunTot&) const = default;
};

struct TgIBSTot {
    TgIBSUFTot gIBSUFTot;
    TgIBSMunTot gIBSMunTot;
    Currency vIBS, vCredPres, vCredPresCondSus;
    bool operator==(const TgIBSTot&) const = default;
};

struct TgCBSTot {
    // vDif and vDevTrib stand directly here, whereas the IBS total has a pair of them in each of
    // its two sub-groups.
    Currency vDif, vDevTrib, vCBS, vCredPres, vCredPresCondSus;
    bool operator==(const TgCBSTot&) const = default;
};

struct TgMono {
    Currency vIBSMono, vCBSMono, vIBSMonoReten, vCBSMonoReten, vIBSMonoRet, vCBSMonoRet;
    bool operator==(const TgMono&) const = default;
};

struct TIBSCBSTot {
    Currency vBCIBSCBS;
    TgIBSTot gIBS;
    TgCBSTot gCBS;
    TgMono gMono;
    // The item type is used again for the total, so a field added for one appears in the other.
    TgEstornoCred gEstornoCred;
    bool operator==(const TIBSCBSTot&) const = default;
};
