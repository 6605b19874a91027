#pragma once

#include "contribuicoes_codigos.h"
#include "fiscal/sped-engine/sped_arquivo.h"

// Block 0: the company, its regime, and its establishments with their tables.
namespace sped::contribuicoes {

// The fields stand in the order of the line.
// clang-format off
struct TRegistro0000 : Unico<void, "0000"> {  // identification of the entity and the period
    Inteiro COD_VER{3}; Texto TIPO_ESCRIT{u"0"}, IND_SIT_ESP{u"0"}; OuVazio<Texto> NUM_REC_ANTERIOR; Data DT_INI, DT_FIN; Texto NOME;
    Texto CNPJ, UF; Inteiro COD_MUN{7}; OuVazio<Texto> SUFRAMA{9}; Texto IND_NAT_PJ{u"00"}, IND_ATIV{u"0"};
    static constexpr bool fica = true;
    void confere(TFiscSPED& a) override;
};

inline TRegistro0000& empresa(TFiscSPED& a) { return a.ultimo<TRegistro0000>(); }

struct TRegistro0110;
struct TRegistro0001 : Abertura<"0001"> {
    using Nasce = Com<TRegistro0110>;
};
struct TRegistro0035 : Reg<TRegistro0001, "0035", desde(20140301)> {  // silent partnership (SCP)
    Texto COD_SCP{14}, DESC_SCP, INF_COMP;
};
struct TRegistro0100 : Reg<TRegistro0001, "0100"> {  // accountant
    Texto NOME, CPF, CRC, CNPJ, CEP{8}, ENDERECO, NUM, COMPL, BAIRRO, FONE, FAX, EMAIL;
    Inteiro COD_MUN{7};
    void confere(TFiscSPED& a) override;
};
struct TRegistro0111;
struct TRegistro0110 : Unico<TRegistro0001, "0110"> {  // tax regime of the period
    using Nasce = Com<TRegistro0111>;
    Texto COD_INC_TRIB{u"1"}, IND_APRO_CRED{u"1"}, COD_TIPO_CONT{u"1"};
    Se v201{desde(vlVersao201)}; Texto IND_REG_CUM{u"1"};
    static constexpr bool fica = true;
    void confere(TFiscSPED& a) override;
    bool cumulativo() const { return COD_INC_TRIB == codEscrOpIncCumulativo; }
};
struct TRegistro0111 : Unico<TRegistro0110, "0111"> {  // apportionment of gross revenue
    Valor REC_BRU_NCUM_TRIB_MI, REC_BRU_NCUM_NT_MI, REC_BRU_NCUM_EXP, REC_BRU_CUM, REC_BRU_TOTAL;
    bool existe(TFiscSPED&) override { return !acima().cumulativo() && acima().IND_APRO_CRED == indMetodoDeRateioProporcional; }
};
struct TRegistro0120 : Reg<TRegistro0001, "0120"> {  // month without revenue
    Texto MES_DISPENSA{6}, INF_COMP;
};
struct TRegistro0140 : Reg<TRegistro0001, "0140"> {  // establishment
    Texto COD_EST, NOME, CNPJ, UF, IE; Inteiro COD_MUN{7}; Texto IM, SUFRAMA;
};
struct TRegistro0145 : Unico<TRegistro0140, "0145", ate(20241231)> {  // CPRB gross revenue
    Texto COD_INC_TRIB; Valor VL_REC_TOT, VL_REC_ATIV, VL_REC_DEMAIS_ATIV; Texto INFO_COMPL;
    bool existe(TFiscSPED&) override { return !COD_INC_TRIB.isEmpty(); }
};
struct TRegistro0150 : Reg<TRegistro0140, "0150"> {  // participant
    Texto COD_PART, NOME, COD_PAIS, CNPJ, CPF, IE; Inteiro COD_MUN{7}; Texto SUFRAMA, ENDERECO, NUM, COMPL, BAIRRO;
    void confere(TFiscSPED& a) override;
};
struct TRegistro0190 : Reg<TRegistro0140, "0190"> {  // unit of measure
    Texto UNID, DESCR;
};
struct TRegistro0200 : Reg<TRegistro0140, "0200"> {  // item
    Texto COD_ITEM, DESCR_ITEM, COD_BARRA, COD_ANT_ITEM, UNID_INV, TIPO_ITEM{tiMercadoriaRevenda}, COD_NCM, EX_IPI, COD_GEN, COD_LST;
    V<Valor> ALIQ_ICMS;
    void confere(TFiscSPED& a) override;
};
struct TRegistro0205 : Reg<TRegistro0200, "0205"> {  // former description or code of the item
    Texto DESCR_ANT_ITEM; Data DT_INI, DT_FIM; Texto COD_ANT_ITEM;
};
struct TRegistro0206 : Unico<TRegistro0200, "0206"> {  // fuel product code
    Texto COD_COMB;
    bool existe(TFiscSPED&) override { return !COD_COMB.trimmed().isEmpty(); }
};
struct TRegistro0208 : Unico<TRegistro0200, "0208"> {  // incidence table of beverages
    Texto COD_TAB, COD_GRU, MARCA_COM;
    bool existe(TFiscSPED&) override { return !COD_TAB.isEmpty(); }
};
struct TRegistro0400 : Reg<TRegistro0140, "0400"> {  // nature of operation
    Texto COD_NAT, DESCR_NAT;
};
struct TRegistro0450 : Reg<TRegistro0140, "0450"> {  // complementary text
    Texto COD_INF, TXT;
};
struct TRegistro0500 : Reg<TRegistro0001, "0500"> {  // chart of accounts
    Data DT_ALT; Texto COD_NAT_CC{u"01"}, IND_CTA{u"S"}, NIVEL, COD_CTA, NOME_CTA, COD_CTA_REF, CNPJ_EST;
    void confere(TFiscSPED& a) override { confereConta(a, COD_NAT_CC, IND_CTA); }
};
struct TRegistro0600 : Reg<TRegistro0001, "0600"> {  // cost centre
    Data DT_ALT; Texto COD_CCUS, CCUS;
};
struct TRegistro0900 : Unico<TRegistro0001, "0900"> {  // revenues by block
    Dec<2> REC_TOTAL_BLOCO_A; V<Dec<2>> REC_NRB_BLOCO_A; Dec<2> REC_TOTAL_BLOCO_C; V<Dec<2>> REC_NRB_BLOCO_C;
    Dec<2> REC_TOTAL_BLOCO_D; V<Dec<2>> REC_NRB_BLOCO_D; Dec<2> REC_TOTAL_BLOCO_F; V<Dec<2>> REC_NRB_BLOCO_F;
    Dec<2> REC_TOTAL_BLOCO_I; V<Dec<2>> REC_NRB_BLOCO_I; Dec<2> REC_TOTAL_BLOCO_1; V<Dec<2>> REC_NRB_BLOCO_1;
    Dec<2> REC_TOTAL_PERIODO; V<Dec<2>> REC_TOTAL_NRB_PERIODO;
};
// clang-format on

}  // namespace sped::contribuicoes
