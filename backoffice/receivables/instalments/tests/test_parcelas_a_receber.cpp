#include "core/forms/testing/usuario.h"
#include "platform/testing/guarda.h"
#include "platform/testing/relogio.h"

namespace {

QString dia(int dias) { return QDate::currentDate().addDays(dias).toString("dd/MM/yyyy"); }

QString valoresDaVenda() {
    QStringList valores;
    for (const Linha& p : leTabela("SELECT VALOR_CTR FROM CONTAS_RECEBER WHERE COD_VENDA = 1 ORDER BY PARCELA_CTR"))
        valores << p["VALOR_CTR"].moeda().formata();
    return valores.join(' ');
}

}  // namespace

class TesteDasParcelas : public QObject {
    Q_OBJECT

private slots:
    void lancaAlteraEExcluiSoEmAberto() {
        Usuario u;
        sql("UPDATE PARAMETROS SET LANC_CONTABIL = 'S', HABILITAR_DEVOLUCAO = 'S'");
        auto* tela = dynamic_cast<TFrmCadastroNovo*>(u.abre("TFrmLancContasReceber"));
        u.digita(dia(-5).remove('/') + "\n3\n1\nab 1\n\n\n\n\n1\n");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), "Digite o valor");
        u.digita("70\n70,01\n");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), u"O valor da devolução não pode ser maior que o valor da parcela");
        u.preenche("DEVOLUCAO_CTR", "12,50");
        u.fotografa("receber-lancamento");
        u.na("Lançamentos Contábeis", [&] { u.digita("1\n\n\t\n"), u.tecla(Key_Escape); });
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        const Linha gravada = sql("SELECT * FROM CONTAS_RECEBER WHERE NUMDOCUMENTO_CTR = 'AB 1'");
        QCOMPARE(gravada["VENCTO_CTR"].texto(), dia(25));
        QCOMPARE(gravada["SEQUENCIA_CTR"], 1);
        QCOMPARE(gravada["CAIXA_EMISSAO_CTR"], 1);
        QCOMPARE(sql("SELECT VALOR_LAN FROM LANCAMENTOS_CONTABEIS WHERE COD_CONTAS_RECEBER = :COD_CTR", gravada).em(0), 57.50_c);
        QCOMPARE(gravada["DEVOLUCAO_CTR"], 12.50_c);

        u.tecla(Key_F8);
        u.preenche("VALOR_CTR", "80");
        u.na("Lançamentos Contábeis", [&] { u.digita("1\n10\n\t\n"), u.tecla(Key_Escape); });
        u.tecla(Key_F6);
        QCOMPARE(sql("SELECT VALOR_CTR FROM CONTAS_RECEBER WHERE NUMDOCUMENTO_CTR = 'AB 1'").em(0), 80);

        sql("INSERT INTO BOLETOS (COD_EMP, COD_CEDENTE, COD_CLI, COD_CTR) VALUES (1, 1, 3, :COD_CTR)", gravada);
        u.tecla(Key_F9);
        QVERIFY(u.mensagens().last().contains("\"Excluir Boleto\""));
        sql("UPDATE BOLETOS SET DATA_PAGAMENTO = CURRENT_DATE");
        u.tecla(Key_F9);
        QVERIFY(u.mensagens().last().contains("foi pago em " + dia(0)));
        QCOMPARE(sql("SELECT COUNT(*) FROM CONTAS_RECEBER WHERE COD_CTR = :COD_CTR", gravada).em(0), 1);

        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = CURRENT_DATE WHERE NUMDOCUMENTO_CTR = 'AB 1'");
        u.tecla(Key_F8);
        u.preenche("VALOR_CTR", "90");
        u.tecla(Key_F6);
        u.tecla(Key_F9);
        QCOMPARE(u.mensagens().filter("está paga").size(), 2);
        QCOMPARE(sql("SELECT VALOR_CTR FROM CONTAS_RECEBER WHERE NUMDOCUMENTO_CTR = 'AB 1'").em(0), 80);

        u.tecla(Key_F7);
        u.tecla(Key_F5);
        QCOMPARE((*tela)["DATA_CTR"].texto(), dia(-5));
    }

    void soAPilhaDaODiaDoProximoLancamento() {
        Usuario u;
        auto* tela = dynamic_cast<TFrmCadastroNovo*>(u.abre("TFrmLancContasReceber"));
        const auto corrige = [&](const Linha& parcela, int dias, Qt::Key fim = Key_F6) {
            tela->mostraRegistro(parcela);
            u.tecla(Key_F8);
            u.preenche("DATA_CTR", dia(dias).remove('/'));
            u.tecla(fim), u.tecla(Key_F5);
            return (*tela)["DATA_CTR"].texto();
        };
        const Linha antiga = sql("SELECT * FROM CONTAS_RECEBER WHERE COD_CLI = 3");
        const auto lanca = [&](const QString& data) {
            u.digita(data + "\n3\n1\n\n\n\n70\n1\n"), u.tecla(Key_F6);
            return sql("SELECT FIRST 1 * FROM CONTAS_RECEBER ORDER BY COD_CTR DESC");
        };
        QCOMPARE(corrige(lanca(""), -4), dia(-4));
        const Linha daPilha = lanca(dia(-5).remove('/'));
        QCOMPARE(corrige(antiga, -70), dia(-5));
        QCOMPARE(corrige(daPilha, -7, Key_F7), dia(-5));  // given up
        QCOMPARE(corrige(daPilha, -6), dia(-6));
        QCOMPARE((*u.abre("TFrmLancContasReceber"))["DATA_CTR"].texto(), dia(0));
        QCOMPARE(u.mensagens(), QStringList());
    }

    void aDiferencaVaiSoParaAsAbertasSeguintes() {
        Usuario u;
        const auto altera = [&](int parcela, const QString& valor) {
            u.abre("TFrmAlteraParcela", sql("SELECT * FROM CONTAS_RECEBER WHERE COD_VENDA = 1 AND PARCELA_CTR = :P", {{"P", parcela}}));
            u.preenche("VALOR_CTR", valor);
            u.clica("Ok");
            return valoresDaVenda();
        };
        const QString segunda = "SELECT * FROM CONTAS_RECEBER WHERE COD_VENDA = 1 AND PARCELA_CTR = 2";
        QVERIFY(Tela::executa("TFrmAlteraParcela", sql(segunda)).vazia());
        QVERIFY(u.mensagem().startsWith("Esta parcela está paga"));
        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = NULL WHERE COD_VENDA = 1 AND PARCELA_CTR = 2");
        sql("INSERT INTO BOLETOS (COD_EMP, COD_CEDENTE, COD_CLI, COD_CTR, VALOR_DOCUMENTO, VENCIMENTO) "
            "SELECT 1, 1, COD_CLI, COD_CTR, VALOR_CTR, VENCTO_CTR FROM CONTAS_RECEBER WHERE COD_VENDA = 1 AND PARCELA_CTR IN (2, 4)");
        QCOMPARE(altera(2, "19,99"), "30,00 19,99 35,00 35,01");
        const QString dosBoletos = u.mensagem();
        QVERIFY(dosBoletos.contains("mudou: deve 19,99") && dosBoletos.contains("mudou: deve 35,01") && dosBoletos.count("Exclua") == 1);
        sql("DELETE FROM BOLETOS");
        QCOMPARE(altera(4, "36"), "30,00 19,99 35,00 36,00");
        QCOMPARE(altera(3, "71"), "30,00 19,99 35,00 36,00");
        u.preenche("DATA_CTR", dia(31).remove('/'));
        u.clica("Ok");
        QCOMPARE(u.mensagens(), QStringList({"Com este valor a parcela 4 ficaria zerada ou negativa",
                                    "O vencimento não pode ser menor que a data de emissão"}));
        u.preenche("DATA_CTR", dia(30).remove('/'));

        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = CURRENT_DATE WHERE COD_VENDA = 1 AND PARCELA_CTR = 3");
        u.preenche("VALOR_CTR", "40");
        u.clica("Ok");
        QVERIFY(u.mensagem().contains("outra estação"));
        QCOMPARE(valoresDaVenda(), "30,00 19,99 35,00 36,00");
    }

    void oFechamentoPagaEReabre() {
        Usuario u;
        const QString terceira = "SELECT * FROM CONTAS_RECEBER WHERE COD_VENDA = 1 AND PARCELA_CTR = 3";
        for (const auto& [data, pago] : {std::pair{dia(0).remove('/'), Valor(30)}, {QString(), Valor()}}) {
            u.abre("TFrmAlteraParcela", sql(terceira).poe("FECHAMENTO", "S"));
            u.preenche("DTPAGTO_CTR", data);
            u.clica("Ok");
            QCOMPARE(sql(terceira)["VLRPAGO_CTR"], pago);
            QCOMPARE(sql(terceira)["DTPAGTO_CTR"].nulo(), pago.nulo());
            QCOMPARE(sql(terceira)["COD_CAI"], pago.nulo() ? Valor() : 1);  // days after the sale it lies in the drawer of today
        }
    }

    void duplicatasECarne() {
        Usuario u;
        const Impressos impressos;
        sql("UPDATE VENDAS SET CUPOM_FISCAL_VEN = 77 WHERE COD_VEN = 1");
        u.abre("TFrmCTRDuplicata");
        u.digita("99\n\n");
        QCOMPARE(u.mensagem(), u"Venda não encontrada");
        u.digita("1\n\n");
        u.na("Número do Documento", [&] { u.preenche("RESPOSTA", "dp 1"), u.clica("OK"); });
        u.clica("Num.Documento");
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(sql("SELECT PARCELA_CTR FROM CONTAS_RECEBER WHERE NUMDOCUMENTO_CTR = 'DP 1'").em(0), 1);
        u.clica("Gerar Carnê");
        QCOMPARE(impressos.ultimo().count("Parcela : 3/4"), 2);
        QCOMPARE(impressos.ultimo().count("12 10,00"), 8);
        guarda(impressos, "receivables/carne");

        u.clica("Selecionar Totas");
        u.clica("Impressão Duplicata");
        QVERIFY2(impressos.ultimo().contains("120,00 C-000077-3/4 30,00 000003 " + dia(30)), qPrintable(impressos.ultimo()));
        QVERIFY(impressos.ultimo().contains("TRINTA REAIS"));
        guarda(impressos, "receivables/duplicatas");
        u.fotografa("receber-duplicatas");

        sql("DELETE FROM CONTAS_RECEBER WHERE COD_VENDA = 1 AND PARCELA_CTR = 4");
        u.clica("Impressão Duplicata");
        QVERIFY(u.mensagem().startsWith("erro incluindo número da duplicata"));
        QCOMPARE(impressos.ultimo().count("C-000077"), 3);
        QVERIFY(impressos.ultimo().contains("000003"));

        u.tecla(Key_PageDown, Qt::ControlModifier);
        u.digita(sql("SELECT COD_CTR FROM CONTAS_RECEBER WHERE COD_CLI = 3").em(0).texto() + "\n1\n\n");
        u.clica("Impressão Duplicata");
        QVERIFY2(impressos.ultimo().contains("93,60 2 93,60 000005"), qPrintable(impressos.ultimo()));
        u.fotografa("receber-duplicata-avulsa");
    }

    void soUmaFormaEDinheiro() {
        Usuario u;
        TForm& tela = *u.abre("TFrmCadFormaPagamento");
        u.digita("vale\n");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), "Escolha o Tipo da Forma");
        tela["TIPO"] = "DN";
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), u"Escolha a Tabela de Preço");
        tela["TABELA_PRECO"] = 0;
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), u"Forma de pagamento com tipo Dinheiro já cadastrada no código: 1");
        tela["TIPO"] = "TI";
        u.tecla(Key_F6);
        QCOMPARE(sql("SELECT TIPO FROM FORMAS_PAGAMENTO WHERE DESCRICAO = 'VALE' AND CODIGO_CONTA_CTR IS NULL").em(0), "TI");
        u.fotografa("receber-forma");
        u.tecla(Key_PageDown, Qt::ControlModifier);
        u.fotografa("receber-forma-contas");

        u.abre("TFrmCadFormaPagamento", {{"CODIGO", 1}});
        u.tecla(Key_F8);
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());

        TForm& dinheiro = *u.abre("TFrmCadFormaPagamento", {{"CODIGO", 1}});
        u.tecla(Key_F8);
        dinheiro["TIPO"] = "PI";
        for (const auto& [resposta, tipo] : {std::pair(Resposta::Nao, "DN"), {Resposta::Sim, "PI"}}) {
            u.responde(resposta);
            u.tecla(Key_F6);
            QVERIFY(u.mensagem().startsWith("Há pagamentos nesta forma"));
            QCOMPARE(sql("SELECT TIPO FROM FORMAS_PAGAMENTO WHERE CODIGO = 1").em(0), tipo);
        }
    }

    // A pile of older slips goes on; what was today's is not yesterday's.
    void aDataDoLancamentoNoDiaSeguinte() {
        Usuario u;
        const auto lanca = [&](const QString& data) {
            auto& tela = dynamic_cast<TFrmCadastroNovo&>(*u.abre("TFrmLancContasReceber"));
            u.digita(data + "\n3\n1\n\n\n\n70\n1\n");
            return &tela;
        };
        const auto datas = [](TForm& tela) { return tela["DATA_CTR"].texto() + ' ' + tela["VENCTO_CTR"].texto(); };
        const auto de = [](int dias) { return dia(dias) + ' ' + dia(dias + 30); };
        TForm& gravada = *lanca("");
        u.tecla(Key_F6);
        TForm& digitada = *lanca("");
        TForm& intocada = *u.abre("TFrmLancContasReceber");
        relogio::amanhece(QDate::currentDate().addDays(1));

        u.tecla(Key_Return);
        QCOMPARE(datas(intocada), de(0));
        intocada.reject();
        u.tecla(Key_F6);
        QCOMPARE(datas(digitada), de(-1));
        u.tecla(Key_F5);
        QCOMPARE(datas(digitada), de(0));
        digitada.reject();
        u.tecla(Key_F5);
        QCOMPARE(datas(gravada), de(0));

        TForm& pilha = *lanca(dia(-5).remove('/'));
        u.tecla(Key_F6), u.tecla(Key_F5);
        QCOMPARE(datas(pilha), de(-5));
        relogio::amanhece(QDate::currentDate().addDays(1));
        u.tecla(Key_Return);
        QCOMPARE(datas(pilha), de(-6));
        QCOMPARE(u.mensagens(), QStringList());
    }
};

int main(int argc, char** argv) {
    if (!relogio::falso()) return relogio::recomecaComRelogioFalso(argc, argv);
    const QApplication aplicacao(argc, argv);
    TesteDasParcelas teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_parcelas_a_receber.moc"
