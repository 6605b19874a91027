/*
 * Takes an instalment through the posting window, from the patterns that must be refused to the
 * two postings that let it close. The patterns are made in their own window first, since that one
 * stores them unchecked.
 */
#include "core/forms/testing/usuario.h"

class TesteDosLancamentosContabeis : public QObject {
    Q_OBJECT

private slots:
    void soFechaComOsDoisLadosNoTotal() {
        Usuario u;
        const Linha parcela = sql("SELECT * FROM CONTAS_RECEBER WHERE DTPAGTO_CTR IS NULL");
        // 100 less a return of 10 gives a net value of 90.
        sql("UPDATE CONTAS_RECEBER SET VALOR_CTR = 100, DEVOLUCAO_CTR = 10 WHERE COD_CTR = :COD_CTR", parcela);
        u.abre("TFrmCadHistorico");
        u.digita("venda a prazo"), u.tecla(Key_F6);
        u.abre("TFrmCadLancContabil");
        for (const char* padrao : {"venda\n1\n11\n12", "sem conta\n1\n11\n9999", "sem historico\n7\n11\n12"})
            u.digita(padrao), u.tecla(Key_F6), u.tecla(Key_F5);

        const QPointer<TForm> f = u.abre("TFrmLancContabil", parcela);
        // Pattern 4 has no history and is refused at once; pattern 3 is accepted and fails only on
        // posting, for its account 9999.
        u.digita("4\n3\n\n\t\n");
        QCOMPARE(u.mensagens(),
            QStringList({"Lançamento Padrão não Cadastrado", "Erro ao gravar o Lançamento: a conta 9999 não está no plano de contas."}));
        u.preenche(*f->membros<TCodigo>()[0], "2");
        // 60 on both sides of 90 is not enough, so Escape must be refused.
        u.digita("60\n\t\n");
        u.tecla(Key_Escape);
        QCOMPARE(u.mensagens(), {"O Valor dos Lançamentos difere do Total"});
        u.digita("2\n30\n");
        u.fotografa("lancamento-contabil");
        u.digita("\t\n");
        QCOMPARE(sql("SELECT SUM(VALOR_LAN) V FROM LANCAMENTOS_CONTABEIS WHERE DC_LAN = 1 AND COD_CTA = 11")["V"], 90);
        u.tecla(Key_Escape);
        QVERIFY(!f || !f->isVisible());
    }
};

QTEST_MAIN(TesteDosLancamentosContabeis)
#include "test_lancamentos_contabeis.moc"
