/*
 * Tests records one at a time through tables of cases. Qt runs each _data slot before the slot of
 * the same name: the first adds rows that pair generated output with the expected result, and the
 * second compares them through compara. A row looks at the number of fields, one field, a whole
 * line or a warning. Field numbers count the record type as 1, and an empty expected line means
 * that the record is left out.
 */
#include "fiscal/sped-contribuicoes/sped_pis_cofins.h"
#include "fiscal/sped-engine/testing/sped_casos.h"

using namespace sped::contribuicoes;
using Efd = Gerado<TFiscSPEDPisCofins, TRegistro0000>;

namespace {

const Cenario atual{vlVersao320};

Cenario em(int mes) { return {vlVersao320, mes}; }

auto regime(sped::Codigo codigo) {
    // This changes the file's 0110, whichever record is under test. The code is captured by value
    // because the lambda outlives the call to regime.
    return [=](auto&, Efd& efd) {
        efd.novo<TRegistro0110>().COD_INC_TRIB = codigo;
        efd.novo<TRegistro0110>().IND_APRO_CRED = indMetodoDeRateioProporcional;
    };
}

}  // namespace

class TestContribuicoesRegistros : public TabelaDeCasos<Efd> {
    Q_OBJECT

private slots:
    void campos_data() {
        colunas();
        // A row gives the field count before and after a change, with ausente for no record: 0035
        // is missing in February 2014 and has 4 fields in March.
        muda<TRegistro0035>(em(2014'02), ausente, em(2014'03), 4);
        muda<TRegistro0145>(em(2024'12), 6, em(2025'01), ausente, [](auto& r) { r.COD_INC_TRIB = "1"; });
        muda<TRegistroC500>({vlVersao310}, 14, {vlVersao320}, 15);
        muda<TRegistroC870>(em(2015'04), ausente, em(2015'05), 14);
        muda<TRegistroD500>(em(2025'03), 22, em(2025'04), 23);
        muda<TRegistroF509>(em(2011'12), ausente, em(2012'01), 3);
        muda<TRegistroF510>(em(2011'12), ausente, em(2012'01), 16);
        muda<TRegistroF525>(em(2011'12), ausente, em(2012'01), 11);
        muda<TRegistroF550>(em(2011'12), ausente, em(2012'01), 16);
        // Unlike F550 above, F560 is there with 16 fields on both sides of January 2012.
        muda<TRegistroF560>(em(2011'12), 16, em(2012'01), 16);
        muda<TRegistroM610>({vlVersao202}, 13, {vlVersao310}, 16);
    }
    void campos() { compara(); }

    void cadastros_data() {
        colunas();
        campo<TRegistro0000>({vlVersao200}, 2, "002", intocado);
        campo<TRegistro0000>(atual, 5, "", [](auto& r) { r.NUM_REC_ANTERIOR = "R1"; });
        // R1 reaches the line once TIPO_ESCRIT is tpEscrRetificadora; in the row above, without
        // it, the field stays empty.
        campo<TRegistro0000>(atual, 5, "R1", [](auto& r) { r.NUM_REC_ANTERIOR = "R1", r.TIPO_ESCRIT = tpEscrRetificadora; });
        campo<TRegistro0000>(atual, 12, "000012345", [](auto& r) { r.SUFRAMA = "12345"; });
        linha<TRegistro0110>({vlVersao100}, "|0110|2|2|1|", regime(codEscrOpIncCumulativo));
        // Under the cumulative regime the credit method is written in layout 100 and blank from
        // 200 on. Layout 201 adds a last field, which is blank for codEscrOpIncAmbos and for a
        // company with indAtivoFincanceira.
        linha<TRegistro0110>({vlVersao200}, "|0110|2||1|", regime(codEscrOpIncCumulativo));
        linha<TRegistro0110>({vlVersao201}, "|0110|2||1|1|", regime(codEscrOpIncCumulativo));
        linha<TRegistro0110>(atual, "|0110|3|2|1||", regime(codEscrOpIncAmbos));
        linha<TRegistro0110>(atual, "|0110|2||1||",
            [](auto& r, Efd& efd) { r.COD_INC_TRIB = codEscrOpIncCumulativo, empresa(efd).IND_ATIV = indAtivoFincanceira; });
        linha<TRegistro0111>(atual, "");
        linha<TRegistro0111>({vlVersao100}, "", regime(codEscrOpIncCumulativo));
        linha<TRegistro0111>(atual, "|0111|0,00|0,00|0,00|0,00|0,00|", regime(codEscrOpIncAmbos));
        campo<TRegistro0150>(atual, 8, "3550308", [](auto& r) { r.COD_PAIS = "01058", r.COD_MUN = 3550308; });
        campo<TRegistro0150>(atual, 8, "", [](auto& r) { r.COD_PAIS = "2496", r.COD_MUN = 3550308; });
        linha<TRegistro0145>(atual, "");
        linha<TRegistro0206>(atual, "", [](auto& r) { r.COD_COMB = " "; });
        linha<TRegistro0208>(atual, "");
    }
    void cadastros() { compara(); }

    void documentos_data() {
        colunas();
        linha<TRegistroA100>(atual, "|A100|0|0||02|||||||100,00||||||||||",
            [](auto& r) { r.COD_SIT = sdfCancelado, r.CHV_NFSE = "chave", r.DT_DOC = dia(20240115), r.VL_DOC = 100; });
        campo<TRegistroA100>(atual, 5, "", situacao(sdfExtRegular));
        // COD_PART and CHV_NFE get the same text, which shows once in the line: a cancelled C100
        // keeps the key and drops participant, date and amounts. With sdfInutilizado the key goes
        // too.
        linha<TRegistroC100>(atual, "|C100|0|0|||02|||chave|||||||||||||||||||||", [](auto& r) {
            r.COD_SIT = sdfCancelado, r.COD_PART = r.CHV_NFE = "chave", r.DT_E_S = dia(20240115), r.VL_DOC = r.VL_COFINS_ST = 1;
        });
        campo<TRegistroC100>(atual, 9, "", [](auto& r) { r.COD_SIT = sdfInutilizado, r.CHV_NFE = "chave"; });
        campo<TRegistroC100>(em(2012'06), 13, "9", [](auto& r) { r.IND_PGTO = tpSemPagamento; });
        // The code for tpSemPagamento changes from 9 to 2 in July 2012.
        campo<TRegistroC100>(em(2012'07), 13, "2", [](auto& r) { r.IND_PGTO = tpSemPagamento; });
        linha<TRegistroC810>(atual, "");
        linha<TRegistroC870>(atual, "|C870||0000|0,00|0,00|05|0,00||0,00|01|0,00|0,0000|0,00||", [](auto& r) { r.CST_PIS = "05"; });
        campo<TRegistroD100>(em(2012'06), 17, "0", frete(tfPorContaTerceiros));
        campo<TRegistroD100>(em(2012'06), 17, "2", frete(tfProprioPorContaDestinatario));
        campo<TRegistroD100>(em(2012'07), 17, "4", frete(tfProprioPorContaDestinatario));
        campo<TRegistroD100>(atual, 21, "", situacao(sdfDenegado));
    }
    void documentos() { compara(); }

    void apuracao_data() {
        colunas();
        campo<TRegistroF100>(atual, 8, "1000,0000", [](auto& r) { r.VL_BC_PIS = 1000; });
        linha<TRegistroF205>(atual, "", regime(codEscrOpIncCumulativo));
        linha<TRegistroF569>(atual, "|F569|00000000000000000123||", [](auto& r) { r.NUM_PROC = "123", r.IND_PROC = opNenhum; });
        const auto bases = [](auto& r) { r.VL_BC_CONT = 1, r.VL_BC_CONT_AJUS = 2, r.ALIQ_PIS = 1.65_c; };
        linha<TRegistroM210>({vlVersao202}, "|M210|01|0,00|1,00|1,6500|||0,00|0,00|0,00|||0,00|", bases);
        // Layout 310 puts three fields after VL_BC_CONT, the last being VL_BC_CONT_AJUS with its
        // 2,00; the line of layout 202 does not show that value. This takes the record from 13 to
        // 16 fields.
        linha<TRegistroM210>({vlVersao310}, "|M210|01|0,00|1,00|0,00|0,00|2,00|1,6500|||0,00|0,00|0,00|||0,00|", bases);
        linha<TRegistroM611>(atual, "");
        linha<TRegistroM350>(atual, "", [](auto& r) { r.VL_TOT_FOL = -1; });
        // Whether the child exists depends on the parent's code, reached through acima: 1102
        // appears under 56 and not under 57.
        linha<TRegistro1102>(atual, "|1102||||", [](auto& r) { r.acima().CST_PIS = 56; });
        linha<TRegistro1102>(atual, "", [](auto& r) { r.acima().CST_PIS = 57; });
        linha<TRegistro1502>(atual, "", [](auto& r) { r.acima().CST_COFINS = 62; });
    }
    void apuracao() { compara(); }

    void avisos_data() {
        colunas();
        // The punctuation makes the text 18 characters long, so the cut to 14 loses "1-81".
        aviso<TRegistroC010>(atual,
            R"(Registro C010, campo 02: "11.222.333/0001-81" tem mais de 14 caracteres e foi cortado para "11.222.333/000".)",
            [](auto& r) { r.CNPJ = "11.222.333/0001-81"; });
        aviso<TRegistroC405>(atual, R"(Registro C405, campo 05: "1234567" tem mais de 6 caracteres e foi cortado para "123456".)",
            [](auto& r) { r.NUM_COO_FIN = 1234567; });
        aviso<TRegistro0100>(atual, "(0-0100) CONTADOR Ana: O CNPJ/CPF é obrigatório!\n(0-0100) CONTADOR Ana: O CRC é obrigatório!",
            [](auto& r) { r.NOME = "Ana", r.COD_MUN = 3550308; });
        aviso<TRegistro0200>(atual, "(0-0200) O código do gênero \"7\" digitado é inválido!", [](auto& r) { r.COD_GEN = "7"; });
        caso(avisoDe(gera<TRegistroF010>(atual, [](auto& r) { r.CNPJ = "123"; }), "F-010"),
            "(F-010) ESTABELECIMENTO: O CNPJ \"123\" digitado é inválido!");
        // 8B is accepted for D100, so the expected warning is empty, while 55 is refused for D500.
        caso(avisoDe(gera<TRegistroD100>(atual, [](auto& r) { r.COD_MOD = "8B"; }), "D-100"), "");
        caso(avisoDe(gera<TRegistroD500>(atual, [](auto& r) { r.COD_MOD = "55"; }), "D-500"),
            "(D-500) O Modelo do Documento \"55\" é inválido!");
    }
    void avisos() { compara(); }
};

QTEST_GUILESS_MAIN(TestContribuicoesRegistros)
#include "test_contribuicoes_registros.moc"
