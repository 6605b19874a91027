#pragma once

#include "efd_bloco_0.h"

// Block B: the service tax (ISS) of the Federal District.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroB001 : Abertura<"B001", desde(20190101)> {
    void confere(TFiscSPED& a) override {
        if (empresa(a).UF != u"DF") IND_MOV = imSemDados;  // no other state has this block
    }
};

struct TRegistroB020 : Reg<TRegistroB001, "B020"> {  // service document
    Texto IND_OPER{u"0"}, IND_EMIT{u"0"}, COD_PART, COD_MOD, COD_SIT{sdRegular}, SER, NUM_DOC, CHV_NFE; Data DT_DOC;
    Texto COD_MUN_SERV; Valor VL_CONT, VL_MAT_TERC, VL_SUB, VL_ISNT_ISS, VL_DED_BC, VL_BC_ISS, VL_BC_ISS_RT, VL_ISS_RT, VL_ISS;
    Texto COD_INF_OBS;
};
struct TRegistroB025 : Reg<TRegistroB020, "B025"> {  // breakdown of a B020 by service
    Valor VL_CONT_P, VL_BC_ISS_P, ALIQ_ISS, VL_ISS_P, VL_ISNT_ISS_P; Texto COD_SERV;
};

struct TRegistroB030 : Reg<TRegistroB001, "B030"> {  // consolidated documents
    Texto COD_MOD, SER, NUM_DOC_INI, NUM_DOC_FIN; Data DT_DOC; Valor QTD_CANC; OuVazio<Valor> VL_CONT, VL_ISNT_ISS, VL_BC_ISS;
    OuVazio<Valor> VL_ISS; Texto COD_INF_OBS;
};
struct TRegistroB035 : Como<TRegistroB025, TRegistroB030, "B035"> {};  // breakdown of a B030 by service

struct TRegistroB350 : Reg<TRegistroB001, "B350"> {  // service book of financial institutions
    Texto COD_CTD, CTA_ISS, CTA_COSIF{8}; Valor QTD_OCOR; Texto COD_SERV{4}; Valor VL_CONT, VL_BC_ISS, ALIQ_ISS, VL_ISS;
    Texto COD_INF_OBS;
};

struct TRegistroB420 : Reg<TRegistroB001, "B420"> {  // totals by service
    Valor VL_CONT, VL_BC_ISS, ALIQ_ISS, VL_ISNT_ISS, VL_ISS; Texto COD_SERV;
};

struct TRegistroB440 : Reg<TRegistroB001, "B440"> {  // ISS withheld
    Texto IND_OPER{u"0"}, COD_PART; Valor VL_CONT_RT, VL_BC_ISS_RT, VL_ISS_RT;
};

struct TRegistroB460 : Reg<TRegistroB001, "B460"> {  // deductions
    Texto IND_DED{u"0"}; Valor VL_DED; Texto NUM_PROC, IND_PROC{u"0"}, PROC, COD_INF_OBS, IND_OBR{u"0"};
};

struct TRegistroB470 : Reg<TRegistroB001, "B470"> {  // ISS calculation of the period
    Valor VL_CONT, VL_MAT_TERC, VL_MAT_PROP, VL_SUB, VL_ISNT, VL_DED_BC, VL_BC_ISS, VL_BC_ISS_RT, VL_ISS, VL_ISS_RT, VL_DED;
    Valor VL_ISS_REC, VL_ISS_ST, VL_ISS_REC_UNI;
};

struct TRegistroB500 : Reg<TRegistroB001, "B500"> {  // uniprofessional company
    Valor VL_REC, QTD_PROF, VL_OR;
};
struct TRegistroB510 : Reg<TRegistroB500, "B510"> {  // professional of the company
    Texto IND_PROF, IND_ESC, IND_SOC, CPF, NOME;
};
// clang-format on

}  // namespace sped::fiscal
