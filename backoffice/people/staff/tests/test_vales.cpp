/*
 * Follows vouchers from entry through settlement, query and cancellation, and checks the employee
 * form with its telephones. Two tests start from the same pair of vouchers, 150,00 and 80,50, both
 * of employee 1. One takes them along the normal path; the other has a voucher paid by SQL while
 * two windows still hold it as open, which stands for the work of another station.
 */
#include "core/forms/testing/usuario.h"
#include "platform/testing/impressos.h"

namespace {

const QString valePago = "Vale pago, não pode ser alterado";

// Sums the rows of the first grid of the window, not the figure on the screen, so it works for
// both the settlement and the query.
Currency total(TForm& janela) { return janela.membros<TDBGrid>()[0]->linhas().soma("VALOR_VALE"); }
QString emAberto() { return sql("SELECT LIST(COD_VALE) L FROM VALES_FUNCIONARIO WHERE DATA_PAGTO IS NULL")["L"].texto(); }

void lancaDoisVales(Usuario& u) {
    u.abre("TFrmCadVales");
    // A long number typed by mistake as the value is refused, and the field then takes the 150
    // typed next.
    u.digita("1\n\n7891234000019\n");
    QCOMPARE(u.mensagem(), "Valor alto demais. Confira o valor digitado.");
    u.digita("150\ngerente");
    u.tecla(Key_F6), u.tecla(Key_F5);
    // The second employee is chosen in the query, after which the focus must be on the value:
    // 80,50 is typed without moving to it.
    u.na("Consulta de Funcionário", [&] { u.digita("marcos\n\n"); });
    u.tecla(Key_F2);
    u.digita("80,50\n");
    // The answer is prepared before the F6 that raises the question. So the first voucher is
    // printed and the second is not, though both ask.
    u.responde(Resposta::Nao);
    u.tecla(Key_F6);
    QCOMPARE(u.mensagens(), QStringList(2, "Confirma a Impressão"));
}

}  // namespace

class TestVales : public QObject {
    Q_OBJECT

private slots:
    void funcionario() {
        Usuario u;
        const auto telefones = [] {
            const Linha funcionario = sql("SELECT TEL_FUN, CEL_FUN FROM FUNCIONARIO WHERE COD_FUN = 2");
            return funcionario["TEL_FUN"].texto() + '|' + funcionario["CEL_FUN"].texto();
        };
        TForm& f = *u.abre("TFrmCadFunc");
        // The two Enters pass over the dates, which come before the name.
        u.digita("\n\nrita");
        u.tecla(Key_F6);
        QCOMPARE(telefones(), "|");
        u.tecla(Key_F8);
        u.preenche("CPF_FUN", "52998224700");
        QCOMPARE(u.mensagem(), QString("CPF Inválido"));
        u.preenche("CPF_FUN", "52998224725");
        u.preenche("TEL_FUN", "1933445566"), u.preenche("CEL_FUN", "19998887766");
        u.fotografa("funcionario");
        u.tecla(Key_F6);
        QCOMPARE(telefones(), "1933445566|19998887766");

        const QString semNumero = "(27)    -    |    -    ";
        sql("UPDATE FUNCIONARIO SET TEL_FUN = '(27)    -    ', CEL_FUN = '    -    ' WHERE COD_FUN = 2");
        u.na("Consulta de Funcionário", [&] { u.digita("rita\n\n"); });
        u.tecla(Key_F2);
        QVERIFY(f["TEL_FUN"].vazio() && f["CEL_FUN"].vazio());
        u.tecla(Key_F8), u.preenche("NOME_FUN", "rita lima"), u.tecla(Key_F6);
        // The masks were shown as empty fields, and recording a new name must leave them in the
        // table untouched.
        QCOMPARE(telefones(), semNumero);
    }

    void lancaBaixaECancela() {
        Usuario u;
        Impressos papel;
        lancaDoisVales(u);
        QCOMPARE(papel.arquivos().size(), 1);
        QVERIFY(papel.ultimo().contains("Valor R$ : 150,00") && papel.ultimo().contains("supra de : cento e cinquenta reais"));
        // The old file is removed first because QFile::copy does not overwrite.
        QFile::remove(artefato("people/vale.pdf")), QFile::copy(papel.arquivos()[0], artefato("people/vale.pdf"));

        TForm& baixa = *u.abre("TFrmValesBaixa");
        u.digita("1\n\n");
        QCOMPARE(total(baixa), 230.50_c);
        u.fotografa("vales-baixa");
        // Nothing was selected by hand, so just the current row, the first voucher, is settled,
        // and 80,50 of the 230,50 remains.
        u.clica("Baixar");
        QCOMPARE(u.mensagem(), "Confirma a Baixa de 1 vale(s), de R$ 150,00?");
        QCOMPARE(total(baixa), 80.50_c);

        TForm& consulta = *u.abre("TFrmConsValesFuncionario");
        for (const auto& [situacao, soma] : {std::pair{"A", 80.50_c}, {"P", 150.0_c}, {"T", 230.50_c}}) {
            *consulta.membros<TRadioGroup>()[0] = situacao;
            u.clica("OK");
            QCOMPARE(total(consulta), soma);
        }
        // Empties the messages gathered so far, so the next one read belongs to the Enter below.
        u.mensagens();
        // The last search listed both vouchers with the paid one first, and Enter on it must be
        // refused.
        u.tecla(Key_Return);
        QCOMPARE(u.mensagem(), valePago);

        u.abre("TFrmCancelaBaixaVale");
        // Voucher 2 exists but is still open, so for this window there is nothing to find.
        u.digita("2\n");
        QCOMPARE(u.mensagem(), QString("Lançamento não encontrado"));
        u.digita("1\n");
        u.fotografa("vales-cancelamento");
        u.tecla(Key_Return);
        QCOMPARE(emAberto(), "1,2");
    }

    void valePagoEmOutraEstacao() {
        Usuario u;
        Impressos papel;
        lancaDoisVales(u);
        // Leaves a change of voucher 2 pending in its form while the settlement window opens over
        // it.
        u.tecla(Key_F8);
        u.preenche("VALOR_VALE", "99");
        u.abre("TFrmValesBaixa");
        u.digita("1\n\n");
        u.tecla(Key_A, Qt::ControlModifier);
        sql("UPDATE VALES_FUNCIONARIO SET DATA_PAGTO = CURRENT_DATE - 1 WHERE COD_VALE = 2");
        u.clica("Baixar");
        QCOMPARE(u.mensagens().last(), valePago);
        // Voucher 1 was good and was selected too, but it stays open: the failure of voucher 2
        // undid the whole settlement.
        QCOMPARE(emAberto(), "1");
        u.tecla(Key_Escape);

        // Back in the first form, both keys meet the paid voucher and are refused, and the 99
        // typed earlier is not stored.
        u.tecla(Key_F6), u.tecla(Key_F9);
        QCOMPARE(u.mensagens(), QStringList(2, valePago));  // and no receipt is offered
        QCOMPARE(sql("SELECT VALOR_VALE FROM VALES_FUNCIONARIO WHERE COD_VALE = 2")["VALOR_VALE"].moeda(), 80.50_c);
    }
};

QTEST_MAIN(TestVales)
#include "test_vales.moc"
