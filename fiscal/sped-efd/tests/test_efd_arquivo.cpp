#include <QFile>

#include "fiscal/sped-engine/testing/sped_casos.h"
#include "todos_os_registros.h"

using namespace sped::fiscal;
using Efd = Gerado<TFiscSPEDFiscal, TRegistro0000>;

namespace {

// Keep both inside 2024'01, the month of the files that use them: a K100 with dates outside the
// period is refused.
const QDate primeiro(2024, 1, 1), ultimo(2024, 1, 31);
const Cenario janeiro{vlVersao117};

QString junto(const QString& nome) { return pastaDoProjeto() + "/fiscal/sped-efd/tests/" + nome; }

void cadastros(Efd& efd) {
    auto& loja = efd.novo<TRegistro0000>();
    loja.NOME = "Mercearia São João Ltda";
    loja.CNPJ = "11222333000181";
    loja.IE = "110042490114";
    loja.COD_MUN = 3550308;
    loja.IND_ATIV = atOutros;
    // An opening left without data keeps the children of its block out of the file, so the mark is
    // needed for what follows.
    efd.novo<TRegistro0001>().IND_MOV = imComDados;
    // The bar also separates the fields of a line; written as it stands, it would shift the fields
    // after it.
    efd.novo<TRegistro0005>().FANTASIA = "São João | Centro";
    efd.novo<TRegistro0005>().CEP = "01310100";
    auto& contador = efd.novo<TRegistro0100>();
    contador.NOME = "Ana Conceição";
    contador.CPF = "52998224725";
    contador.COD_MUN = 3550308;

    // Out of the file's order, as a driver meets them.
    auto& item = efd.novo<TRegistro0200>();
    // C425 below refers to this code. If 0200 lacked it, a notice about the unknown item would
    // join the single one that umMes accepts.
    item.COD_ITEM = "1";
    // A raw line break would split the record over two lines; the comparison with janeiro.txt
    // covers what becomes of it.
    item.DESCR_ITEM = "Café torrado\r\n500 g";
    item.UNID_INV = "UN";
    item.COD_GEN = "9";
    item.ALIQ_ICMS = 18;
    efd.novo<TRegistro0190>().UNID = "UN";
    auto& cliente = efd.novo<TRegistro0150>();
    cliente.COD_PART = "C1";
    cliente.NOME = "Padaria Açúcar";
    cliente.COD_PAIS = "1058";
    cliente.COD_MUN = 3509502;
    cliente.ENDERECO = "Rua Um";
}

// No two amounts of a record are equal, and none is zero: fields that changed places would show.
void notas(Efd& efd) {
    // umMes calls reducaoZ first, so C400 and its children already exist when the opening is
    // marked. The mark has to be there by the time the block is written, not before the children
    // are created.
    efd.novo<TRegistroC001>().IND_MOV = imComDados;
    auto& nota = efd.novo<TRegistroC100>();
    nota.IND_OPER = tpSaidaPrestacao;
    nota.COD_PART = "C1";
    nota.COD_MOD = "55";
    nota.NUM_DOC = "101";
    nota.CHV_NFE = "35240111222333000181550010000001011000001015";
    nota.DT_DOC = nota.DT_E_S = QDate(2024, 1, 15);
    nota.VL_DOC = 1234.5_c, nota.VL_DESC = 11.01_c, nota.VL_ABAT_NT = 12.02_c, nota.VL_MERC = 1100.03_c;
    nota.VL_FRT = 14.04_c, nota.VL_SEG = 15.05_c, nota.VL_OUT_DA = 16.06_c, nota.VL_BC_ICMS = 1000.07_c;
    nota.VL_ICMS = 180.08_c, nota.VL_BC_ICMS_ST = 1400.09_c, nota.VL_ICMS_ST = 72.1_c, nota.VL_IPI = 55.11_c;
    nota.VL_PIS = 8.12_c, nota.VL_COFINS = 37.13_c, nota.VL_PIS_ST = 2.14_c, nota.VL_COFINS_ST = 9.15_c;
    nota.IND_FRT = tfSemCobrancaFrete;
    // The total is created before the item although C170 has the lower number; both hang from the
    // C100 above.
    auto& total = efd.novo<TRegistroC190>();
    total.CFOP = "5102";
    total.ALIQ_ICMS = 18_c, total.VL_OPR = 1230.41_c, total.VL_BC_ICMS = 990.42_c, total.VL_ICMS = 178.43_c;
    total.VL_BC_ICMS_ST = 1300.44_c, total.VL_ICMS_ST = 56.45_c, total.VL_RED_BC = 110.46_c, total.VL_IPI = 54.47_c;
    auto& item = efd.novo<TRegistroC170>();
    item.NUM_ITEM = item.COD_ITEM = "1";
    item.QTD = 2.123456_d;
    item.CFOP = "5102";
    item.IND_APUR = iaNenhum;
    item.CST_PIS = "1";
    item.VL_ITEM = 900.21_c, item.VL_DESC = 10.22_c, item.VL_BC_ICMS = 800.23_c, item.ALIQ_ICMS = 17_c;
    item.VL_ICMS = 136.24_c, item.VL_BC_ICMS_ST = 1200.25_c, item.ALIQ_ST = 19_c, item.VL_ICMS_ST = 91.26_c;
    item.VL_BC_IPI = 700.27_c, item.ALIQ_IPI = 5_c, item.VL_IPI = 35.28_c, item.VL_BC_PIS = 600.29_c;
    item.ALIQ_PIS_PERC = 1.65_c, item.QUANT_BC_PIS = 3.125_c, item.ALIQ_PIS_R = 0.1234_c, item.VL_PIS = 9.3_c;
    item.VL_BC_COFINS = 500.31_c, item.ALIQ_COFINS_PERC = 7.6_c, item.QUANT_BC_COFINS = 4.375_c, item.ALIQ_COFINS_R = 0.5678_c;
    item.VL_COFINS = 38.32_c, item.VL_ABAT_NT = 6.33_c;

    // Has to come after the C170 and C190 above: a new C100 becomes the parent of the children
    // created next, and would take them from the first note.
    auto& inutilizada = efd.novo<TRegistroC100>();
    inutilizada.COD_MOD = "55";
    inutilizada.COD_SIT = sdDoctoNumInutilizada;
    inutilizada.NUM_DOC = "102";
}

void notaDeBalcao(Efd& efd) {
    auto& nota = efd.novo<TRegistroC350>();
    nota.SER = "D", nota.NUM_DOC = "77", nota.DT_DOC = QDate(2024, 1, 16);
    // The figures agree: 60.51 less the discount of 4.99 gives 55.52.
    nota.VL_MERC = 60.51_c, nota.VL_DOC = 55.52_c, nota.VL_DESC = 4.99_c, nota.VL_PIS = 0.36_c;
    nota.VL_COFINS = 1.67_c;
    auto& item = efd.novo<TRegistroC370>();
    item.NUM_ITEM = item.COD_ITEM = "1";
    item.QTD = 1.25_c, item.VL_ITEM = 58.53_c, item.VL_DESC = 3.54_c;
    auto& total = efd.novo<TRegistroC390>();
    // Base and reduction make up the operation, 40.56 + 13.99 = 54.55, and 12% of 40.56 is 4.8672,
    // rounded to 4.87.
    total.ALIQ_ICMS = 12_c, total.VL_OPR = 54.55_c, total.VL_BC_ICMS = 40.56_c, total.VL_ICMS = 4.87_c;
    total.VL_RED_BC = 13.99_c;
}

void reducaoZ(Efd& efd) {
    efd.novo<TRegistroC400>().COD_MOD = "2D";
    auto& reducao = efd.novo<TRegistroC405>();
    reducao.CRO = 2, reducao.CRZ = 123, reducao.NUM_COO_FIN = 4570;
    reducao.GT_FIN = 98765.61_c, reducao.VL_BRT = 432.62_c;
    auto& totalizador = efd.novo<TRegistroC420>();
    totalizador.VLR_ACUM_TOT = 321.63_c, totalizador.NR_TOT = 5;
    auto& resumo = efd.novo<TRegistroC425>();
    resumo.COD_ITEM = "1";
    resumo.QTD = 6.5_c, resumo.VL_ITEM = 210.64_c, resumo.VL_PIS = 1.37_c, resumo.VL_COFINS = 6.32_c;
    auto& cupom = efd.novo<TRegistroC460>();
    cupom.NUM_DOC = "4567";
    cupom.VL_DOC = 87.65_c, cupom.VL_PIS = 0.57_c, cupom.VL_COFINS = 2.63_c;
    efd.novo<TRegistroC465>().NUM_CCF = "9";
    auto& item = efd.novo<TRegistroC470>();
    item.QTD = 0.5_c, item.QTD_CANC = 0.125_c, item.VL_ITEM = 76.66_c, item.ALIQ_ICMS = 7_c;
    item.VL_PIS = 0.49_c, item.VL_COFINS = 2.29_c;
    auto& total = efd.novo<TRegistroC490>();
    total.CST_ICMS = "60";
    // 25% of 280.68 is 70.17.
    total.ALIQ_ICMS = 25_c, total.VL_OPR = 300.67_c, total.VL_BC_ICMS = 280.68_c, total.VL_ICMS = 70.17_c;
}

void apuracaoEInventario(Efd& efd) {
    // Nothing here marks E001, H001 or 1001 as having data. With a plain novo and an unmarked
    // opening the record would stay out of the file, as semDadosEscondeOsFilhos shows for block C.
    auto& periodo = comPais<TRegistroE100>(efd);
    periodo.DT_INI = primeiro;
    periodo.DT_FIN = ultimo;
    auto& apuracao = efd.novo<TRegistroE110>();
    // The amounts close, so change them together. Debits: 222.21 + 2.72 + 3.73 + 4.74 = 233.40.
    // Credits: 95.75 + 6.76 + 7.77 + 8.78 = 119.06, and 128.85 with the earlier balance of 9.79.
    // The difference is 104.55, and less the deductions of 11.81 it leaves 92.74 to pay.
    apuracao.VL_TOT_DEBITOS = 222.21_c, apuracao.VL_AJ_DEBITOS = 2.72_c, apuracao.VL_TOT_AJ_DEBITOS = 3.73_c,
    apuracao.VL_ESTORNOS_CRED = 4.74_c;
    apuracao.VL_TOT_CREDITOS = 95.75_c, apuracao.VL_AJ_CREDITOS = 6.76_c, apuracao.VL_TOT_AJ_CREDITOS = 7.77_c,
    apuracao.VL_ESTORNOS_DEB = 8.78_c;
    apuracao.VL_SLD_CREDOR_ANT = 9.79_c, apuracao.VL_SLD_APURADO = 104.55_c, apuracao.VL_TOT_DED = 11.81_c,
    apuracao.VL_ICMS_RECOLHER = 92.74_c;
    apuracao.VL_SLD_CREDOR_TRANSPORTAR = 13.83_c, apuracao.DEB_ESP = 14.84_c;
    auto& obrigacao = efd.novo<TRegistroE116>();
    // 92.74 to pay plus the 14.84 of DEB_ESP from E110.
    obrigacao.VL_OR = 107.58_c, obrigacao.IND_PROC = opNenhum;
    auto& inventario = comPais<TRegistroH005>(efd);
    inventario.DT_INV = QDate(2023, 12, 31), inventario.VL_INV = 15.86_c;
    auto& estoque = efd.novo<TRegistroH010>();
    estoque.COD_ITEM = "1";
    estoque.QTD = 3;
    // 3.333... has no last digit, so the text written depends on the rounding of this field; three
    // units still make the 10 of VL_ITEM.
    estoque.VL_UNIT = Decimal(10) / 3;
    estoque.VL_ITEM = 10, estoque.VL_ITEM_IR = 8.87_c;
    comPais<TRegistro1010>(efd).IND_EXP = "N";
}

// The least that lets each record into the file.
void preenche(sped::Registro&) {}
// Chosen over the general overload for the openings, because a nearer base class wins. Without it
// their blocks would be written without children.
void preenche(sped::TOpenBlocos& r) { r.IND_MOV = imComDados; }
void preenche(TRegistro0305& r) { r.COD_CCUS = r.FUNC = "1"; }
// TestEfdRegistros expects K215, K235, K260, K275 and K292 to be absent in version 117 when
// nothing sets this field.
void preenche(TRegistroK010& r) { r.IND_TIPO_LEIAUTE = itlCompleto; }
void preenche(TRegistroK100& r) { r.DT_INI = primeiro, r.DT_FIN = ultimo; }
void preenche(TRegistroK200& r) { r.DT_EST = ultimo; }
void preenche(TRegistroK220& r) { r.DT_MOV = ultimo; }
void preenche(TRegistroK250& r) { r.DT_PROD = ultimo; }
void preenche(TRegistroK300& r) { r.DT_PROD = ultimo; }

// An overload of preenche has to stand above this template. The records live in another namespace,
// so one declared further down would not be found, and the record would silently get the general,
// empty one.
template <class R>
void inclui(Efd& efd) {
    R& registro = efd.novo<R>();
    preenche(registro);
    // A type without QTD skips the line instead of failing to compile. The value matters: K291,
    // for one, refuses a quantity left untouched.
    if constexpr (requires { registro.QTD; }) registro.QTD = 1;
}

// The comma fold runs from left to right, so a parent has to precede its children in the list. The
// second argument only carries the types.
template <class... R>
void incluiTodos(Efd& efd, sped::Com<R...>) {
    (inclui<R>(efd), ...);
}

}  // namespace

class TestEfdArquivo : public QObject {
    Q_OBJECT

private slots:
    void umMes() {
        Efd efd(janeiro);
        efd.Arquivo = artefato("sped/efd-icms-ipi.txt");
        cadastros(efd);
        reducaoZ(efd);
        notas(efd);
        notaDeBalcao(efd);
        apuracaoEInventario(efd);
        efd.SaveFileTXT();
        // The whole list is compared, so one more notice from any record breaks the test.
        QCOMPARE(efd.avisos, QStringList{"O RegistroC425, não é obrigatório no PerfilA."});
        QCOMPARE(diferencaDe(efd.Arquivo, junto("janeiro.txt")), "");
        QCOMPARE(defeitosDeContagem(efd.Arquivo), QStringList());
        // One byte, E3, for each ã: the file is in a single-byte encoding, where UTF-8 would take
        // two.
        QVERIFY(leArquivo(efd.Arquivo).contains("Mercearia S\xE3o Jo\xE3o"));
    }

    // No state has them all: block B belongs to the Federal District, a few records to Pernambuco.
    void todosOsRegistros() {
        QList<QStringList> ausentes;
        for (const char* UF : {"DF", "PE"}) {
            Efd efd({vlVersao118, 2024'01, UF, "B"});
            // The month has to match primeiro and ultimo, which preenche gives to the records of
            // block K.
            incluiTodos(efd, TodosOsRegistros{});
            efd.SaveFileTXT();
            QCOMPARE(defeitosDeContagem(efd.NomeArquivo), QStringList());
            QCOMPARE(defeitosDeLeiaute(efd.NomeArquivo, junto("leiaute.txt")), QStringList());
            ausentes << tiposAusentes(efd.NomeArquivo, junto("leiaute.txt"));
        }
        QCOMPARE(ausentes[0].join(u' '), "1960 1970 1975 1980 C177");
        QCOMPARE(ausentes[1].join(u' '), "B020 B025 B030 B035 B350 B420 B440 B460 B470 B500 B510");
    }

    void semDadosEscondeOsFilhos() {
        Efd efd({vlVersao112, 2019'01});
        efd.novo<TRegistroC100>();
        // The C100 exists but is not written, so the block has two lines, its opening and its
        // closing.
        QCOMPARE(efd.linhas(u"C"), QStringList({"|C001|1|", "|C990|2|"}));
        // Nineteen types come before block 9: 0000 and the opening and closing of nine blocks.
        // With 9001, 9900, 9990 and 9999 that makes 23 lines of 9900.
        QCOMPARE(efd.linhas(u"9900|9900"), QStringList{"|9900|9900|23|"});
        // Block 9 has 9001, the 23 lines of 9900, 9990 and 9999, 26 in all; with the 19 lines
        // before it the file has 45.
        QCOMPARE(efd.linhas(u"999"), QStringList({"|9990|26|", "|9999|45|"}));
    }

    void emPassos() {
        Efd efd(janeiro);
        efd.IniciaGeracao();
        efd.novo<TRegistroC001>().IND_MOV = imComDados;
        for (const int documentos : {3, 0, 2}) {
            for (int i = 0; i < documentos; ++i) efd.novo<TRegistroC100>(), efd.novo<TRegistroC190>();
            // With false the block stays open for more documents, but those written no longer
            // serve as parents: the C190 below fails even after a round that added none.
            efd.WriteBloco('C', false);
            QCOMPARE(erroDe([&] { efd.novo<TRegistroC190>(); }),
                "O registro C190 deve ser filho do registro C100, e não existe nenhum C100 pai!");
        }
        // Moving on to a later block closes C, so a new C100 is refused from here on.
        efd.WriteBloco('H');
        QVERIFY(erroDe([&] { efd.novo<TRegistroC100>(); }).contains("já foi gravado"));
        QVERIFY(!QFile::exists(efd.NomeArquivo));
        // 3 + 0 + 2 documents add up over the three writes, while opening and closing count once.
        QCOMPARE(efd.linhas(u"9900|C"), QStringList({"|9900|C001|1|", "|9900|C100|5|", "|9900|C190|5|", "|9900|C990|1|"}));
    }

    void oPaiEhOUltimoDeCadaNivel() {
        Efd efd(janeiro);
        efd.novo<TRegistroC100>().NUM_DOC = "1";
        efd.novo<TRegistroC140>();
        efd.novo<TRegistroC100>().NUM_DOC = "2";
        // The C140 belongs to note 1. Note 2 has none, and the search for a parent does not go
        // back to the earlier note, although LocalizaRegistro still finds it.
        QVERIFY(erroDe([&] { efd.novo<TRegistroC141>(); }).endsWith("nenhum C140 pai!"));
        QVERIFY(efd.LocalizaRegistro<TRegistroC100>([](const auto& nota) { return nota.NUM_DOC == u"1"; }));
        QVERIFY(!efd.LocalizaRegistro<TRegistroC100>([](const auto& nota) { return nota.NUM_DOC == u"3"; }));
    }

    void mudaOuDescartaLinhas() {
        Efd efd(janeiro);
        efd.novo<TRegistroC001>().IND_MOV = imComDados;
        for (const char* numero : {"1", "2"}) {
            efd.novo<TRegistroC100>().NUM_DOC = numero;
            efd.novo<TRegistroC110>().TXT_COMPL = QString("nº %1").arg(numero);
        }
        // The hook may edit the line in place, and returning false drops it. The test of REG comes
        // first because the cast is valid only for a C100.
        efd.aoEscrever = [](const sped::Registro& registro, QString& linha) {
            linha.replace("nº", "número");
            return registro.REG() != u"C100" || static_cast<const TRegistroC100&>(registro).NUM_DOC != u"1";
        };
        // Note 1 was dropped and its C110 went with it, though the hook returned true for that
        // child.
        QCOMPARE(efd.linhas(u"C110"), QStringList{"|C110||número 2|"});
        // The count follows what was written: C001, one C100, one C110 and C990.
        QCOMPARE(efd.linhas(u"C990"), QStringList{"|C990|4|"});
    }

    void falhaDeixaOArquivoAnterior() {
        Efd efd(janeiro);
        gravaArquivo(efd.pasta.filePath(efd.Arquivo), "anterior");
        // The period of the K100 is left empty, which makes the generation fail halfway.
        comPais<TRegistroK100>(efd);
        QCOMPARE(erroDe([&] { efd.SaveFileTXT(); }), "A data inicial está fora do periodo do EFD!");
        // After a failure the same object cannot generate again; the second call reports the
        // interruption, not the first error.
        QVERIFY(erroDe([&] { efd.SaveFileTXT(); }).startsWith("A geração foi interrompida"));
        QCOMPARE(leArquivo(efd.NomeArquivo), "anterior");
    }

    // The checks stop at the first problem, so each step mends what was just reported in order to
    // reach the next one. A name made of blanks counts as missing.
    void inicio() {
        Efd efd(janeiro);
        const auto inicia = [&] { return erroDe([&] { efd.IniciaGeracao(); }); };
        QCOMPARE(erroDe([&] { efd.WriteBloco('0'); }), "Métodos \"IniciaGeracao\" não foi executado");
        efd.DT_INI = efd.DT_FIN = QDate();
        QCOMPARE(inicia(), "Informe a data inicial das informações contidas no arquivo!");
        efd.DT_INI = QDate(2024, 2, 29);
        QCOMPARE(inicia(), "Informe a data final das informações contidas no arquivo!");
        efd.DT_FIN = QDate(2024, 2, 28);
        efd.Arquivo = " ";
        QCOMPARE(inicia(), "Caminho ou nome do arquivo não informado!");
        efd.Arquivo = "sped.txt";
        // The end, 28 February, lies before the start, 29 February, and still nothing is thrown;
        // what the initial check finds arrives as notices.
        QCOMPARE(inicia(), "");
        QCOMPARE(efd.avisos.filter("CHECAGEM INICIAL").size(), 3);
    }
};

QTEST_GUILESS_MAIN(TestEfdArquivo)
#include "test_efd_arquivo.moc"
