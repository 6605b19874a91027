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
    contador.COD_MUN = 3550308;
    efd.novo<TRegistro0110>().COD_INC_TRIB = regimesDeApuracao[1];
    efd.novo<TRegistro0110>().IND_REG_CUM = codRegimeCompetEscritDetalhada;
    efd.novo<TRegistro0200>().DESCR_ITEM = "Café torrado";
    efd.novo<TRegistro0205>().DESCR_ANT_ITEM = "Café";
    efd.novo<TRegistro0190>().UNID = "UN";
    efd.novo<TRegistro0150>().NOME = "Importadora";
    efd.novo<TRegistro0500>().NOME_CTA = "Vendas";
}

void vendas(Efd& efd) {
    auto& estabelecimento = comPais<TRegistroC010>(efd);
    estabelecimento.CNPJ = cnpj;
    estabelecimento.IND_ESCRI = IndEscriIndividualizado;
    auto& nota = efd.novo<TRegistroC100>();
    nota.IND_OPER = tpSaidaPrestacao;
    nota.COD_MOD = "55";
    nota.NUM_DOC = "101";
    nota.DT_DOC = QDate(2024, 1, 15);
    auto& item = efd.novo<TRegistroC170>();
    item.QTD = 1.5_c;
    item.CST_ICMS = "060";
    item.CFOP = "5405";
    item.VL_ITEM = nota.VL_DOC = 1234.5_c;
    item.VL_BC_PIS = item.VL_ITEM;
    item.ALIQ_PIS_PERC = 0.65_c;
    item.VL_PIS = nota.VL_PIS = item.VL_BC_PIS * item.ALIQ_PIS_PERC / 100;
    item.CST_COFINS = StrToCstCofins("06");

    efd.novo<TRegistroC400>().ECF_CX = 1;
    efd.novo<TRegistroC405>().CRZ = 123;
    efd.novo<TRegistroC485>().ALIQ_COFINS = 3;
    efd.novo<TRegistroC481>().VL_PIS = 0;
    comPais<TRegistroM210>(efd).VL_CONT_PER = nota.VL_PIS;
}

// The least that lets each record into the file.
void preenche(sped::Registro&) {}
void preenche(sped::TOpenBlocos& r) { r.IND_MOV = imComDados; }
void preenche(TRegistro0000& r) { r.IND_NAT_PJ = indNatPJSocCooperativa; }
void preenche(TRegistro0110& r) { r.IND_APRO_CRED = indMetodoDeRateioProporcional; }
void preenche(TRegistro0145& r) { r.COD_INC_TRIB = "1"; }
void preenche(TRegistro0206& r) { r.COD_COMB = "1"; }
void preenche(TRegistro0208& r) { r.COD_TAB = "01"; }
void preenche(TRegistroM350& r) { r.VL_TOT_FOL = 1; }
void preenche(TRegistro1101& r) { r.CST_PIS = 53; }
void preenche(TRegistro1501& r) { r.CST_COFINS = 66; }

template <class... R>
void incluiTodos(Efd& efd, sped::Com<R...>) {
    (preenche(efd.novo<R>()), ...);
}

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
        Efd de2025({vlVersao320, 2025'04}), de2024(janeiro);
        for (Efd* efd : {&de2025, &de2024}) {
            incluiTodos(*efd, TodosOsRegistros{});
            efd->SaveFileTXT();
            QCOMPARE(defeitosDeContagem(efd->NomeArquivo), QStringList());
        }
        const QString tabela = junto("leiaute.txt");
        QCOMPARE(defeitosDeLeiaute(de2025.NomeArquivo, tabela), QStringList());
        QCOMPARE(tiposAusentes(de2025.NomeArquivo, tabela).join(u' '), "0145 P001 P010 P100 P110 P199 P200 P210 P990");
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
        QCOMPARE(com(2024'12, [](Efd& efd) { comPais<TRegistroP100>(efd); }), "0ACDFM19");
    }

    void emPassos() {
        Efd efd(janeiro);
        efd.IniciaGeracao();
        efd.novo<TRegistroA001>().IND_MOV = imComDados;
        efd.WriteBloco('A', false);  // with data, and no establishment yet
        efd.novo<TRegistroA010>();
        efd.novo<TRegistroA100>();
        efd.WriteBloco('A', false);
        efd.novo<TRegistroA100>();  // still the first establishment's
        efd.novo<TRegistroA170>();
        efd.novo<TRegistroA010>();
        efd.WriteBloco('A', false);
        efd.novo<TRegistroA100>();
        QStringList tipos;
        for (const QString& linha : efd.linhas(u"A")) tipos << linha.sliced(1, 4);
        QCOMPARE(tipos.join(u' '), "A001 A010 A100 A100 A170 A010 A100 A990");
    }

    void periodoFuturo() {
        Efd efd({vlVersao320, 9999'01});
        efd.IniciaGeracao();
        QCOMPARE(efd.avisos.size(), 1);
        QVERIFY(efd.avisos[0].startsWith("CHECAGEM INICIAL: A data final \"31/01/9999\" não pode ser superior a data atual"));
    }

    void situacoesTributarias() {
        for (const char* cst : {"01", "09", "49", "56", "60", "75", "99"}) QCOMPARE(StrToCstPis(cst), cst);
        for (const char* cst : {"", "1", " 1", "00", "10", "57", "76", "001"}) QVERIFY(StrToCstPis(cst) == stpisNenhum);
    }
};

QTEST_GUILESS_MAIN(TestContribuicoesArquivo)
#include "test_contribuicoes_arquivo.moc"
