/*
 * Drives the tax screens as a user would and checks the outcome in messages, returned rows and the
 * database. Usuario fills fields and presses keys, while direct SQL prepares the tables and reads
 * back what was stored. A handler given to na() acts inside a window that a later step opens, so
 * it is set up before that step.
 */
#include "core/forms/testing/usuario.h"

namespace {

// Joins a row's values in column order. A null shows as "-", which tells it from an empty text.
QString textoDe(const Linha& linha) {
    QStringList textos;
    for (int i = 0; i < linha.tamanho(); ++i) textos << (linha.em(i).nulo() ? "-" : linha.em(i).texto());
    return textos.join(' ');
}

}  // namespace

class TesteDosTributos : public QObject {
    Q_OBJECT

private slots:
    void cadastraCfop() {
        Usuario u;
        auto& f = *u.abre("TFrmCadCFOP");
        u.preenche("NOME_CFO", "importação");
        // Stays below 1000, so leaving the field must bring the message.
        u.preenche("COD_CFO", "310");
        QCOMPARE(u.mensagem(), QString("O CFOP tem quatro dígitos e não começa com zero"));
        u.preenche("COD_CFO", "5102");
        u.tecla(Key_F6);
        // The failed save must leave the form filled in: the name typed above is stored later,
        // under 3102.
        QVERIFY(u.mensagem().startsWith("Erro ao Gravar o CFOP"));
        u.preenche("COD_CFO", "3102");
        u.preenche("INF_COMPL_NF", "lei 1\nart 2");
        u.tecla(Key_F6);
        const QString gravado = "SELECT NOME_CFO, TIPO, DESTACA_ICMS, INF_COMPL_NF FROM CFOP WHERE COD_CFO = 3102";
        // 3102 is below 4000, hence "E", and below 5000, hence no ICMS. The memo's line break is
        // stored as CR LF.
        QCOMPARE(textoDe(sql(gravado)), QString("IMPORTAÇÃO E N LEI 1\r\nART 2"));
        // The button is enabled in mode A only, which the form is not in after this insertion.
        QVERIFY_THROWS_EXCEPTION(Erro, u.clica("Tributações"));

        u.tecla(Key_F8);
        QVERIFY(!f["COD_CFO"].podeEditar());
        u.clica("Destaca ICMS");
        u.preenche("INF_COMPL_NF", "");
        u.tecla(Key_F6);
        // An emptied memo is stored as null, not as an empty text.
        QCOMPARE(textoDe(sql(gravado)), QString("IMPORTAÇÃO E S -"));
        u.tecla(Key_F9);
        QVERIFY(sql(gravado).vazia());

        u.tecla(Key_F5);
        // The line break moves from the code to the name.
        u.digita("7102\nexporta");
        u.tecla(Key_F6);
        QCOMPARE(sql("SELECT TIPO FROM CFOP WHERE COD_CFO = 7102")["TIPO"], "S");
    }

    void cfopNovoTemORegimeDaEmpresa() {
        Usuario u;
        // Company 1 expects CSOSN and company 2 does not. The first two flags follow the code:
        // 6108 and 7101 end in 108 and 101, inside the taxed range; 908 lies outside it, and 2556
        // is below 5000.
        const struct {
            int empresa;
            const char *codigo, *chaves;  // ICMS, PIS and COFINS, CSOSN, summary by rate
        } casos[] = {
            {1, "6108", "S S S S"}, {1, "5908", "N N S S"}, {1, "2556", "N N S S"}, {2, "6108", "S S N S"}, {2, "7101", "S S N S"}};
        for (const auto& caso : casos) {
            // The company must be entered before the form opens, since novo() reads the regime's
            // flags then.
            sessao().entraNaEmpresa(caso.empresa);
            u.abre("TFrmCadCFOP");
            // 5117 switches both tax flags on, so 5908 and 2556 show that a correction switches
            // them off again.
            u.preenche("COD_CFO", "5117");  // mistyped first
            u.preenche("COD_CFO", caso.codigo);
            u.preenche("NOME_CFO", "VENDA");
            u.tecla(Key_F6);
            QCOMPARE(textoDe(sql("SELECT DESTACA_ICMS, CALCULA_PIS_COFINS, USA_CSOSN, SAIR_REL_RESUMO_ALIQ FROM CFOP WHERE COD_CFO = :C",
                         {{"C", caso.codigo}})),
                caso.chaves);
            // 6108 occurs for both companies, so its row must go before the next case inserts it.
            sql("DELETE FROM CFOP WHERE COD_CFO = :C", {{"C", caso.codigo}});
        }
        QCOMPARE(u.mensagens(), QStringList());
    }

    void cargaDosCfopsComuns() {
        Usuario u;
        sql("DELETE FROM CFOP WHERE COD_CFO IN (6923, 6949)");
        // Only 6949 is refused. That 6923 is absent afterwards too shows that the load is undone
        // as a whole.
        sql("ALTER TABLE CFOP ADD CONSTRAINT FALHA CHECK (COD_CFO <> 6949)");
        u.abre("TFrmCadCFOP");
        QCOMPARE(u.mensagem(), "Gerar uma carga de CFOP?");
        QVERIFY(!u.mensagem().startsWith("Registro(s)"));
        QVERIFY(sql("SELECT 1 FROM CFOP WHERE COD_CFO = 6923").vazia());

        sql("ALTER TABLE CFOP DROP CONSTRAINT FALHA");
        u.abre("TFrmCadCFOP");
        // Two again, the codes deleted above: the failed load left neither behind.
        QCOMPARE(u.mensagens(), QStringList({"Gerar uma carga de CFOP?", "Registro(s) Inserido(s): 2"}));
        u.abre("TFrmCadCFOP");
        // With no code missing the form opens without the question.
        QCOMPARE(u.mensagens(), QStringList());
    }

    void tributacaoDoCfop() {
        Usuario u;
        sql("DELETE FROM CFOP_TRIBUTACOES");
        // The two rates differ so that the result tells which was taken: 0,65 for 5102 and 1,65
        // for 1102.
        sql("UPDATE PARAMETROS SET PIS_ENTRADAS = 1.65, ALIQUOTA_PIS = 0.65");
        QCOMPARE((*u.abre("TfrmCFOP_Tributacoes", {{"COD_CFO", 5102}, {"NOME_CFO", ""}}))["PIS"].texto(), "0,65");
        u.abre("TFrmCadCFOP", {{"COD_CFO", 1102}});
        u.tecla(Key_F8);
        u.na("Tributações CFOP", [&] {
            u.clica("Salvar");
            QVERIFY(u.mensagem().startsWith("Erro ao Gravar tributações"));
            // 21 is the rate, 1 picks CST 10, the blank ticks the ST box and 40 fills
            // AGREG_DENTRO. The empty entry between them passes over a field.
            u.digita("21\n1\n\n \n40\n");
            u.clica("Isento Pis/Confins");
            u.clica("Salvar");
        });
        u.tecla(Key_F10);
        const QString gravada =
            "SELECT COD_CFOP, COD_EMP, ORIGEM, ICMS_DENTRO, CST_DENTRO, TEM_SUBSTITUICAO, AGREG_DENTRO, ISENTO_PIS_COFINS, PIS "
            "FROM CFOP_TRIBUTACOES";
        QCOMPARE(textoDe(sql(gravada)), "1102 1 - 21 10 S 40 S 1,65");

        u.na("Tributações CFOP", [&] {
            QCOMPARE(dynamic_cast<TForm&>(*u.janela())["AGREG_DENTRO"].texto(), "40");
            // ST goes off and on again: it ends ticked, but the 40 is lost and AGREG_DENTRO is
            // stored as 0. "Nacional" turns the null origin into 0.
            u.clica("ST"), u.clica("ST"), u.clica("Nacional"), u.clica("Salvar");
        });
        u.clica("Tributações");
        QCOMPARE(textoDe(sql(gravada)), "1102 1 0 21 10 S 0 S 1,65");
    }

    void cestPeloNcmEPorSeusInicios() {
        Usuario u;
        sql("DELETE FROM CEST");
        // For 22021000 the entries 22021000, 2202 and 22 match, and CEST 1 is listed once although
        // two of them carry it. The single digit 2 is too short to count. For 2202 the longer
        // 220200 matches but 22029 does not, as if the search were for 22020000.
        const std::pair<const char*, const char*> tabela[] = {
            {"1", "22021000"}, {"1", "2202"}, {"2", "22"}, {"3", "220200"}, {"4", "22029"}, {"5", "2"}};
        for (const auto& [cest, ncm] : tabela)
            sql("INSERT INTO CEST (CEST, NCM, DESCRICAO) VALUES (:C, :N, 'X')", {{"C", cest}, {"N", ncm}});
        for (const auto& [ncm, esperados] : {std::pair{"22021000", "12"}, {"2202", "123"}, {"99999999", ""}}) {
            QString achados;
            for (const Linha& linha : u.abre("TfrmBuscaCest", {{"NCM", ncm}})->membros<TDBGrid>()[0]->linhas())
                achados += linha["CEST"].texto();
            QCOMPARE(achados, esperados);
        }
        // One step down picks the second of the two rows, hence CEST 2.
        u.na("Localizar CEST", [&] { u.tecla(Key_Down), u.tecla(Key_Return); });
        QCOMPARE(Tela::executa("TfrmBuscaCest", {{"NCM", "22021000"}})["CEST"], "2");
        u.na("Localizar CEST", [&] { u.tecla(Key_Escape); });
        // Leaving by Escape gives an empty row, which callers can tell from a choice.
        QVERIFY(Tela::executa("TfrmBuscaCest", {{"NCM", "22021000"}}).vazia());
    }
};

QTEST_MAIN(TesteDosTributos)
#include "test_tributos.moc"
