/*
 * Drives the general reports as a user would: it opens a screen by its class name, fills in codes,
 * picks choices, and compares the text or the printer bytes that come out. The period rule is
 * tested apart, with fixed dates. The screen tests count on rows that already exist, such as
 * agreement 2 and customer 7, and change some of them through sql(), at times while the screen is
 * open.
 */
#include "backoffice/reports/general/periodo_do_convenio.h"
#include "core/reports/testing/leitor_de_relatorios.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"

class TesteDosRelatoriosGerais : public QObject {
    Q_OBJECT

private slots:
    void periodoDoConvenio() {
        // Each case holds the reference day, today, and the expected start and end. Day 30 in
        // February 2024 is cut to the 29th, and 30 days before that is 30 January; in 2025 the cut
        // falls on the 28th and the start on 29 January.
        const std::tuple<int, QDate, QDate, QDate> casos[] = {{31, {2025, 6, 9}, {2025, 5, 31}, {2025, 6, 30}},
            {30, {2024, 2, 1}, {2024, 1, 30}, {2024, 2, 29}}, {30, {2025, 2, 1}, {2025, 1, 29}, {2025, 2, 28}},
            {15, {2025, 3, 3}, {2025, 2, 13}, {2025, 3, 15}}, {0, {2025, 3, 3}, {2025, 3, 3}, {2025, 3, 3}}};
        for (const auto& [dia, hoje, inicio, fim] : casos) {
            QCOMPARE(relatorios::periodoDoConvenio(dia, hoje).inicio, inicio);
            QCOMPARE(relatorios::periodoDoConvenio(dia, hoje).fim, fim);
        }
    }

    void fechamentoDoConvenio() {
        LeitorDeRelatorios u;
        // With today's day as the reference day the period ends today, so the expected dates hold
        // whenever the test runs.
        sql("UPDATE CONVENIO SET DIA_REFERENCIA_CON = :D WHERE COD_CON = 2", {{"D", QDate::currentDate().day()}});
        u.pede("TFrmRelConv", 0);
        QCOMPARE(u.le(), "Digite o Código do Convênio");
        u.codigo(0, "2");
        VERIFICA_TEXTO(u.le(), formataData(QDate::currentDate().addDays(-30)) + " a " + formataData(QDate::currentDate()));
        QVERIFY(u.le("7 ANA PAULA FERREIRA").contains(QRegularExpression("^.*38,00 Conta Seq. Emissão Valor .* 38,00 TOTAL 38,00$")));
        u.escolhe("Resumido");
        // The detailed report has 38,00 for the customer, the account and the total; the summary
        // drops the account, which leaves two.
        QCOMPARE(u.le("7 ANA PAULA FERREIRA").count("38,00"), 2);

        // With the accounts moved to company 2, the company chosen so far must total zero, and all
        // companies together must show the amount again.
        sql("UPDATE CONTAS_RECEBER SET COD_EMP = 2 WHERE COD_CLI = 7");
        QCOMPARE(u.le("Documento"), "TOTAL 0,00");
        u.escolhe("Todas as Empresas");
        QVERIFY(u.le().endsWith("TOTAL 38,00"));
    }

    void clientesPorConvenioPedemOsDoisCodigos() {
        LeitorDeRelatorios u;
        u.pede("TFrmRelCliConv");
        QCOMPARE(u.le(), "Digite o Código Inicial");
        // A range from 2 to 1 is refused; 2 to 2, set further down, is a valid range of one
        // agreement.
        u.codigo(0, "2"), u.codigo(1, "1");
        QCOMPARE(u.le(), "O convênio final não pode ser menor que o convênio inicial");
        u.codigo(1, "2");
        VERIFICA_TEXTO(u.le(), "7 ANA PAULA FERREIRA");
        QVERIFY(!u.le().contains("MARIA APARECIDA"));
    }

    void negativadoSemContaAbertaTambemSai() {
        LeitorDeRelatorios u;
        sql("UPDATE CLIENTE SET ATIVO_CLI = IIF(COD_CLI IN (2, 4), 'N', 'S')");
        u.pede("TFrmRelClienteNeg");
        u.escolhe("Detalhado");
        const QString bloqueado = sql("SELECT NOME_CLI FROM CLIENTE WHERE COD_CLI = 4")["NOME_CLI"].texto();
        VERIFICA_TEXTO(u.le(), bloqueado);
        QCOMPARE(u.le().count("30,00"), 2);
        // Paying the accounts must remove the amounts but not the customer, since the master query
        // does not look at accounts.
        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = CURRENT_DATE WHERE COD_CLI = 2");
        VERIFICA_TEXTO(u.le(), "MARIA APARECIDA");
        QCOMPARE(u.le().count("30,00"), 0);
    }

    void envelope() {
        LeitorDeRelatorios u;
        sql("UPDATE FORNECEDOR SET RAZAO_FOR = 'AÇO LTDA', END_FOR = 'RUA UM', BAI_FOR = 'CENTRO', CID_FOR = 'SERRA', EST_FOR = 'ES', "
            "NUM_FOR = '12', CEP_FOR = '29160-001', CONTATO_FOR = 'RUI' WHERE COD_FOR = 1");
        u.pede("TFrmRelEnvelope");
        u.escolhe("FORNECEDOR");
        u.codigo(0, "1");
        u.clica("Ok");
        // Pressed once before a port is configured, to get the message that names the missing
        // setting.
        u.clica("Imprimir");
        VERIFICA_TEXTO(u.mensagem(), "CaminhoImpressora");
        GravaIni(iniDaEstacao, "ConfiguracaoLocal", "CaminhoImpressora", "LPT1");
        u.clica("Imprimir");
        // Ç and á are expected as the single bytes 80 and A0, their places in DOS code pages 437
        // and 850. ESC E and ESC F switch bold on and off around the text.
        QCOMPARE(leArquivo(u.impressos.arquivos().last()),
            QByteArray("\033@\033@\033E\r\n  Destinat\xA0rio:\r\n  A\x80O LTDA\r\n  A/C Sr(a).\r\n  RUI\r\n  RUA UM, 12\r\n  CENTRO"
                       "\r\n  SERRA - ES\r\n  29160-001\033F\f\f"));
    }
};

QTEST_MAIN(TesteDosRelatoriosGerais)
#include "test_relatorios_gerais.moc"
