/*
 * Drives the registration windows by keyboard, as a user would, and then reads the tables to see
 * what was stored. F5 starts a new record, F8 alters the one shown, F6 saves and F9 deletes.
 * Expected codes such as 112 count on the demonstration data holding 111 cost centres. Reading the
 * messages also empties them, so each check sees only what came since the last one.
 */
#include "core/forms/testing/usuario.h"

namespace {

QString lido(const QString& expressao, const QString& origem) { return sql("SELECT " + expressao + " V FROM " + origem)["V"].texto(); }

// Packs a row into one text: "12 DESPESAS OPERACIONAL AD0O" is code 12, the description, then
// analytic, expense, debit (0) and operational.
QString conta(const QString& numero) {
    return lido("CODIGO || ' ' || DESCRICAO || ' ' || TIPO || RECEITA_DESPESA || DEBCRED || OPERACIONAL",
        "CENTRO_CUSTO WHERE CONTA = '" + numero + "'");
}

}  // namespace

class TesteDosCadastrosFinanceiros : public QObject {
    Q_OBJECT

private slots:
    void planoPadraoSeCompleta() {
        Usuario u;
        QCOMPARE(lido("COUNT(*)", "CENTRO_CUSTO"), "111");
        QCOMPARE(conta("3"), "12 DESPESAS OPERACIONAL AD0O");
        QVERIFY(conta("401007").endsWith("DEPOSITO AR1E"));
        QCOMPARE(conta("80=RX"), "111 RESUL. EXTRA-OPERACIONAL CAIXA AD1O");

        sql("DELETE FROM CENTRO_CUSTO WHERE CONTA = '305012'");
        sql("UPDATE CENTRO_CUSTO SET DESCRICAO = 'GASTOS' WHERE CONTA = '3'");
        // Opening the window is what completes the chart: the deleted 305012 returns under the
        // next free code, 112, while the renamed account 3 keeps its new name.
        u.abre("TFrmCadCentroCusto", {{"CODIGO", 111}});
        QCOMPARE(conta("305012"), "112 DOACOES AD0O");
        QCOMPARE(conta("3"), "12 GASTOS AD0O");
        u.tecla(Key_F8);
        u.preenche("DESCRICAO", "resultado");
        u.tecla(Key_F6);
        // The number of this row has signs the mask cannot show. Only the description was typed
        // over, so the number must come through the save untouched.
        QCOMPARE(conta("80=RX"), "111 RESULTADO AD1O");
    }

    void numeroDaContaSeConfereAoGravar() {
        Usuario u;
        TForm& f = *u.abre("TFrmCadCentroCusto");
        u.preenche("DESCRICAO", "gas");
        f["CONTA"].focaliza();
        u.digita("3050");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), {"Digite o número da contas corretamente"});
        // Well formed, but already in the chart: the form refuses it and puts the focus back on
        // the number.
        u.preenche("CONTA", "305007");
        u.tecla(Key_F6);
        QVERIFY(u.mensagem().endsWith("Verifique se a conta já está cadastrado") && f["CONTA"].temFoco());
        u.preenche("CONTA", "306");
        u.tecla(Key_F6);
        u.fotografa("centro-de-custo");
        // AR0O are the initial choices of the four lists, none of which was touched.
        QCOMPARE(conta("306"), "112 GAS AR0O");
    }

    void bancoTemCodigoDigitado() {
        Usuario u;
        u.abre("TFrmCadBanco");
        // The same code twice: the second save must fail and leave the first bank as it was.
        for (const char* nome : {"primeiro", "segundo"}) {
            u.digita(QString("999\n%1\n\n7").arg(nome));
            u.tecla(Key_F6), u.tecla(Key_F5);
        }
        u.fotografa("banco");
        QVERIFY(u.mensagem().startsWith("Erro ao Gravar o Banco\nVerifique"));
        QCOMPARE(lido("NOME_BAN || LINHA_EMISSAO_BOLETO || COL_EMISSAO_BOLETO || IMPRIMIR_PARCELA_BOLETO", "BANCO WHERE COD_BAN = 999"),
            "PRIMEIRO07N");
    }

    void caixaComSeusIndices() {
        Usuario u;
        // Leaves 23 as the only tax group that a till accepts.
        sql("UPDATE GRUPO_ICMS SET ECF = IIF(COD_GRP = 23, 'S', 'N')");
        TForm& f = *u.abre("TFrmCadCaixa");
        u.digita("8\nbalcao\n");
        u.preenche("TAMANHO_DESC_CUPOM", "29");
        u.fotografa("caixa");
        u.tecla(Key_F6);
        u.preenche("COD_GRP", "21");
        QCOMPARE(u.mensagens(), {"Grupo não usado em ECF"});
        u.preenche("COD_GRP", "23");
        u.digita("01\n01T1700\n\n");
        u.fotografa("caixa-aliquotas");
        u.preenche(f["COD_FORMA"], "4");
        u.digita("02\nCheque\n\n");
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(lido("COD_GRP || INDICE_R03", "INDICE_ECF WHERE COD_CAI = 8"), "2301T1700");
        QCOMPARE(lido("COD_FORMA || DESCRICAO_ECF", "INDICE_FORMA_PAGAMENTO WHERE COD_CAIXA = 8"), "4Cheque");
        u.tecla(Key_F9);
        // The harness says yes although the default is no, and the tax indices must go together
        // with their till.
        QCOMPARE(u.mensagens(), {"Confirma a Exclusão do Caixa?"});
        QCOMPARE(lido("COUNT(*)", "INDICE_ECF WHERE COD_CAI = 8"), "0");
    }
};

QTEST_MAIN(TesteDosCadastrosFinanceiros)
#include "test_cadastros_financeiros.moc"
