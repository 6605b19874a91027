#pragma once

#include "efd_bloco_0.h"

// Block K: production and stock.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistroK010;
struct TRegistroK001 : Abertura<"K001", desde(20160101)> {
    using Nasce = Com<TRegistroK010>;
};
struct TRegistroK010 : Unico<TRegistroK001, "K010", desde(vlVersao116)> {  // layout type of block K
    Texto IND_TIPO_LEIAUTE{u"0"};
    static constexpr bool fica = true;
};

// Every check of this block fails the file; none only warns.
using QtdK = Antes<Dec<6>, ate(vlVersao111), 3>;
void exigeQuantidade(const Registro& registro, const QtdK& QTD);
bool leiauteCompleto(TFiscSPED& a);  // a new K010 is itlSimplificado, which from vlVersao117 leaves out nine record types

struct TRegistroK100 : Reg<TRegistroK001, "K100"> {  // assessment period
    Data DT_INI, DT_FIN;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK200 : Reg<TRegistroK100, "K200"> {  // stock at the end of the period
    Data DT_EST; Texto COD_ITEM; Dec<3> QTD; Texto IND_EST{u"0"}, COD_PART;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK210 : Reg<TRegistroK100, "K210"> {  // dismantling of goods, origin item
    Data DT_INI_OS, DT_FIN_OS; Texto COD_DOC_OS, COD_ITEM_ORI; QtdK QTD_ORI;
    void confere(TFiscSPED& a) override;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
};
struct TRegistroK215 : Reg<TRegistroK210, "K215"> {  // dismantling of goods, items obtained
    Texto COD_ITEM_DES; QtdK QTD_DES;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
};
struct TRegistroK220 : Reg<TRegistroK100, "K220"> {  // internal move between items
    Data DT_MOV; Texto COD_ITEM_ORI, COD_ITEM_DEST; QtdK QTD;
    Se de2018{desde(20180101)}; QtdK QTD_DEST;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK230 : Reg<TRegistroK100, "K230"> {  // item produced
    Data DT_INI_OP, DT_FIN_OP; Texto COD_DOC_OP, COD_ITEM; QtdK QTD_ENC;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK235 : Reg<TRegistroK230, "K235"> {  // input consumed
    Data DT_SAIDA; Texto COD_ITEM; QtdK QTD; Texto COD_INS_SUBST;
    void confere(TFiscSPED& a) override;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
};
struct TRegistroK250 : Reg<TRegistroK100, "K250"> {  // item produced by third parties
    Data DT_PROD; Texto COD_ITEM; QtdK QTD;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK255 : Reg<TRegistroK250, "K255"> {  // input consumed by third parties
    Data DT_CONS; Texto COD_ITEM; QtdK QTD; Texto COD_INS_SUBST;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
};
struct TRegistroK260 : Reg<TRegistroK100, "K260"> {  // reprocessing or repair of a product or input
    Texto COD_OP_OS, COD_ITEM; Data DT_SAIDA; QtdK QTD_SAIDA; Data DT_RET; QtdK QTD_RET;
    void confere(TFiscSPED& a) override;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
};
struct TRegistroK265 : Reg<TRegistroK260, "K265"> {  // consumption and return in the reprocessing or repair
    Texto COD_ITEM; QtdK QTD_CONS, QTD_RET;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
};
struct TRegistroK270 : Reg<TRegistroK100, "K270"> {  // correction of earlier production and consumption
    Data DT_INI_AP, DT_FIN_AP; Texto COD_OP_OS, COD_ITEM; OuVazio<QtdK> QTD_COR_POS, QTD_COR_NEG; Texto ORIGEM;
};
struct TRegistroK275 : Reg<TRegistroK270, "K275"> {  // correction of earlier consumption, items
    Texto COD_ITEM; OuVazio<QtdK> QTD_COR_POS, QTD_COR_NEG; Texto COD_INS_SUBST;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
};
struct TRegistroK280 : Reg<TRegistroK100, "K280"> {  // correction of stock of earlier periods
    Data DT_EST; Texto COD_ITEM; OuVazio<Dec<3>> QTD_COR_POS, QTD_COR_NEG; Texto IND_EST{u"0"}, COD_PART;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK290 : Reg<TRegistroK100, "K290"> {  // joint production of an own order
    Data DT_INI_OP, DT_FIN_OP; Texto COD_DOC_OP;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK291 : Reg<TRegistroK290, "K291"> {  // item produced jointly
    Texto COD_ITEM; QtdK QTD;
    void confere(TFiscSPED&) override { exigeQuantidade(*this, QTD); }
};
struct TRegistroK292 : Reg<TRegistroK290, "K292"> {  // input consumed in the joint production
    Texto COD_ITEM; QtdK QTD;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
    void confere(TFiscSPED&) override { exigeQuantidade(*this, QTD); }
};
struct TRegistroK300 : Reg<TRegistroK100, "K300"> {  // joint production by third parties
    Data DT_PROD;
    void confere(TFiscSPED& a) override;
};
struct TRegistroK301 : Reg<TRegistroK300, "K301"> {  // item produced jointly by third parties
    Texto COD_ITEM; QtdK QTD;
    void confere(TFiscSPED&) override { exigeQuantidade(*this, QTD); }
};
struct TRegistroK302 : Reg<TRegistroK300, "K302"> {  // input consumed by third parties
    Texto COD_ITEM; QtdK QTD;
    bool existe(TFiscSPED& a) override { return leiauteCompleto(a); }
    void confere(TFiscSPED&) override { exigeQuantidade(*this, QTD); }
};
// clang-format on

}  // namespace sped::fiscal
