/*
 * Checks how the situation is graded, what the customer's window shows and answers, and whom the
 * credit check lets pass. What the user does in a window is given before the call that opens it.
 * The cases of a table run one after another on the same data, so each one also sees what those
 * before it changed.
 */
#include "core/common/credit/exige_credito.h"
#include "core/common/credit/situacao_do_cliente.h"
#include "core/forms/testing/usuario.h"

namespace {

struct Consultado {
    QString campos;  // the visible ones after the name; a red one with a "!"
    Linha resposta;
};

// Opens the window, notes its visible fields, leaves by the key `saida` and gives back both the
// fields and the answer.
Consultado consulta(Usuario& u, const Linha& valores, Qt::Key saida, const QString& foto = {}) {
    QStringList campos;
    u.na("Situação do Cliente", [&] {
        // Hidden fields are left out, so without cheques the text has six values instead of ten.
        for (Campo* campo : dynamic_cast<TForm*>(u.janela())->membros<Campo>())
            if (campo->visivel()) campos << campo->texto() + (campo->controle()->styleSheet().contains(vermelho.name()) ? "!" : "");
        if (!foto.isEmpty()) u.fotografa(foto);
        u.tecla(saida);
    });
    const Linha resposta = Tela::executa("TFrmSitCli", valores);
    // The first visible field is the customer's name, which is dropped.
    return {campos.mid(1).join('|'), resposta};
}

}  // namespace

class TesteDaSituacaoDoCliente : public QObject {
    Q_OBJECT

private slots:
    void situacaoPeloPrimeiroVencimento() {
        const QDate hoje(2025, 3, 15);
        QCOMPARE(situacaoDoCliente({}, hoje, 10), "OK");
        const struct {
            int atraso, limite;
            const char* situacao;
        } casos[] = {{-5, 10, "PENDENTE"}, {0, 10, "PENDENTE"}, {1, 10, "ATRASADO"}, {10, 10, "ATRASADO"}, {11, 10, "NEGATIVADO"},
            {0, 0, "PENDENTE"}, {1, 0, "NEGATIVADO"}};
        // The delay is taken off today's date: 11 days before 15 March is 4 March, one day over a
        // limit of 10. A negative delay gives a date still to come.
        for (const auto& caso : casos) QCOMPARE(situacaoDoCliente(hoje.addDays(-caso.atraso), hoje, caso.limite), caso.situacao);
    }

    void devolveAtrasoESaldo() {
        Usuario u;
        sql("UPDATE CLIENTE SET TIPO_CREDITO_CLI = 'BO', LIMITE_CHEQUE = 300 WHERE COD_CLI = 3");
        sql("DELETE FROM CHEQUE");
        // :V serves as both code and value, and :D as both dates, so one statement makes either
        // kind of cheque.
        const QString cheque =
            "INSERT INTO CHEQUE (COD_CHE, COD_BANCO, COD_CLI, COD_EMITENTE, COD_EMP, EMISSAO_CHE, VENCTO_CHE, VALOR_CHE, PRIDEP_CHE, "
            "PRIDEV_CHE) VALUES (:V, 33, 3, 3, 1, CURRENT_DATE, CURRENT_DATE, :V, :D, :D)";
        // Without the two dates the cheque counts as owed, the 250 expected below.
        sql(cheque, {{"V", 250}, {"D", Valor()}});
        // With both dates it counts as returned, the 70 expected below.
        sql(cheque, {{"V", 70}, {"D", QDate::currentDate()}});
        // Enter and Escape must give the caller the same answer.
        for (const Qt::Key saida : {Key_Return, Key_Escape}) {
            const auto [campos, resposta] = consulta(u, {{"COD_CLI", 3}}, saida, "situacao_do_cliente");
            QCOMPARE(campos, QString("ATRASADO|BOLETO BANCÁRIO|1000|94,72|18|905,28|300|250|70!|-20!"));
            QCOMPARE(resposta, (Linha{{"DIAS_ATRASO", 18}, {"SALDO", 905.28_c}}));
        }
    }

    void situacoesNoCaixa() {
        Usuario u;
        // The customer is 18 days late, so lowering DIAS_NEGATIVACAO to 17 is enough for
        // "NEGATIVADO". Moving the due date ahead brings the debt from 94,72 down to 93,6 and the
        // days to 0. In the last step nothing is owed any more, and the block alone decides.
        const std::pair<const char*, const char*> passos[] = {
            {"UPDATE CLIENTE SET TIPO_CREDITO_CLI = 'CH', LIMITE_CLI = 90 WHERE COD_CLI = 3", "ATRASADO|CHEQUE|90|94,72|18|-4,72!"},
            {"UPDATE PARAMETROS SET DIAS_NEGATIVACAO = 17", "NEGATIVADO!|CHEQUE|90|94,72|18|-4,72!"},
            {"UPDATE CONTAS_RECEBER SET VENCTO_CTR = CURRENT_DATE + 4", "PENDENTE|CHEQUE|90|93,6|0|-3,6!"},
            {"UPDATE CONTAS_RECEBER SET VENCTO_CTR = CURRENT_DATE - 40, DEVOLUCAO_CTR = VALOR_CTR", "OK|CHEQUE|90|0|0|90"},
            {"UPDATE CLIENTE SET BLOQUEADO_CLI = 'S' WHERE COD_CLI = 3", "BLOQUEADO!|CHEQUE|90|0|0|90"},
        };
        for (const auto& [comando, esperado] : passos) {
            sql(comando);
            QCOMPARE(consulta(u, {{"COD_CLI", 3}, {"SEM_CHEQUES", "S"}}, Key_Escape, "situacao_sem_cheques").campos, esperado);
        }
    }

    // Each case's windows: s is his situation, l a release with the password, n one without.
    void soQuemTemCreditoPassa() {
        Usuario u;
        // This window only lends a form and a first field to take the focus.
        TForm& tela = *u.abre("TfrmDeletaOS");
        const QString atraso = "O Cliente ultrapassou o atraso máximo", limite = "Cliente sem Saldo, verifique o Limite do Cliente";
        // The debt is 94.72 and 18 days late, so 94.71 and 17 are the nearest values that fail.
        // The fifth case turns the limit check off for all that follow, and the case after the
        // deactivated customer has to set ATIVO_CLI back to 'S'.
        const struct {
            const char *cliente, *parametro, *janelas;
            QStringList mensagens;
            bool passa;
        } casos[] = {{"LIMITE_CLI = 94.72", "ATRASO_MAXIMO = 18", "", {}, true},
            {"LIMITE_CLI = 94.71", "ATRASO_MAXIMO = 18", "sl", {limite}, true},
            {"LIMITE_CLI = 94.71", "ATRASO_MAXIMO = 17", "sll", {atraso, limite}, true},
            {"LIMITE_CLI = 94.71", "ATRASO_MAXIMO = 17", "sn", {atraso}, false},
            {"CONTROLAR_LIMITE = 'N'", "ATRASO_MAXIMO = 0", "", {}, true},
            {"ATRAZO_MAXIMO_CLI = 5", "ATRASO_MAXIMO = 0", "sl", {atraso}, true},
            {"ATRAZO_MAXIMO_CLI = 5", "ATRASO_MAXIMO = 30", "sl", {atraso}, true},
            {"ATRAZO_MAXIMO_CLI = 30", "ATRASO_MAXIMO = 17", "sl", {atraso}, true},
            {"ATRAZO_MAXIMO_CLI = 18", "ATRASO_MAXIMO = 30", "", {}, true},
            {"ATIVO_CLI = 'N'", "ATRASO_MAXIMO = 0", "", {"Cliente Desativado!"}, false},
            {"ATIVO_CLI = 'S', ATRAZO_MAXIMO_CLI = NULL", "ATRASO_MAXIMO = 0", "", {}, true},
            {"BLOQUEADO_CLI = 'S'", "ATRASO_MAXIMO = 17", "s", {"Cliente Bloqueado"}, false}};
        for (const auto& caso : casos) {
            sql(QString("UPDATE CLIENTE SET %1 WHERE COD_CLI = 3").arg(caso.cliente));
            sql(QString("UPDATE PARAMETROS SET %1").arg(caso.parametro));
            // The windows are announced in the order they will open: "sll" is the situation, then
            // one release for the delay and one for the limit.
            for (const QChar janela : QString(caso.janelas))
                u.na(janela == u's' ? "Situação do Cliente" : "Liberar Venda", [&u, janela] {
                    // For n no password is typed, so the release is not given and the second
                    // objection never comes up.
                    if (janela == u'l') u.digita("DEMO\n");
                });
            // acao gives false when the check refuses.
            QCOMPARE(tela.acao([&] { exigeCredito(3, *tela.membros<Campo>().front()); }), caso.passa);
            QCOMPARE(u.mensagens(), caso.mensagens);
        }
    }
};

QTEST_MAIN(TesteDaSituacaoDoCliente)
#include "test_situacao_do_cliente.moc"
