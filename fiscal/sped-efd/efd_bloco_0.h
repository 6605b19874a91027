#pragma once

#include <QSet>

#include "efd_codigos.h"
#include "fiscal/sped-engine/sped_arquivo.h"

// Block 0: the taxpayer and the tables that the other blocks refer to.
namespace sped::fiscal {

// The fields stand in the order of the line.
// clang-format off
struct TRegistro0000 : Unico<void, "0000"> {  // taxpayer and period
    Inteiro COD_VER{3}; Texto COD_FIN{u"0"}; Data DT_INI, DT_FIN; Texto NOME, CNPJ, CPF, UF, IE; Inteiro COD_MUN{7}; Texto IM;
    Texto SUFRAMA, IND_PERFIL{pfPerfilA}, IND_ATIV{u"0"};
    static constexpr bool fica = true;
    void confere(TFiscSPED& a) override;
};

inline TRegistro0000& empresa(TFiscSPED& a) { return a.ultimo<TRegistro0000>(); }
bool itemCadastrado(TFiscSPED& a, const QString& COD_ITEM);

struct TRegistro0002; struct TRegistro0005; struct TRegistro0100;
struct TRegistro0001 : Abertura<"0001"> {
    using Nasce = Com<TRegistro0002, TRegistro0005, TRegistro0100>;
    QSet<QString> itens;  // the codes of the 0200 records that were written
    bool mostra(const Registro& filho) const override { return comDados() || filho.REG() == u"0002"; }
};
struct TRegistro0002 : Unico<TRegistro0001, "0002", desde(20200101)> {  // classification of an industrial establishment
    Texto CLAS_ESTAB_IND;
    bool existe(TFiscSPED& a) override { return empresa(a).IND_ATIV == atIndustrial; }
    void confere(TFiscSPED& a) override;
};
struct TRegistro0005 : Unico<TRegistro0001, "0005"> {  // trade name and address
    Texto FANTASIA, CEP{8}, ENDERECO, NUM, COMPL, BAIRRO, FONE, FAX, EMAIL;
    void confere(TFiscSPED& a) override;
};
struct TRegistro0015 : Reg<TRegistro0001, "0015"> {  // registration as substitute taxpayer in another state
    Texto UF_ST, IE_ST;
    void confere(TFiscSPED& a) override;
};
struct TRegistro0100 : Unico<TRegistro0001, "0100"> {  // accountant
    Texto NOME, CPF, CRC, CNPJ, CEP{8}, ENDERECO, NUM, COMPL, BAIRRO, FONE, FAX, EMAIL; Inteiro COD_MUN{7};
    void confere(TFiscSPED& a) override;
};
struct TRegistro0150 : Reg<TRegistro0001, "0150"> {  // participant
    Texto COD_PART, NOME, COD_PAIS, CNPJ, CPF, IE; Inteiro COD_MUN{7}; Texto SUFRAMA, ENDERECO, NUM, COMPL, BAIRRO;
    void confere(TFiscSPED& a) override;
};
struct TRegistro0175 : Reg<TRegistro0150, "0175"> {  // change in the participant's registry
    Data DT_ALT; Texto NR_CAMPO{2}, CONT_ANT;
    void confere(TFiscSPED& a) override;
};
struct TRegistro0190 : Reg<TRegistro0001, "0190"> {  // unit of measure
    Texto UNID, DESCR;
};
struct TRegistro0200 : Reg<TRegistro0001, "0200"> {  // item
    Texto COD_ITEM, DESCR_ITEM, COD_BARRA, COD_ANT_ITEM, UNID_INV, TIPO_ITEM{tiMercadoriaRevenda}, COD_NCM, EX_IPI, COD_GEN, COD_LST;
    V<Valor> ALIQ_ICMS;
    Se de2017{desde(20170101)}; Texto CEST;
    void confere(TFiscSPED& a) override;
};
struct TRegistro0205 : Reg<TRegistro0200, "0205"> {  // former description of the item
    Texto DESCR_ANT_ITEM; Data DT_INI, DT_FIN; Texto COD_ANT_ITEM;
};
struct TRegistro0206 : Reg<TRegistro0200, "0206"> {  // fuel code
    Texto COD_COMB;
};
struct TRegistro0210 : Reg<TRegistro0200, "0210"> {  // standard consumption
    Texto COD_ITEM_COMP; Dec<6> QTD_COMP; Dec<4> PERDA;
};
struct TRegistro0220 : Reg<TRegistro0200, "0220"> {  // unit conversion
    Texto UNID_CONV; Dec<6> FAT_CONV;
    Se v115{desde(vlVersao115)}; Texto COD_BARRA;
};
struct TRegistro0221 : Reg<TRegistro0200, "0221", desde(vlVersao116)> {  // atomic content of the item
    Texto COD_ITEM_ATOMICO; Dec<6> QTDE_CONTIDA;
};
struct TRegistro0300 : Reg<TRegistro0001, "0300", desde(20100701)> {  // fixed asset
    Texto COD_IND_BEM; Inteiro IDENT_MERC{1}; Texto DESCR_ITEM, COD_PRNC, COD_CTA; Dec<0> NR_PARC;
};
struct TRegistro0305 : Unico<TRegistro0300, "0305"> {  // use of the asset
    Texto COD_CCUS, FUNC; Dec<0> VIDA_UTIL;
    bool existe(TFiscSPED&) override { return !COD_CCUS.isEmpty() && !FUNC.isEmpty(); }
};
struct TRegistro0400 : Reg<TRegistro0001, "0400"> {  // nature of operation
    Texto COD_NAT, DESCR_NAT;
};
struct TRegistro0450 : Reg<TRegistro0001, "0450"> {  // complementary text
    Texto COD_INF, TXT;
};
struct TRegistro0460 : Reg<TRegistro0001, "0460"> {  // observation
    Texto COD_OBS, TXT;
};
struct TRegistro0500 : Reg<TRegistro0001, "0500", desde(20100701)> {  // chart of accounts
    Data DT_ALT; Texto COD_NAT_CC{2}, IND_CTA{1}, NIVEL, COD_CTA, NOME_CTA;
    void confere(TFiscSPED& a) override { confereConta(a, COD_NAT_CC, IND_CTA); }
};
struct TRegistro0600 : Reg<TRegistro0001, "0600"> {  // cost centre
    Data DT_ALT; Texto COD_CCUS, CCUS;
};
// clang-format on

}  // namespace sped::fiscal
