#include <QRegularExpression>

#include "fiscal/sped-engine/testing/sped_casos.h"
#include "todos_os_registros.h"

using namespace sped::contribuicoes;
using Efd = Gerado<TFiscSPEDPisCofins, TRegistro0000>;

namespace {

const Cenario janeiro{vlVersao320};
const QString cnpj = "11222333000181";

QString junto(const QString& nome) { return pastaDoProjeto() + "/fiscal/sped-contribuicoes/tests/" + nome; }

void cadastros(Efd& efd) {
    // Both references are used after further novo calls, so creating a record must not move the
    // existing ones. The same holds for nota, which is read again at the end of vendas.
    auto& empresa = efd.novo<TRegistro0000>();
    auto& matriz = efd.novo<TRegistro0140>();
    empresa.NOME = matriz.NOME = "Mercearia São João Ltda";
    empresa.CNPJ = matriz.CNPJ = cnpj;
    empresa.COD_MUN = matriz.COD_MUN = 3550308;
    empresa.IND_SIT_ESP = indNenhum;
    empresa.IND_ATIV = indAtivComercio;
    matriz.UF = "SP";
    auto& contador = efd.novo<TRegistro0100>();
    contador.NOME = "Ana Conceição";
    contador.CPF = "52998224725";
    contador.CRC = "1SP123456";
    contador.FONE = "11987654321";
    contador.FAX = "33221100";
    contador.COD_MUN = 3550308;
    efd.novo<TRegistro0110>().COD_INC_TRIB = regimesDeApuracao[1];
    // 0110 is asked for twice, yet both values belong to one record: here novo returns the
    // existing one.
    efd.novo<TRegistro0110>().IND_REG_CUM = codRegimeCompetEscritDetalhada;
    efd.novo<TRegistro0200>().DESCR_ITEM = "Café torrado";
    efd.novo<TRegistro0205>().DESCR_ANT_ITEM = "Café";
    efd.novo<TRegistro0190>().UNID = "UN";
    efd.novo<TRegistro0150>().NOME = "Importadora";
    efd.novo<TRegistro0500>().NOME_CTA = "Vendas";
}

// No two amounts of a record are equal, and none is zero: fields that changed places would show.
void vendas(Efd& efd) {
    auto& estabelecimento = comPais<TRegistroC010>(efd);
    estabelecimento.CNPJ = cnpj;
    estabelecimento.IND_ESCRI = IndEscriIndividualizado;
    auto& nota = efd.novo<TRegistroC100>();
    nota.IND_OPER = tpSaidaPrestacao;
    nota.COD_MOD = "55";
    nota.NUM_DOC = "101";
    nota.DT_DOC = QDate(2024, 1, 15);
    nota.VL_DOC = 1234.5_c, nota.VL_DESC = 11.01_c, nota.VL_ABAT_NT = 12.02_c, nota.VL_MERC = 1100.03_c;
    nota.VL_FRT = 14.04_c, nota.VL_SEG = 15.05_c, nota.VL_OUT_DA = 16.06_c, nota.VL_BC_ICMS = 1000.07_c;
    nota.VL_ICMS = 180.08_c, nota.VL_BC_ICMS_ST = 1400.09_c, nota.VL_ICMS_ST = 72.1_c, nota.VL_IPI = 55.11_c;
    nota.VL_PIS = 8.12_c, nota.VL_COFINS = 37.13_c, nota.VL_PIS_ST = 2.14_c, nota.VL_COFINS_ST = 9.15_c;
    auto& item = efd.novo<TRegistroC170>();
    item.QTD = 1.5_c;
    item.CST_ICMS = "060";
    item.CFOP = "5405";
    item.VL_ITEM = 900.21_c, item.VL_DESC = 10.22_c, item.VL_BC_ICMS = 800.23_c, item.ALIQ_ICMS = 17_c;
    item.VL_ICMS = 136.24_c, item.VL_BC_ICMS_ST = 1200.25_c, item.ALIQ_ST = 19_c, item.VL_ICMS_ST = 91.26_c;
    item.VL_BC_IPI = 700.27_c, item.ALIQ_IPI = 5_c, item.VL_IPI = 35.28_c, item.VL_BC_PIS = 600.29_c;
    item.ALIQ_PIS_PERC = 1.65_c, item.QUANT_BC_PIS = 3.125_c, item.ALIQ_PIS_R = 0.1234_c, item.VL_PIS = 9.3_c;
    item.VL_BC_COFINS = 500.31_c, item.ALIQ_COFINS_PERC = 7.6_c, item.QUANT_BC_COFINS = 4.375_c, item.ALIQ_COFINS_R = 0.5678_c;
    item.VL_COFINS = 38.32_c;
    item.CST_COFINS = StrToCstCofins("06");

    efd.novo<TRegistroC400>().ECF_CX = 1;
    auto& reducao = efd.novo<TRegistroC405>();
    reducao.CRO = 2, reducao.CRZ = 123, reducao.NUM_COO_FIN = 4570;
    reducao.GT_FIN = 98765.61_c, reducao.VL_BRT = 432.62_c;
    auto& cofins = efd.novo<TRegistroC485>();
    cofins.VL_ITEM = 27.41_c, cofins.VL_BC_COFINS = 26.42_c, cofins.ALIQ_COFINS = 3_c, cofins.QUANT_BC_COFINS = 1.375_c;
    cofins.ALIQ_COFINS_QUANT = 0.4321_c, cofins.VL_COFINS = 0.79_c;
    auto& pis = efd.novo<TRegistroC481>();
    pis.VL_ITEM = 29.51_c, pis.VL_BC_PIS = 28.52_c, pis.ALIQ_PIS = 0.65_c, pis.QUANT_BC_PIS = 2.625_c;
    pis.ALIQ_PIS_QUANT = 0.8765_c, pis.VL_PIS = 0.19_c;
    comPais<TRegistroM210>(efd).VL_CONT_PER = nota.VL_PIS;
}

// The least that lets each record into the file.
void preenche(sped::Registro&) {}
// Overload choice does the work: a block opening binds to this closer base, a record with its own
// overload to that one, and the rest fall back to Registro and stay as created.
void preenche(sped::TOpenBlocos& r) { r.IND_MOV = imComDados; }
void preenche(TRegistro0000& r) { r.IND_NAT_PJ = indNatPJSocCooperativa; }
void preenche(TRegistro0110& r) { r.IND_APRO_CRED = indMetodoDeRateioProporcional; }
void preenche(TRegistro0145& r) { r.COD_INC_TRIB = "1"; }
void preenche(TRegistro0206& r) { r.COD_COMB = "1"; }
void preenche(TRegistro0208& r) { r.COD_TAB = "01"; }
void preenche(TRegistroM350& r) { r.VL_TOT_FOL = 1; }
// The child depends on this code: 1102 is expected under 56 but not under 57.
void preenche(TRegistro1101& r) { r.CST_PIS = 53; }
void preenche(TRegistro1501& r) { r.CST_COFINS = 66; }

// The fold runs from left to right, so a parent must stand before its children in the list, as
// C010 does before C100.
template <class... R>
void incluiTodos(Efd& efd, sped::Com<R...>) {
    (preenche(efd.novo<R>()), ...);
}

// Gives the block letters in file order. Position 1 follows the leading bar, so |0000|, |0001| and
// |A001| give "0A". Only the last letter is compared, so a block that came back later would show
// twice.
QString blocosDe(Efd& efd) {
    QString letras;
    for (const QString& linha : efd.linhas(u""))
        if (!letras.endsWith(linha[1])) letras += linha[1];
    return letras;
}

}  // namespace

class TestContribuicoesArquivo : public QObject {
    Q_OBJECT

private slots:
    void umMes() {
        Efd efd(janeiro);
        efd.Arquivo = artefato("sped/efd-contribuicoes.txt");
        cadastros(efd);
        vendas(efd);
        efd.SaveFileTXT();
        QCOMPARE(efd.avisos.filter(QRegularExpression("^(?!CHECAGEM)")), QStringList());  // one of those asks the clock
        QCOMPARE(diferencaDe(efd.Arquivo, junto("janeiro.txt")), "");
        QCOMPARE(defeitosDeContagem(efd.Arquivo), QStringList());
    }

    // No period has them all: block P left the file before the key of D500 came.
    void todosOsRegistros() {
        // The apostrophe is only a digit separator: 2025'04 is the number 202504, year then month.
        Efd de2025({vlVersao320, 2025'04}), de2024(janeiro);
        for (Efd* efd : {&de2025, &de2024}) {
            incluiTodos(*efd, TodosOsRegistros{});
            efd->SaveFileTXT();
            QCOMPARE(defeitosDeContagem(efd->NomeArquivo), QStringList());
        }
        const QString tabela = junto("leiaute.txt");
        QCOMPARE(defeitosDeLeiaute(de2025.NomeArquivo, tabela), QStringList());
        QCOMPARE(tiposAusentes(de2025.NomeArquivo, tabela).join(u' '), "0145 P001 P010 P100 P110 P199 P200 P210 P990");
        // The table follows D500 as it is from April 2025, one field longer than in 2024. The
        // older file therefore shows this one defect, but it still has 0145 and block P.
        QCOMPARE(defeitosDeLeiaute(de2024.NomeArquivo, tabela), QStringList{"not 22 fields: " + de2024.linhas(u"D500")[0]});
        QCOMPARE(tiposAusentes(de2024.NomeArquivo, tabela), QStringList());
    }

    void blocos() {
        const auto com = [](int mes, auto preenche) {
            Efd efd({vlVersao320, mes});
            efd.IniciaGeracao();
            preenche(efd);
            return blocosDe(efd);
        };
        const auto banco = [](Efd& efd) { comPais<TRegistroI100>(efd), efd.WriteBloco('M'); };
        const auto receitaBruta = [](Efd& efd) { comPais<TRegistroP100>(efd), comPais<TRegistro0145>(efd).COD_INC_TRIB = "1"; };
        QCOMPARE(com(2024'12, intocado), "0ACDFMP19");
        QCOMPARE(com(2025'01, intocado), "0ACDFM19");
        QCOMPARE(com(2013'12, banco), "0ACDFMP19");
        QCOMPARE(com(2014'01, banco), "0ACDFIMP19");
        QCOMPARE(com(2014'01, [](Efd& efd) { efd.WriteBloco('I'); }), "0ACDFIMP19");
        QCOMPARE(com(2024'12, receitaBruta), "0ACDFMP19");
        // P100 without a 0145 code makes block P disappear, although an untouched file of the same
        // month has it.
        QCOMPARE(com(2024'12, [](Efd& efd) { comPais<TRegistroP100>(efd); }), "0ACDFM19");
    }

    void emPassos() {
        Efd efd(janeiro);
        efd.IniciaGeracao();
        efd.novo<TRegistroA001>().IND_MOV = imComDados;
        // False leaves the block open for more records, so A990 comes once, at the end, though
        // WriteBloco runs three times.
        efd.WriteBloco('A', false);  // with data, and no establishment yet
        efd.novo<TRegistroA010>();
        efd.novo<TRegistroA100>();
        efd.WriteBloco('A', false);
        efd.novo<TRegistroA100>();  // still the first establishment's
        efd.novo<TRegistroA170>();
        efd.novo<TRegistroA010>();
        efd.WriteBloco('A', false);
        // No WriteBloco follows this record; reading the lines must still give it and the closing
        // A990.
        efd.novo<TRegistroA100>();
        QStringList tipos;
        for (const QString& linha : efd.linhas(u"A")) tipos << linha.sliced(1, 4);
        QCOMPARE(tipos.join(u' '), "A001 A010 A100 A100 A170 A010 A100 A990");
    }

    void periodoFuturo() {
        Efd efd({vlVersao320, 9999'01});
        efd.IniciaGeracao();
        QCOMPARE(efd.avisos.size(), 1);
        // Only the start of the message is compared, since the rest holds today's date.
        QVERIFY(efd.avisos[0].startsWith("CHECAGEM INICIAL: A data final \"31/01/9999\" não pode ser superior a data atual"));
    }

    void situacoesTributarias() {
        for (const char* cst : {"01", "09", "49", "56", "60", "75", "99"}) QCOMPARE(StrToCstPis(cst), cst);
        // The text must be exactly two digits, so "1", " 1" and "001" fail. 10, 57 and 76 stand
        // just past the accepted 09, 56 and 75.
        for (const char* cst : {"", "1", " 1", "00", "10", "57", "76", "001"}) QVERIFY(StrToCstPis(cst) == stpisNenhum);
    }
};

QTEST_GUILESS_MAIN(TestContribuicoesArquivo)
#include "test_contribuicoes_arquivo.moc"
