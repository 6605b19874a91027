/*
 * Holds the checks and corrections that records apply to themselves through confere, along with
 * the helpers they share. A rule either hands a condition and its message to exige, or changes the
 * record's own fields so that they agree with its situation, regime or period. The TFiscSPED
 * passed to them supplies the period dates, answers through vale whether a layout or date rule
 * applies, and gives access to the company's data.
 */
#include "fiscal/sped-engine/sped_checagens.h"
#include "sped_pis_cofins.h"

namespace sped::contribuicoes {

QString StrToCstPis(const QString& texto) {
    // The length test comes first, so "1" and "001" are refused even though their number would be
    // in range.
    if (texto.size() != 2 || !ehNumero(texto)) return {};
    const int cst = texto.toInt();
    // The gaps between the ranges are refused: "56" comes back unchanged, while "57" gives an
    // empty text. The last test needs no upper bound, since two digits end at 99.
    const bool existe =
        (cst >= 1 && cst <= 9) || (cst >= 49 && cst <= 56) || (cst >= 60 && cst <= 67) || (cst >= 70 && cst <= 75) || cst >= 98;
    return existe ? texto : QString();
}

void confereEstabelecimento(TFiscSPED& a, const Registro& registro, const QString& CNPJ) {
    // The first letter of the code names the block, so D010 reports as "(D-010)". The "010" is
    // fixed in the message, which therefore suits only records with that ending.
    a.exige(funChecaCNPJ(CNPJ), "(%1-010) ESTABELECIMENTO: O CNPJ \"%2\" digitado é inválido!", registro.REG().first(1), CNPJ);
}

void confereModelo(TFiscSPED& a, const Registro& registro, const QString& COD_MOD, QStringView modelos) {
    // The last three characters complete the number, so D200 reports as "(D-200)". The letter D is
    // fixed, which ties this helper to block D.
    a.exige(constaEm(COD_MOD, modelos), "(D-%1) O Modelo do Documento \"%2\" é inválido!", registro.REG().last(3), COD_MOD);
}

void TRegistro0000::confere(TFiscSPED& a) {
    // The period is copied from the generator, so dates set directly on this record are
    // overwritten.
    DT_INI = a.DT_INI;
    DT_FIN = a.DT_FIN;
    a.defineLeiaute(COD_VER, UF);
    // Only a rectifying file keeps the number of the earlier receipt.
    if (TIPO_ESCRIT != tpEscrRetificadora) NUM_REC_ANTERIOR.clear();
    a.exige(funChecaCNPJ(CNPJ), "(0-0000) ENTIDADE: O CNPJ \"%1\" digitado é inválido!", CNPJ);
    a.exige(funChecaUF(UF), "(0-0000) ENTIDADE: A UF \"%1\" digitada é inválido!", UF);
    a.exige(funChecaMUN(COD_MUN), "(0-0000) ENTIDADE: O código do município \"%1\" digitado é inválido!", QString::number(COD_MUN));
}

void TRegistro0100::confere(TFiscSPED& a) {
    // Either document is enough, and one made only of blanks counts as missing.
    a.exige(!CPF.trimmed().isEmpty() || !CNPJ.trimmed().isEmpty(), "(0-0100) CONTADOR %1: O CNPJ/CPF é obrigatório!", NOME);
    a.exige(!CRC.isEmpty(), "(0-0100) CONTADOR %1: O CRC é obrigatório!", NOME);
    a.exige(funChecaCPF(CPF), "(0-0100) CONTADOR %1: O CPF \"%2\" digitado é inválido!", NOME, CPF);
    a.exige(funChecaCNPJ(CNPJ), "(0-0100) CONTADOR %1: O CNPJ \"%2\" digitado é inválido!", NOME, CNPJ);
    a.exige(
        funChecaMUN(COD_MUN), "(0-0100) CONTADOR %1: O código do município \"%2\" digitado é inválido!", NOME, QString::number(COD_MUN));
    a.exige(!NOME.isEmpty(), "(0-0100) CONTADOR: O nome do contabilista/escritório é obrigatório!");
    // Filled to ten digits, but not cut to them: a mobile number has eleven.
    FONE = FONE.trimmed().rightJustified(10, u'0');
    // A blank fax is left alone, whereas a blank phone above becomes ten zeros.
    if (!FAX.trimmed().isEmpty()) FAX = FAX.trimmed().rightJustified(10, u'0');
}

void TRegistro0110::confere(TFiscSPED& a) {
    if (cumulativo() && a.vale(desde(vlVersao101))) IND_APRO_CRED.clear();
    // IND_REG_CUM survives only under the cumulative regime, and even there not for a company
    // whose activity is "3".
    if (!cumulativo() || empresa(a).IND_ATIV == indAtivoFincanceira) IND_REG_CUM.clear();
}

void TRegistro0150::confere(TFiscSPED& a) {
    confereParticipante(a, COD_PART, NOME, CNPJ, CPF);
    a.exige(!NOME.isEmpty(), "(0-0150) O nome do participante é obrigatório!");
    // A municipality code has meaning only for a participant in Brazil.
    if (!noBrasil(COD_PAIS)) COD_MUN = nada;
}

void TRegistro0200::confere(TFiscSPED& a) {
    // The genre is optional, so an empty one passes without a lookup.
    a.exige(COD_GEN.isEmpty() || funChecaGENERO(COD_GEN), "(0-0200) O código do gênero \"%1\" digitado é inválido!", COD_GEN);
}

void TRegistroA100::confere(TFiscSPED&) {
    // Cancelled must be tested first, because the branch below blanks every other situation but
    // the regular one: "06" ends up empty, while "02" is kept.
    if (COD_SIT == sdfCancelado) {
        CHV_NFSE.clear();
        DT_DOC = QDate();
        DT_EXE_SERV = QDate();
        IND_PGTO = tpNenhum;
        esvazia(VL_DOC, VL_ISS);
    } else if (COD_SIT != sdfRegular) {
        COD_SIT.clear();
    }
}

void TRegistroC100::confere(TFiscSPED& a) {
    if (anulado(COD_SIT)) {
        COD_PART.clear();
        DT_DOC = QDate();
        DT_E_S = QDate();
        IND_FRT = tfNenhum;
        IND_PGTO = tpNenhum;
        apaga(VL_DOC, VL_COFINS_ST);
    }
    // Tested apart from the block above because other annulled documents keep their key.
    if (COD_SIT == sdfInutilizado) CHV_NFE.clear();
    pagamentoDoPeriodo(a, IND_PGTO);
}

void TRegistroC870::confere(TFiscSPED&) {
    // Under situation "05" the rate is emptied. Each tax is tested by its own code, so one can
    // lose its rate while the other keeps it.
    if (CST_PIS == stpisValorAliquotaPorST) esvazia(ALIQ_PIS, ALIQ_PIS);
    if (CST_COFINS == stcofinsValorAliquotaPorST) esvazia(ALIQ_COFINS, ALIQ_COFINS);
}

void TRegistroD100::confere(TFiscSPED& a) {
    confereModelo(a, *this, COD_MOD, modelosDeTransporte);
    if (anulado(COD_SIT)) esvazia(VL_DOC, VL_NT);
    // Applies only up to 30 June 2012; later periods keep IND_FRT as given.
    if (a.vale(ate(20120630))) freteAntigo(IND_FRT);
}

}  // namespace sped::contribuicoes
