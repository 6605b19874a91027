#include "core/forms/testing/usuario.h"
#include "core/tax/tax-movement/testing/mes_fiscal.h"
#include "core/tax/tax-movement/testing/sped_gerado.h"
#include "platform/base/caminhos.h"

namespace {

struct Contador : Usuario {
    TForm* tela = nullptr;
    QString arquivo;

    Contador() {
        mesFiscal::grava(banco);
        mesFiscal::gravaMapa(banco);
        sessao().entraNaEmpresa(mesFiscal::empresa);
    }

    void pede(const QString& nome, const QString& periodo = "01112026\n30112026\n") {
        tela = abre(nome);
        digita(periodo);
    }

    // Gives the last line of the list.
    QString gera() {
        clica("Gerar");
        arquivo = mensagem().section('\n', 1);
        return lista().last();
    }

    QStringList lista() const {
        QStringList textos;
        for (const Linha& linha : tela->membros<TDBGrid>()[0]->linhas()) textos << linha["TEXTO"].texto();
        return textos;
    }

    QString campos(const QString& tipo, const std::vector<int>& quais) const { return camposDe(arquivo, tipo, quais); }
    void guarda(const QString& nome) const { gravaArquivo(artefato("sped/" + nome), leArquivo(arquivo)); }
};

const QString comSucesso = "Sped gerado com sucesso!", comErros = "Sped Gerado com erros!";

}  // namespace

class TesteDoSped : public QObject {
    Q_OBJECT

private slots:
    void efdDoMes() {
        Contador u;
        u.pede("TfrmSpedFiscal");
        QCOMPARE(u.lista(), QStringList{"Aguardando Geração"});
        QCOMPARE(u.gera(), comSucesso);
        u.fotografa("sped-fiscal");
        u.guarda("efd-icms-ipi.txt");
        QVERIFY(u.arquivo.endsWith("SPED_Fiscal/2SPEDFiscal_01112026.txt"));
        QCOMPARE(defeitosDaEFD(u.arquivo), QStringList());
        QCOMPARE(u.campos("0000", {2, 14}), "020 A");
        QCOMPARE(u.campos("0150", {2}), "C5; F1");
        QCOMPARE(u.campos("0200", {2}), "00000001; 00000012; 00000021");
        QCOMPARE(u.campos("C100", {5, 6, 7, 8, 12, 16, 22}),
            "65 00 001 000000001 48,90 51,90 3,40; 65 02 001 000000002 - - -; 55 00 001 000000001 970,00 1000,00 170,00; "
            "55 02 001 000000002 - - -; 01 00 1 000004711 1161,00 1161,00 94,87");
        QCOMPARE(u.campos("C190", {2, 3, 4, 5, 7}),
            "000 5102 17,00 19,00 3,40; 040 5102 0,00 11,90 0,00; 060 5405 0,00 18,00 0,00; 000 5102 17,00 970,00 170,00; "
            "000 1102 7,00 1025,00 71,75; 000 1102 17,00 136,00 23,12");
        QCOMPARE(u.campos("C400", {5}) + ' ' + u.campos("C405", {7}), "7 46,00");
        QCOMPARE(u.campos("C420", {2, 3, 4}), "01T1700 27,00 01; F1 19,00 -");
        QCOMPARE(u.campos("C490", {2, 5, 6, 7}), "000 27,00 27,00 4,59; 060 19,00 0,00 0,00");
        QCOMPARE(u.campos("E110", {2, 6, 13}), "177,99 94,87 83,12");
        QCOMPARE(u.campos("E116", {3, 10}), "83,12 112026");
    }

    void oQueFicaDeForaENomeadoEUmaFalhaDeixaOArquivoAnterior() {
        Contador u;
        sql("UPDATE ENTRADAS SET NUMNF_ENT = 'S/N' WHERE COD_EMP = 2");
        u.pede("TfrmSpedFiscal");
        QCOMPARE(u.gera(), comErros);
        QCOMPARE(u.lista().filter("\"S/N\") ficou fora").size(), 1);
        u.fotografa("sped-fiscal-com-erros");
        QCOMPARE(defeitosDaEFD(u.arquivo), QStringList());
        sql("UPDATE ENTRADAS SET NUMNF_ENT = '4711' WHERE COD_EMP = 2");
        QCOMPARE(u.gera(), comSucesso);

        const QByteArray anterior = leArquivo(u.arquivo);
        sql("UPDATE PRODUTO SET CST_CF_EST = '077' WHERE COD_PRO = 27");
        u.clica("Gerar");
        VERIFICA_TEXTO(u.mensagens().join('\n'), "Corrija o cadastro do produto 27");
        QCOMPARE(u.lista().last(), QString("O arquivo não foi gerado."));
        QCOMPARE(leArquivo(u.arquivo), anterior);

        sessao().iEmp = 77;
        u.clica("Gerar");
        QCOMPARE(u.mensagens(), QStringList{"Empresa não encontrata"});
    }

    void meioMesDaOArquivoEOsAvisos() {
        Contador u;
        u.pede("TfrmSpedFiscal", "01112026\n15112026\n");
        QCOMPARE(u.gera(), comErros);
        QCOMPARE(u.lista().filter("CHECAGEM INICIAL").size(), 1);
        QCOMPARE(u.campos("E110", {13}), "83,12");
    }

    void oInventarioValeParaASuaEmpresaPorTresMeses() {
        Contador u;
        u.pede("TfrmSpedFiscal");
        u.digita(" ");
        u.clica("Gerar");
        QCOMPARE(u.mensagens(), QStringList{"Informe a data do inventário"});
        u.digita("30112026\n");
        QCOMPARE(u.gera(), comSucesso);
        u.fotografa("sped-fiscal-com-inventario");
        u.guarda("efd-com-inventario.txt");
        QCOMPARE(defeitosDaEFD(u.arquivo), QStringList());
        QCOMPARE(u.campos("H005", {2, 3}), "30112026 1545,00");
        QCOMPARE(u.campos("H010", {2, 4, 6}), "00000001 50,000 1395,00; 00000012 15,000 150,00");

        const std::tuple<int, const char*, const char*> casos[] = {{2, "01012027\n31012027\n", "30112026"}, {2, "01022027\n28022027\n", ""},
            {2, "01102026\n31102026\n", ""}, {1, "01112026\n30112026\n", ""}};
        for (const auto& [empresa, periodo, inventario] : casos) {
            u.tecla(Key_Escape);
            sessao().entraNaEmpresa(empresa);
            u.pede("TfrmSpedFiscal", periodo);
            u.gera();
            QCOMPARE(u.campos("H005", {2}), inventario);
            QCOMPARE(defeitosDaEFD(u.arquivo), QStringList());
        }
    }

    void contribuicoesDoMes() {
        Contador u;
        sql("INSERT INTO PRODUTOS_ALTERADOS (COD_PRO, DESCRICAO_ANT, DATA_INI, DATA_FIN) VALUES (12, 'CACAU', '2026-01-05', '2026-11-08')");
        sql("INSERT INTO PRODUTOS_ALTERADOS (COD_PRO, DATA_FIN) VALUES (12, '2026-11-09')");
        u.pede("TfrmSpedPis");
        QCOMPARE(u.gera(), comSucesso);
        u.fotografa("sped-pis-cofins");
        u.guarda("efd-contribuicoes.txt");
        QVERIFY(u.arquivo.endsWith("SPEDPisCofins/PIS_COFINS_01112026.txt"));
        QCOMPARE(defeitosDaEFDContribuicoes(u.arquivo), QStringList());
        QCOMPARE(u.campos("0000", {2, 4}) + ' ' + u.campos("0110", {2, 5}), "006 - 2 9");
        QCOMPARE(u.campos("0205", {2, 4}), "CACAU 08112026");
        QCOMPARE(u.campos("C100", {4, 6, 26, 27}), "5 00 6,50 30,00; - 02 - -; F1 00 0,00 0,00");
        QCOMPARE(u.campos("C170", {3, 7, 10, 20, 25, 28}),
            "00000012 1000,00 000 53 01 -; 00000001 1025,00 000 - 98 -; 00000012 136,00 000 - 98 -");
        QCOMPARE(u.campos("C481", {9, 3, 8}), "00000012 27,00 0,18; 00000021 19,00 0,00");
        QCOMPARE(u.campos("C485", {9, 3, 8}), "00000012 27,00 0,81; 00000021 19,00 0,00");
    }

    void matrizEFiliaisSaoAsDaMesmaRaiz() {
        Contador u;
        sql("INSERT INTO EMPRESA (COD_EMP, RAZAO_EMP, CNPJ_EMP, EST_EMP, INSC_EMP, CODIGO_MUNICIPIO) "
            "VALUES (3, 'FILIAL', '11444777000242', 'ES', '082100209', '3205309')");
        u.pede("TfrmSpedPis");
        u.digita(" ");
        QCOMPARE(u.gera(), comSucesso);
        QCOMPARE(defeitosDaEFDContribuicoes(u.arquivo), QStringList());
        QCOMPARE(u.campos("0140", {2, 4}), "2 11444777000161; 3 11444777000242");
        QCOMPARE(u.campos("C010", {2}), "11444777000161");
    }

    void parametrosSaoIncluidosEDepoisAlterados() {
        Usuario u;
        for (const char* gravados : {"2 0 1 0 0", "2 0 2 0 0"}) {
            u.abre("TfrmConfigurarPisCofins", {{"CODEMP", 2}});
            u.digita("\n");
            u.tecla(Key_Right);
            u.fotografa("parametros-efd-pis-cofins");
            u.clica("OK");
            QCOMPARE(leValor("SELECT LIST(COD_EMP || ' ' || VERSAO || ' ' || REGIME_APURACAO || ' ' || METODO || ' ' || TIPO_CONT) "
                             "FROM EFD_PISCOFINS")
                         .texto(),
                gravados);
        }
    }
};

QTEST_MAIN(TesteDoSped)
#include "test_sped.moc"
