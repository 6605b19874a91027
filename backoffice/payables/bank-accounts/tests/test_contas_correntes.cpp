/*
 * Drives the bank account forms through the keyboard and compares the balances that they show.
 * Both tests start from lancaTarifaECheque, which enters a fee and a cheque, and use saldos to
 * read the balance form. The first follows the entries through statement, reports and settlement;
 * the second reconciles by double click, then edits and deletes the entry.
 */
#include "backoffice/payables/finance-registries/testing/financeiro.h"
#include "platform/controls/figura.h"

namespace {

// Reads the second row, account 2 in these tests. The balance comes first and the reconciled one
// second, the reverse of the grid's columns.
QString saldos(Tesoureiro& u) {
    u.abre("TFrmSaldoCC");
    const Linha conta = u.o<TDBGrid>().linhas()[1];
    u.tecla(Key_Escape);
    return conta["SALDO"].texto() + ' ' + conta["SALDO_CONCILIADO"].texto();
}

// Takes account 2 from 400,00 through two debits: a fee of 12,90 issued and due today, hence
// reconciled, and a cheque of 250,00 due in ten days, hence pending. The cheque is first tried
// with yesterday as its due date to provoke the refusal, then split into shares of 200,00 and
// 50,00.
void lancaTarifaECheque(Tesoureiro& u) {
    sql("UPDATE PARAMETROS SET SALDO_CONCILIADO_CC = 'S'");
    u.abre("TFrmLancCC");
    u.digita("\n\n2\n1\n\n\n12,90\n\ntarifa");
    u.tecla(Key_F6), u.tecla(Key_F5);
    u.digita("\n\n2\n2\n\n801\n250\n" + u.dia(-1) + "\naluguel");
    u.tecla(Key_F6);
    QCOMPARE(u.mensagens(), {"A data de vencimento não pode ser menor que a data de emissão"});
    u.digita(u.dia(10));
    u.tecla(Key_F6);
    u.digita("305005\n200\n\n305002\n50\n\n");
}

}  // namespace

class TesteDasContasCorrentes : public QObject {
    Q_OBJECT

private slots:
    void lancaConfereEBaixa() {
        Tesoureiro u;
        lancaTarifaECheque(u);
        u.fotografa("conta-corrente-lancamento");
        QCOMPARE(u.o<TRotulo>().texto(), "Total Centro de Custo: 250,00");
        // The shares already add up to 250,00 and include this cost centre, so a further 7 is
        // refused.
        u.digita("305002\n7\n\n");
        VERIFICA_TEXTO(u.mensagem(), "Erro ao gravar o centro de custo");
        // 400,00 less 12,90 and 250,00 is 137,10; without the pending cheque it is 387,10.
        QCOMPARE(saldos(u), "137,1 387,1");

        u.abre("TFrmExtratoCC");
        u.digita("2\n\n\n\n");
        // The cheque falls due after the default period, so both closing balances count only the
        // fee.
        QCOMPARE(u.mostrados(), "400,00|400,00|387,10|387,10");

        sql("EXECUTE PROCEDURE SP_INSERT_CONTAS_CORRENTE(2, CURRENT_DATE - 3, CURRENT_DATE - 3, NULL, 1000, 0, 1, 'DA OUTRA EMPRESA', 1, "
            "NULL, 2)");
        u.abre("TFrmRelExtratoCC");
        u.digita("2\n");
        const QString extrato = u.imprime("Visualizar", "extrato");
        VERIFICA_TEXTO(extrato, "Saldo Anterior 400,00");
        VERIFICA_TEXTO(extrato, "TARIFA -12,90 387,10");
        sql("DELETE FROM LANCAMENTOS_CONTAS_CORRENTE WHERE COD_EMP = 2");

        u.abre("TFrmRelCCAberto");
        u.digita("2\n");
        VERIFICA_TEXTO(u.imprime("Visualizar", "cheques-em-aberto"), "Total Geral: 250,00");

        u.abre("TFrmConsCCChequesAberto");
        u.digita("2\n\n\n \n\n");
        QCOMPARE(u.o<TFigura>().figura().texto(), "250,00");
        u.fotografa("conta-corrente-cheques");
        u.clica("Baixar");
        QCOMPARE(u.o<TFigura>().figura().texto(), "0,00");
        QCOMPARE(saldos(u), "137,1 137,1");
    }

    void conciliacaoAMaoNaoResisteAAlteracao() {
        Tesoureiro u;
        lancaTarifaECheque(u);
        u.abre("TFrmExtratoCC");
        u.digita("2\n\n" + u.dia(10) + "\n\n");
        u.fotografa("conta-corrente-extrato");
        TDBGrid& grade = u.o<TDBGrid>();
        grade.vaiPara(1);
        emit grade.doubleClicked(grade.currentIndex());
        // With the cheque inside the period and now reconciled, both closing balances agree.
        QCOMPARE(u.mostrados(), "400,00|400,00|137,10|137,10");
        QCOMPARE(grade.indice(), 1);
        u.tecla(Key_Escape);

        u.na("Consulta os Lançamentos", [&] { u.digita("3\n"), u.fotografa("conta-corrente-consulta"), u.tecla(Key_Return); });
        u.clica("Consultar");
        u.tecla(Key_F8), u.tecla(Key_F6);
        // Saving the edited cheque derived its state from the dates again, which undid the
        // reconciliation made by double click.
        QCOMPARE(saldos(u), "137,1 387,1");
        u.tecla(Key_F9);
        QCOMPARE(primeiraLinha("SELECT COUNT(*) FROM LANCAMENTOS_CENTRO_CUSTO"), "0");
    }
};

QTEST_MAIN(TesteDasContasCorrentes)
#include "test_contas_correntes.moc"
