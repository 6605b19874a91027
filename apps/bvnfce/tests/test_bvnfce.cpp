/*
 * Tests the register from outside, as a compiled program started with command line arguments, and
 * from inside, by keys, with and without the simulated fiscal printer. Before a child program
 * starts, the test closes both of its own database connections, or the child could not open the
 * database. Results are read from the child's exit code and picture, the sales tables, and the
 * printer's counters and paper.
 */
#include <QImage>

#include "apps/testing/becos.h"
#include "platform/base/caminhos.h"
#include "platform/files/programas.h"
#include "platform/fiscal-printer/impressora_simulada.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/screen/tests/operador.h"
#include "pos/station/UPadraoPafEcf.h"

class TesteDoBVNFCe : public QObject {
    Q_OBJECT

    static QString executa(const QStringList& argumentos, int& saida) {
        // Returns what the program wrote to standard error and hands its exit code back through
        // `saida`, with -1 standing for a crash.
        QProcess programa;
        programa.start(programaCompilado("BVNFCe"), argumentos);
        programa.waitForFinished(300000);
        saida = programa.exitStatus() == QProcess::NormalExit ? programa.exitCode() : -1;
        return QString::fromUtf8(programa.readAllStandardError());
    }

private slots:
    void entraPelaLinhaDeComando() {
        CaixaDeTeste u;
        pos::vendaDeExemplo();
        sessao().banco->desconecta();  // the embedded engine serves one program at a time
        u.banco.banco.desconecta();
        const QString foto = artefato("telas/BVNFCe.png");
        // A picture left by an earlier run would satisfy the size check below even if this run
        // drew none.
        QFile::remove(foto);

        int saida = 0;
        QVERIFY(executa({"CAIXA", "errada", "--picture", foto}, saida).contains("Senha Inválida"));
        QCOMPARE(saida, 1);

        const QString mensagens = executa({"CAIXA", "caixa", "--picture", foto}, saida);
        QVERIFY2(saida == 0, qPrintable(mensagens));
        QVERIFY(QImage(foto).width() > 1000);

        // The test itself now takes the program's place as the single instance, so the same
        // command line that has just worked must be refused. It has to come after the successful
        // run.
        QVERIFY(garanteInstanciaUnica("BVNFCe"));
        QVERIFY(executa({"CAIXA", "caixa", "--picture", foto}, saida).contains("O BVNFCe já está aberto neste computador."));
    }

    void nadaLevaALugarNenhum() {
        CaixaDeTeste u;
        // Registries of the back office: here their lookups only choose.
        const QStringList ausentes{"TFrmCadBanco", "TFrmCadCentroCusto", "TFrmCadClassifContasReceber", "TFrmCadLocaisEstoque",
            "TFrmCadMarcas", "TFrmCadModelo", "TfrmCadSacadoBoleto", "TFrmCadTipoCobranca", "TFrmCadTipoDoc", "TFrmCadTipoVenda",
            "TFrmCadVend",
            // The main window, which is no screen of the table, names itself in the log.
            "TFrmPadraoPafECf"};
        QCOMPARE(nomesSemTela("BVNFCe", ausentes).join(' '), "");
        QCOMPARE(itensQueNaoAbrem(u, TFrmPadraoPafECf()).join('\n'), "");
        u.ligaImpressoraFiscal();
        // The one entry expected is the printer's own refusal to close a day without movement, not
        // a menu item that leads nowhere.
        QCOMPARE(itensQueNaoAbrem(u, TFrmPadraoPafECf()).join('\n'), u"Movimentos > Fechamento do Caixa (Redução Z): ECF sem movimento");
    }

    void oProgramaComandaAImpressoraSimulada() {
        CaixaDeTeste u;
        u.ligaImpressoraFiscal();
        pos::vendaDeExemplo();
        sessao().banco->desconecta();
        u.banco.banco.desconecta();
        int saida = 0;
        executa({"CAIXA", "caixa", "--picture", u.estacao.filePath("foto.png")}, saida);
        QCOMPARE(saida, 0);
        QCOMPARE(ImpressoraSimulada().contadores().CCF, 2);  // it has taken the sale up on a new coupon
    }

    void umDiaComImpressoraFiscal() {
        Operador u;
        u.ligaImpressoraFiscal(true);
        u.abreODiaEVendeDuasVezes();
        QCOMPARE(u.mensagens(), QStringList{"Deseja abrir o Caixa com R$ 100,00 de suprimento?"});
        // The coupon comes to 59,80; less the discount of 5,98 it is 53,82, and 60,00 in cash
        // leaves 6,18 of change.
        QVERIFY2(u.papel().contains("DESCONTO -5,98\nTOTAL R$ 53,82\nDINHEIRO 60,00\nTROCO R$ 6,18\n"), qPrintable(u.papel()));
        QCOMPARE(sql("SELECT CUPOM_FISCAL_VEN FROM VENDAS WHERE TOTAL_VEN = 53.82")["CUPOM_FISCAL_VEN"].inteiro(), 3);
        QCOMPARE(sql("SELECT SUM(VALOR_PAGO) S FROM MEIOS_PAGAMENTOS_ECF WHERE COO BETWEEN 2 AND 4")["S"].moeda(), 170);

        // The order matters: the cancellation and the report have to come before the reducaoZ that
        // closes the day, for the totals below to include them.
        pos::CancelaUltimoCupomECF();
        pos::RelatorioGerencialECF({"<n><ce>Mesas Abertas</ce></n>"});
        DM.ECF->reducaoZ();
        gravaArquivo(artefato("fiscal-printer/um-dia.txt"), leArquivo(ImpressoraSimulada::papel));
        QVERIFY(u.papel().contains("COO 000001 a 000007\nCRZ:000001"));
        // The figures close among themselves: 59,80 and the cancelled 44,90 make the gross 104,70.
        // Taking off the 5,98 of discount and the 44,90 leaves 53,82, which is also 17,10 + 11,61
        // + 25,11, the three tax totals.
        QVERIFY(u.papel().contains(
            "GRANDE TOTAL 104,70\nVENDA BRUTA 104,70\n FF 17,10\n II 11,61\n DT 5,98\n Can-T 44,90\n OPNF 100,00\n 7T 25,11\n"));
        // After the day's closing the printer takes no more coupons, so the product must be
        // refused and no sale may be left open.
        u.digita(arroz);
        QVERIFY(u.mensagem().contains("Z de hoje"));
        QCOMPARE(DM.venda.iCodVenda, 0);
    }

    void quedaDeEnergiaNoCupom() {
        Operador u;
        u.ligaImpressoraFiscal();
        u.entra();
        u.digita(arroz + feijao);
        const int venda = DM.venda.iCodVenda;
        // Entering again with the coupon still open plays the return of power. The sale must come
        // back with its items, and the next product joins them.
        u.entra();
        u.digita(cafe), u.tecla(Key_F3);
        const Linha gravada = sql("SELECT * FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}});
        QVERIFY(gravada["CUPOM_FISCAL_VEN"].inteiro() == 2 && gravada["R04_CCF"].inteiro() == 2 && gravada["TOTAL_VEN"].moeda() == 55.30_c);
        // The cut coupon of 36,40 is cancelled and its items are registered again on a second one,
        // with 18,90 more: 55,30. The gross total keeps both, 36,40 + 55,30 = 91,70.
        const TotaisECF dia = DM.ECF->totaisDoDia();
        QVERIFY(dia.total("Can-T") == 36.40_c && dia.vendaBruta == 91.70_c);
        // The order on the paper counts: the cancellation first, then coupon 2, then its payment.
        QVERIFY(u.papel().contains(QRegularExpression("CANCELADO(.*\n)*.*COO:000002(.*\n)*DINHEIRO 55,30")));
    }
};

QTEST_MAIN(TesteDoBVNFCe)
#include "test_bvnfce.moc"
