/*
 * Checks single records against tables of cases, each generating a file for a given version,
 * month, state and profile. Qt Test calls a slot ending in _data to fill the table, then the slot
 * of the same name once per row, where compara sets the result against the expected text. The
 * helpers differ in what they look at: muda takes the number of fields on both sides of a change,
 * linha the whole line, campo one field, aviso a notice and recusa the start of an error. A case
 * may adjust its record, or the whole file, through a lambda.
 */
#include "fiscal/sped-efd/sped_fiscal.h"
#include "fiscal/sped-engine/testing/sped_casos.h"

using namespace sped::fiscal;

namespace {

// A file that can already hold records of block K, so that their cases only set the fields they
// are about.
struct Efd : Gerado<TFiscSPEDFiscal, TRegistro0000> {
    using Gerado::Gerado;

    // Without a period that covers the month, no record of block K is accepted.
    void depoisDosPais() override {
        // The search gives null when the case has no K100, and then there is nothing to set. A
        // case can still change the dates afterwards: the refusal of a final date outside the
        // period depends on that.
        if (auto* periodo = LocalizaRegistro<TRegistroK100>([](const auto&) { return true; }))
            periodo->DT_INI = DT_INI, periodo->DT_FIN = DT_FIN;
    }
};

const QDate primeiro(2024, 1, 1), meio(2024, 1, 15), ultimo(2024, 1, 31);
const Cenario atual{vlVersao118};

// Holds the version and moves only the month, written as year and month in one number, so that a
// difference between two cases comes from the date alone.
Cenario em(int mes) { return {vlVersao118, mes}; }
Cenario naUF(const char* UF, sped::Versao versao = vlVersao118, int mes = 2024'01) { return {versao, mes, UF}; }
Cenario perfil(const char* letra, sped::Versao versao = vlVersao118) { return {versao, 2024'01, "SP", letra}; }

}  // namespace

class TestEfdRegistros : public TabelaDeCasos<Efd> {
    Q_OBJECT

    template <class R>
    void recusa(const char* comeco, auto preenche) {
        // Only the start of the message is compared, cut by characters and not bytes, since the
        // texts have accents. A record that is accepted gives an empty error and fails the case.
        // Version 116 matters: K235 and K260 are gone from 117 on, and their refusals could not be
        // seen there.
        caso(gera<R>({vlVersao116}, preenche).erro.left(QString(comeco).size()), comeco);
    }

private slots:
    // Each row gives a scenario and its number of fields, then the neighbouring scenario and its
    // number, with ausente for a record that is not written. The record code counts as a field, so
    // B001 with its indicator has 2. Some layouts turn on the month and others on the version; a
    // new rule needs the last case before the change and the first one after it.
    void campos_data() {
        colunas();
        muda<TRegistroB001>(em(2018'12), ausente, em(2019'01), 2);
        muda<TRegistroG001>(em(2010'12), ausente, em(2011'01), 2);
        muda<TRegistroK001>(em(2015'12), ausente, em(2016'01), 2);
        muda<TRegistro0002>(em(2019'12), ausente, em(2020'01), 2);
        muda<TRegistro0200>(em(2016'12), 12, em(2017'01), 13);
        muda<TRegistro0220>({vlVersao114}, 3, {vlVersao115}, 4);
        muda<TRegistro0221>({vlVersao115}, ausente, {vlVersao116}, 3);
        muda<TRegistro0300>(em(2010'06), ausente, em(2010'07), 7);
        // Without both codes the record is left out in any month, which would hide the change of
        // date; demaisLinhas has that case.
        muda<TRegistro0305>(em(2010'06), ausente, em(2010'07), 4, [](auto& r) { r.COD_CCUS = r.FUNC = "1"; });
        muda<TRegistro0500>(em(2010'06), ausente, em(2010'07), 7);
        muda<TRegistroB020>(naUF("GO"), ausente, naUF("DF"), 21);
        muda<TRegistroC113>({vlVersao109}, 9, {vlVersao110}, 10);
        muda<TRegistroC170>({vlVersao111}, 37, {vlVersao112}, 38);
        // Two separate switches: the month takes the record from 9 to 27 fields, and the version
        // adds the last of the 27.
        muda<TRegistroC176>(em(2016'12), 9, em(2017'01), 27);
        muda<TRegistroC176>({vlVersao111}, 26, {vlVersao112}, 27);
        muda<TRegistroC177>(naUF("SP"), ausente, naUF("PE"), 2);
        muda<TRegistroC177>(naUF("PE", vlVersao111), 3, naUF("PE", vlVersao112), 2);
        muda<TRegistroC191>({vlVersao111}, ausente, {vlVersao112}, 4);
        muda<TRegistroC500>({vlVersao112}, 27, {vlVersao113}, 33);
        muda<TRegistroC500>({vlVersao114}, 33, {vlVersao115}, 40);
        muda<TRegistroC857>({vlVersao115}, ausente, {vlVersao116}, 8);
        muda<TRegistroC897>({vlVersao115}, ausente, {vlVersao116}, 8);
        muda<TRegistroD100>(em(2017'12), 23, em(2018'01), 25);
        muda<TRegistroD700>({vlVersao115}, ausente, {vlVersao116}, 31);
        muda<TRegistroD700>({vlVersao117}, 31, {vlVersao118}, 32);
        muda<TRegistroD750>({vlVersao115}, ausente, {vlVersao116}, 16);
        muda<TRegistroE116>({vlVersao101}, ausente, {vlVersao102}, 9);
        // Together with the row above this gives three stages: absent in 100 and 101, 9 fields in
        // 102 and 10 in 103.
        muda<TRegistroE116>({vlVersao100}, ausente, {vlVersao103}, 10);
        muda<TRegistroE240>({vlVersao103}, 9, {vlVersao104}, 10);
        muda<TRegistroE250>({vlVersao101}, ausente, {vlVersao102}, 9);
        muda<TRegistroE250>({vlVersao100}, ausente, {vlVersao103}, 10);
        muda<TRegistroE316>({vlVersao108}, ausente, {vlVersao109}, 10);
        // Fields can also go away: G110 loses two in version 103, and G125 below loses one.
        muda<TRegistroG110>({vlVersao102}, 12, {vlVersao103}, 10);
        muda<TRegistroG125>({vlVersao102}, 11, {vlVersao103}, 10);
        muda<TRegistroG126>({vlVersao102}, ausente, {vlVersao103}, 9);
        muda<TRegistroG130>({vlVersao101}, ausente, {vlVersao102}, 8);
        muda<TRegistroG130>({vlVersao112}, 8, {vlVersao113}, 9);
        muda<TRegistroG140>({vlVersao112}, 3, {vlVersao113}, 9);
        muda<TRegistro1310>({vlVersao118}, 10, {vlVersao119}, 11);
        // Version and month both have to be recent enough for the fourth field: this row holds it
        // back by version, the next one by date.
        muda<TRegistroH005>({vlVersao103}, 3, {vlVersao104}, 4);
        muda<TRegistroH005>(em(2012'06), 3, em(2012'07), 4);
        muda<TRegistroH010>(em(2014'12), 10, em(2015'01), 11);
        muda<TRegistroH011>(em(2012'06), ausente, em(2012'07), 2);
        muda<TRegistroH020>(em(2012'06), ausente, em(2012'07), 4);
        muda<TRegistroH030>({vlVersao103}, ausente, {vlVersao104}, 5);
        muda<TRegistroK010>({vlVersao115}, ausente, {vlVersao116}, 2);
        muda<TRegistroK215>({vlVersao116}, 3, {vlVersao117}, ausente);
        // The movement has to fall within the period, which differs between the two cases, so the
        // date comes from the K100 above and not from a constant.
        muda<TRegistroK220>(em(2017'12), 5, em(2018'01), 6, [](auto& r) { r.DT_MOV = r.acima().DT_INI; });
        muda<TRegistroK235>({vlVersao116}, 5, {vlVersao117}, ausente);
        muda<TRegistroK260>({vlVersao116}, 7, {vlVersao117}, ausente);
        muda<TRegistroK275>({vlVersao116}, 5, {vlVersao117}, ausente);
        // The smallest quantity with six decimals is enough to let the record in; an untouched one
        // would not do for its parent K291 either.
        muda<TRegistroK292>({vlVersao116}, 3, {vlVersao117}, ausente, [](auto& r) { r.QTD = 0.000001_d; });
        muda<TRegistro1010>({vlVersao111}, 10, {vlVersao112}, 13);
        // The same number on both sides pins that nothing changes between version 113 and the
        // current one.
        muda<TRegistro1010>({vlVersao113}, 14, atual, 14);
        muda<TRegistro1391>({vlVersao112}, 17, {vlVersao113}, 20);
        muda<TRegistro1391>({vlVersao116}, 20, {vlVersao117}, 23);
        muda<TRegistro1960>(naUF("PE", vlVersao111), ausente, naUF("PE", vlVersao112), 13);
        // The state is compared with regard to case: pe is not PE.
        muda<TRegistro1975>(naUF("pe"), ausente, naUF("PE"), 5);
        muda<TRegistro1980>(naUF("BA"), ausente, naUF("PE"), 14);
    }
    void campos() { compara(); }

    void documentos_data() {
        colunas();
        // Positions in campo count from 1 at the record code. In this line the form of payment is
        // field 13 and the freight is field 17, both 0.
        linha<TRegistroC100>(
            atual, "|C100|0|0||65|00||||||0,00|0|0,00|0,00|0,00|0|0,00|0,00|0,00|0,00|0,00||||||||", [](auto& r) { r.COD_MOD = "65"; });
        // A cancelled note loses the date it was given, while the 100 of VL_MERC stays in field
        // 16.
        linha<TRegistroC100>(atual, "|C100|0|0|||02||||||||||100,00||||||||||||||",
            [](auto& r) { r.COD_SIT = sdCancelado, r.DT_DOC = meio, r.VL_MERC = 100; });
        // The same freight value has different codes over time: own transport by the sender is 1
        // in December 2011 and 0 from January 2012, and by the recipient it goes from 1 to 4 in
        // January 2018.
        campo<TRegistroC100>(em(2011'12), 17, "0", frete(tfPorContaTerceiros));
        campo<TRegistroC100>(em(2011'12), 17, "1", frete(tfProprioPorContaRemetente));
        campo<TRegistroC100>(em(2012'01), 17, "0", frete(tfProprioPorContaRemetente));
        campo<TRegistroC100>(em(2017'12), 17, "1", frete(tfProprioPorContaDestinatario));
        campo<TRegistroC100>(em(2018'01), 17, "4", frete(tfProprioPorContaDestinatario));
        campo<TRegistroC100>(em(2012'06), 13, "9", [](auto& r) { r.IND_PGTO = tpOutros; });
        campo<TRegistroC100>(em(2012'07), 13, "2", [](auto& r) { r.IND_PGTO = tpSemPagamento; });
        linha<TRegistroC111>(atual, "|C111||9|", [](auto& r) { r.IND_PROC = opSecexRFB; });
        // The rate has two decimals up to December 2011 and four from January 2012, as the next
        // row shows with the COFINS rate.
        campo<TRegistroC170>(em(2011'12), 27, "1,65", [](auto& r) { r.ALIQ_PIS_PERC = 1.65_c; });
        campo<TRegistroC170>(em(2012'01), 33, "7,6000", [](auto& r) { r.ALIQ_COFINS_PERC = 7.6_c; });
        campo<TRegistroC185>(atual, 10, "0,000000", [](auto& r) { r.VL_UNIT_ICMS_NA_OPERACAO_CONV = 0; });
        // With six positions 1234567 is cut to its first six digits. From October 2013 there are
        // nine, and the same number is filled with zeros on the left.
        campo<TRegistroC405>(em(2013'09), 5, "123456", [](auto& r) { r.NUM_COO_FIN = 1234567; });
        campo<TRegistroC405>(em(2013'10), 5, "001234567", [](auto& r) { r.NUM_COO_FIN = 1234567; });
        linha<TRegistroC460>(em(2013'09), "|C460||00|000000|||||||");
        linha<TRegistroC460>(em(2013'10), "|C460||00|000000000|||||||");
        // FIN_DOCe reaches the line for model 66 and is left blank for model 06, even when the
        // caller has set it.
        campo<TRegistroC500>(atual, 29, "", [](auto& r) { r.COD_MOD = "06", r.FIN_DOCe = "1"; });
        campo<TRegistroC500>(atual, 29, "1", [](auto& r) { r.COD_MOD = "66", r.FIN_DOCe = "1"; });
        campo<TRegistroC500>(atual, 31, "", intocado);
        campo<TRegistroC500>(atual, 31, "1", [](auto& r) { r.IND_OPER = tpSaidaPrestacao; });
        // Three amounts are set to 7 and just one is written: the cancelled coupon drops the
        // others.
        linha<TRegistroC800>(atual, "|C800|00|02|000000||||||000000000|||7,00|||||",
            [](auto& r) { r.COD_SIT = sdCancelado, r.VL_PIS = r.VL_PIS_ST = r.VL_MERC = 7; });
        linha<TRegistroC815>(atual, "|C815||0,00||0,00||||||||||");
        linha<TRegistroD100>(
            em(2017'12), "|D100|0|0|||05|||||||||||0|||||||", [](auto& r) { r.COD_SIT = sdDoctoNumInutilizada, r.CHV_CTE = "1"; });
        campo<TRegistroD100>(em(2012'06), 17, "2", frete(tfProprioPorContaDestinatario));
        campo<TRegistroD100>(em(2012'07), 17, "1", frete(tfProprioPorContaDestinatario));
        campo<TRegistroD190>(atual, 3, "5353", [](auto& r) { r.CFOP = "5.353"; });
        // With the mask # the comma disappears: 18 becomes 18,00, then 1800, filled with zeros to
        // six positions.
        campo<TRegistroD197>(atual, 6, "001800", [](auto& r, Efd& efd) { r.ALIQ_ICMS = 18, efd.CurMascara = "#"; });
        campo<TRegistroD400>(atual, 9, "0,00", situacao(sdCancelado));
        // The situation decides between a blank and a zero: a denied document leaves the amount
        // empty, a complementary one writes 0,00.
        campo<TRegistroD500>(atual, 19, "", situacao(sdDoctoDenegado));
        campo<TRegistroD500>(atual, 19, "0,00", situacao(sdFiscalCompl));
        campo<TRegistroD700>({vlVersao117}, 23, "", intocado);
        campo<TRegistroD700>({vlVersao118}, 23, "0", intocado);
        campo<TRegistroD750>({vlVersao117}, 15, "0,00", intocado);
        campo<TRegistroD750>({vlVersao118}, 15, "", intocado);
    }
    void documentos() { compara(); }

    void demaisLinhas_data() {
        colunas();
        // 0002 is written even when 0001 above it says there is no data. What suppresses it is the
        // activity of the company, in the next row.
        linha<TRegistro0002>(atual, "|0002||", [](auto& r) { r.acima().IND_MOV = imSemDados; });
        linha<TRegistro0002>(atual, "", [](auto&, Efd& efd) { empresa(efd).IND_ATIV = atOutros; });
        // For this country the municipality given by the caller is replaced by 9999999.
        campo<TRegistro0150>(atual, 8, "9999999", [](auto& r) { r.COD_PAIS = "2496", r.COD_MUN = 3550308; });
        linha<TRegistro0305>(atual, "", [](auto& r) { r.FUNC = "1"; });
        linha<TRegistroB001>(atual, "|B001|1|");
        const auto documento = [](auto& r) { r.CHV_NFE = "chave", r.COD_ITEM = "item"; };
        // The key changes place: before the item in version 102, missing in 101 and up to December
        // 2016, and last in the line from January 2017. Reading it by a fixed position would pick
        // up another field.
        linha<TRegistroE113>({vlVersao102}, "|E113|||||||chave|item|0,00|", documento);
        linha<TRegistroE113>({vlVersao101, 2009'01}, "|E113|||||||item|0,00|", documento);
        linha<TRegistroE113>(em(2016'12), "|E113|||||||item|0,00|", documento);
        linha<TRegistroE113>(em(2017'01), "|E113|||||||item|0,00|chave|", documento);
        // The same opNenhum is a blank in E112 and a 9 in E230, so the code belongs to the record
        // and not to the value.
        linha<TRegistroE112>(atual, "|E112||||||", [](auto& r) { r.IND_PROC = opNenhum; });
        linha<TRegistroE230>(atual, "|E230|||9|||", [](auto& r) { r.IND_PROC = opNenhum; });
        // Five different amounts show where each field goes. Up to 2016 the line has 1 in field 6,
        // 2 in field 8, 3 in field 12 and 5 in field 14, and the 4 is not written. From 2017 the 4
        // is in field 10, 5 in 12, 1 in 14 and 2 in 16, and it is the 3 that is left out.
        const auto difal = [](auto& r) {
            r.VL_TOT_DEB_FCP = 1, r.VL_TOT_CRED_FCP = 2, r.VL_RECOL = 3, r.VL_RECOL_DIFAL = 4, r.DEB_ESP_DIFAL = 5;
        };
        linha<TRegistroE310>(em(2016'12), "|E310|0|0,00|0,00|0,00|1,00|0,00|2,00|0,00|0,00|0,00|3,00|0,00|5,00|", difal);
        linha<TRegistroE310>(em(2017'01),
            "|E310|0|0,00|0,00|0,00|0,00|0,00|0,00|0,00|4,00|0,00|5,00|0,00|1,00|0,00|2,00|0,00|0,00|0,00|0,00|0,00|0,00|", difal);
        linha<TRegistroE500>(atual, "|E500|2|||", [](auto& r) { r.IND_APUR = iaNenhum; });
        linha<TRegistroG110>({vlVersao102}, "|G110|||C|0,00|1,00|0,00|0,00|0,00|0,33333333|0,00|0,00|",
            [](auto& r) { r.MODO_CIAP = "C", r.SALDO_FN_ICMS = 1, r.IND_PER_SAI = Decimal(1) / 3; });
        // Profile D has the fourth field already in version 103, where the default scenario of
        // campos has three; its code passes from 05 to 01 in version 104.
        linha<TRegistroH005>(perfil("D", vlVersao103), "|H005||0,00|05|");
        linha<TRegistroH005>(perfil("D", vlVersao104), "|H005||0,00|01|");
        campo<TRegistroH010>(atual, 4, "0,001", [](auto& r) { r.QTD = 0.00149_d; });  // not by way of 0,0015
        // Quantities go from three to six decimals in version 112.
        linha<TRegistroK275>({vlVersao111}, "|K275|||1,500||", [](auto& r) { r.QTD_COR_NEG = 1.5_c; });
        linha<TRegistroK275>({vlVersao112}, "|K275|||1,500000||", [](auto& r) { r.QTD_COR_NEG = 1.5_c; });
        // A code made only of blanks counts as empty, and COD_ITEM takes its place.
        linha<TRegistro1400>(atual, "|1400|item||0,00|", [](auto& r) { r.COD_ITEM_IPM = " ", r.COD_ITEM = "item"; });
        campo<TRegistro1500>(atual, 26, "1", intocado);
    }
    void demaisLinhas() { compara(); }

    void avisos_data() {
        colunas();
        // The name holds %2 to make sure it is treated as text: a message built by successive
        // calls to arg would put the next value there.
        aviso<TRegistro0005>(atual,
            "(0-0005) COMPLEMENTO DA ENTIDADE \"%2\": O CEP \"20000000\" digitada é inválido para a unidade de federação \"SP\"!",
            [](auto& r) { r.FANTASIA = "%2", r.CEP = "20000000"; });
        aviso<TRegistro0150>(
            atual, "(0-0150) 7-Zé, o CPF \"123\" digitado é inválido!", [](auto& r) { r.COD_PART = "7", r.NOME = "Zé", r.CPF = "123"; });
        aviso<TRegistro0175>(atual,
            "(0-0175) ALTERAÇÃO NO CADASTRO DE CLIENTES/FORNECEDORES: A data da alteração deve estar no intervalo de: 01/01/2024 a "
            "31/01/2024!");
        aviso<TRegistro0500>(atual, "(0-0500) O indicador \"X\" do tipo de conta, deve ser informado  S ou A!",
            [](auto& r) { r.COD_NAT_CC = "1", r.IND_CTA = "X"; });
        // A key made of blanks brings the same notice as a missing one would, and the text
        // identifies the note by number, series, date and model.
        aviso<TRegistroC100>(atual,
            "(C-C100) Nota: 8\r\n         Série: \r\n         Emitida no dia: 15/01/2024\r\n         Modelo: 55\r\n         ChaveNF:  \r\n",
            [](auto& r) { r.COD_MOD = "55", r.NUM_DOC = "8", r.DT_DOC = meio, r.CHV_NFE = " "; });
        aviso<TRegistroC120>(atual, "");
        // The lambda adds a second C130, yet the expected text has the notice once.
        aviso<TRegistroC130>(atual,
            "O RegistroC130, não deve ser gerado em movimentações de entrada, no PerfilA e no PerfilB, conforme ATO COTEPE 09/08",
            [](auto&, Efd& efd) { efd.novo<TRegistroC130>(); });
        aviso<TRegistroC180>(perfil("A"), "");
        aviso<TRegistroC180>(
            perfil("C"), "O RegistroC180, não deve ser gerado em movimentações de saída ou PerfilC, conforme ATO COTEPE 09/08");
        aviso<TRegistroC321>(
            perfil("A"), "O RegistroC321, não deve ser gerado em movimentações de saída, no PerfilA, conforme ATO COTEPE 09/08");
        aviso<TRegistroC321>(perfil("B"), "");
        aviso<TRegistroC465>(
            perfil("B"), "O RegistroC465, não deve ser gerado em movimentações de saída, no PerfilB, conforme ATO COTEPE 09/08");
        aviso<TRegistroC425>(
            perfil("B"), "(C-C425) ITENS: O código do item \"1\" não existe no registro 0200!", [](auto& r) { r.COD_ITEM = "1"; });
        // The item is registered in 0200 with the same code, which silences the notice of the row
        // above and leaves the one about the profile.
        aviso<TRegistroC425>(perfil("A"), "O RegistroC425, não é obrigatório no PerfilA.",
            [](auto& r, Efd& efd) { r.COD_ITEM = comPais<TRegistro0200>(efd).COD_ITEM = "1"; });
        // Picks the notice that mentions Bahia. The rule starts in January 2014, so December 2013
        // gives none; 22 is the length of the expected beginning.
        caso(avisoDe(gera<TRegistroC495>(naUF("BA", vlVersao107, 2013'12)), "Bahia"), "");
        caso(avisoDe(gera<TRegistroC495>(naUF("BA", vlVersao107, 2014'01)), "Bahia").left(22), "A partir de 01/01/2014");
        aviso<TRegistroC500>(atual, "Registro C500 : O código do modelo \"01\" não está na lista de valores válidos \"[06, 28, 29, 66]\" !",
            [](auto& r) { r.COD_MOD = "01"; });
        aviso<TRegistroC510>(perfil("B"),
            "O RegistroC510, não deve ser gerado em movimentações de entrada nem saída, no PerfilB , conforme ATO COTEPE 09/08");
        aviso<TRegistroC690>(perfil("A"),
            "O RegistroC690, não deve ser gerado em movimentações de entrada nem saída, no PerfilA , conforme ATO COTEPE 09/08");
        aviso<TRegistroD700>(atual,
            "Registro D700: O código da situação do documento fiscal \"02\" não está na lista de valores válidos \"[00, 08]\"!",
            [](auto& r) { r.COD_MOD = "62", r.COD_SIT = sdCancelado; });
        // Only the initial number is reported: the blanks around 13 are tolerated, the letter in
        // 12A is not.
        aviso<TRegistro1710>(atual, "(1-1710) Documento Fiscal Cancelado: Numeração incorreta \"12A\" para Documento Inicial",
            [](auto& r) { r.NUM_DOC_INI = "12A", r.NUM_DOC_FIN = " 13 "; });
    }
    void avisos() { compara(); }

    void recusas_data() {
        colunas();
        recusa<TRegistroD600>("O RegistroD600, não deve ser gerado em movimentações de entrada nem saída, no PerfilA", intocado);
        recusa<TRegistroK100>("A data final está fora", [](auto& r) { r.DT_FIN = ultimo.addDays(1); });
        // The stock has to be dated on the last day of the period, so the 15th is refused although
        // it lies within it.
        recusa<TRegistroK200>("A data do estoque deve ser igual", [](auto& r) { r.DT_EST = meio; });
        recusa<TRegistroK200>(
            "O campo COD_PART será", [](auto& r) { r.DT_EST = ultimo, r.IND_EST = estPropInformanteTerceiros, r.COD_PART = " "; });
        // The three fields of the order depend on one another: an end asks for a start, a start
        // asks for the document, and the start cannot come after the end. Each row fills just
        // enough to pass the earlier checks and reach its own.
        recusa<TRegistroK210>("O campo DT_INI_OS será", [](auto& r) { r.DT_FIN_OS = meio; });
        recusa<TRegistroK210>("O campo COD_DOC_OS será", [](auto& r) { r.DT_INI_OS = meio; });
        recusa<TRegistroK210>("O campo DT_FIN_OS deve", [](auto& r) { r.COD_DOC_OS = "1", r.DT_INI_OS = meio; });
        recusa<TRegistroK210>("O campo DT_INI_OS não pode", [](auto& r) { r.COD_DOC_OS = "1", r.DT_INI_OS = ultimo, r.DT_FIN_OS = meio; });
        recusa<TRegistroK230>("O campo COD_DOC_OP será", [](auto& r) { r.DT_INI_OP = meio; });
        // The K230 above needs both document and start, or it would be refused first. The output
        // on the 1st then comes before the start on the 15th.
        recusa<TRegistroK235>("A data de saída deve ser igual",
            [](auto& r) { r.acima().COD_DOC_OP = "1", r.acima().DT_INI_OP = meio, r.DT_SAIDA = primeiro; });
        // An untouched date is outside the period as well, so the date of production is required.
        recusa<TRegistroK250>("A data deve estar compreendida", intocado);
        recusa<TRegistroK260>("A data de saída deve ser menor", [](auto& r) { r.DT_SAIDA = ultimo.addDays(1); });
        recusa<TRegistroK280>("A data do estoque que está sendo corrigido", [](auto& r) { r.DT_EST = primeiro; });
        // The reverse of K230 above: there a start without document is refused, here a document
        // without start.
        recusa<TRegistroK290>("O campo DT_INI_OP será", [](auto& r) { r.COD_DOC_OP = "1"; });
        // The quantity is left as created, and the check refuses that too; a case that needs K291
        // in the file has to set it.
        recusa<TRegistroK291>("Não é admitida quantidade negativa", intocado);
    }
    void recusas() { compara(); }
};

QTEST_GUILESS_MAIN(TestEfdRegistros)
#include "test_efd_registros.moc"
