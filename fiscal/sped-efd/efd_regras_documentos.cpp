// The rules of blocks C and D.

#include "fiscal/sped-engine/sped_checagens.h"
#include "platform/base/datas.h"
#include "sped_fiscal.h"

namespace sped::fiscal {

void semSaidasNoPerfil(TFiscSPED& a, const Registro& registro, Codigo perfil) {
    a.exige(empresa(a).IND_PERFIL != perfil,
        "O Registro%1, não deve ser gerado em movimentações de saída, no Perfil%2, conforme ATO COTEPE 09/08", registro.REG(),
        perfil.texto);
}

void foraDoPerfil(TFiscSPED& a, const Registro& registro, Codigo perfil) {
    a.exige(empresa(a).IND_PERFIL != perfil,
        "O Registro%1, não deve ser gerado em movimentações de entrada nem saída, no Perfil%2 , conforme ATO COTEPE 09/08", registro.REG(),
        perfil.texto);
}

void naoCabeNaOperacao(TFiscSPED& a, const Registro& registro, const TRegistroC100& documento, Codigo operacao) {
    a.exige(documento.IND_OPER != operacao,
        "O Registro%1, não deve ser gerado em movimentações de %2, no PerfilA e no PerfilB, conforme ATO COTEPE 09/08", registro.REG(),
        documento.IND_OPER == tpSaidaPrestacao ? u"saída" : u"entrada");
}

void soEmEntradas(TFiscSPED& a, const Registro& registro, const TRegistroC100& documento) {
    a.exige(documento.IND_OPER != tpSaidaPrestacao && empresa(a).IND_PERFIL != pfPerfilC,
        "O Registro%1, não deve ser gerado em movimentações de saída ou PerfilC, conforme ATO COTEPE 09/08", registro.REG());
}

void recusaNoPerfilA(TFiscSPED& a, const Registro& registro) {
    if (empresa(a).IND_PERFIL == pfPerfilA)
        throw EFiscSPEDException(
            QString("O Registro%1, não deve ser gerado em movimentações de entrada nem saída, no PerfilA").arg(registro.REG()));
}

void TRegistroC100::confere(TFiscSPED& a) {
    if (COD_MOD == u"55" && COD_SIT != sdDoctoNumInutilizada && QStringView(CHV_NFE).trimmed().isEmpty())
        a.exige(false,
            "(C-C100) Nota: %1\r\n         Série: %2\r\n         Emitida no dia: %3\r\n         Modelo: %4\r\n         ChaveNF: %5\r\n",
            NUM_DOC, SER, formataData(DT_DOC), COD_MOD, CHV_NFE);

    if (anulado(COD_SIT)) {
        DT_DOC = QDate();
        DT_E_S = QDate();
        IND_FRT = tfNenhum;
        IND_PGTO = tpNenhum;
        esvazia(VL_DOC, VL_IPI);
    }
    if (COD_MOD == u"65") esvazia(VL_BC_ICMS_ST, VL_IPI);

    if (a.vale(ate(20111231)))
        freteAntigo(IND_FRT);
    else if (a.vale(ate(20171231)))
        freteSemTransporteProprio(IND_FRT);
    pagamentoDoPeriodo(a, IND_PGTO);
}

void TRegistroC105::confere(TFiscSPED& a) { a.exige(funChecaUF(UF), "(C-C105) UF DESTINO: A UF \"%1\" informada é inválida!", UF); }

void TRegistroC425::lista(TFiscSPED& a) { a.exige(empresa(a).IND_PERFIL != pfPerfilA, "O RegistroC425, não é obrigatório no PerfilA."); }

void TRegistroC425::confere(TFiscSPED& a) {
    a.exige(itemCadastrado(a, COD_ITEM), "(C-C425) ITENS: O código do item \"%1\" não existe no registro 0200!", COD_ITEM);
}

void TRegistroC495::lista(TFiscSPED& a) {
    a.exige(!a.vale(desde(20140101) & naUF("BA")),
        "A partir de 01/01/2014, os contribuintes situados na Bahia obrigados a este registro devem apresentar o registro C425.");
}

void TRegistroC500::confere(TFiscSPED& a) {
    a.exige(QStringList{"06", "28", "29", "66"}.contains(COD_MOD),
        "Registro C500 : O código do modelo \"%1\" não está na lista de valores válidos \"[06, 28, 29, 66]\" !", COD_MOD);
    a.exige(funChecaCOD_CONS(COD_MOD, COD_CONS),
        "Registro C500 : Se o modelo for 06 (energia elétrica) ou 28 (gás canalizado), os valores válidos são \"[01, 02, 03, 04, 05, 06, "
        "07, 08]\". Se o modelo for 29 (água canalizada), o valor deve constar da Tabela 4.4.2 do Ato COTEPE/ICMS nº 09, de 18 de abril "
        "de 2008. !");
    if (COD_MOD != u"66") FIN_DOCe.clear();
    if (IND_OPER == tpEntradaAquisicao) IND_DEST.clear();
}

void TRegistroC800::confere(TFiscSPED&) {
    if (!anulado(COD_SIT)) return;
    esvazia(VL_CFE, VL_ICMS);
    apaga(VL_PIS, VL_COFINS);
    apaga(VL_PIS_ST, VL_COFINS_ST);
}

void TRegistroD100::confere(TFiscSPED& a) {
    if (anulado(COD_SIT)) esvazia(VL_DOC, VL_NT);
    if (COD_SIT == sdDoctoNumInutilizada) CHV_CTE.clear();
    freteSemTransporteProprio(IND_FRT);
    if (a.vale(ate(20120630))) freteAntigo(IND_FRT);
}

void TRegistroD190::confere(TFiscSPED&) {
    CFOP.removeIf([](QChar letra) { return QStringView(u" (),-./").contains(letra); });
}

void TRegistroD700::confere(TFiscSPED& a) {
    a.exige(COD_MOD == u"62", "Registro D700: O código do modelo \"%1\" não está na lista de valores válidos \"[62]\"!", COD_MOD);
    a.exige(COD_SIT == sdRegular || COD_SIT == sdRegimeEspecNEsp,
        "Registro D700: O código da situação do documento fiscal \"%1\" não está na lista de valores válidos \"[00, 08]\"!", COD_SIT);
}

}  // namespace sped::fiscal
