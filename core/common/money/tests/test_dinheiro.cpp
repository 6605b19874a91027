#include <QTest>

#include "core/common/money/cartoes.h"
#include "core/common/money/como_listado.h"
#include "core/common/money/conta_corrente.h"
#include "core/common/money/juros.h"
#include "core/common/money/titulos.h"
#include "core/session/sessao.h"
#include "database/testing/banco_de_teste.h"
#include "platform/testing/teste.h"

namespace {

const QDate dia(2024, 1, 31);

// "number:amount:days", the down payment with a "*".
QString escritas(const std::vector<Parcela>& parcelas) {
    QStringList textos;
    for (const Parcela& p : parcelas)
        textos << QString("%1:%2:%3%4").arg(p.numero).arg(p.valor.formata()).arg(dia.daysTo(p.vencimento)).arg(p.paga ? "*" : "");
    return textos.join(' ');
}

// The demonstration shop, at register 1 of company 1, without its receivables.
struct Loja : BancoDeTeste {
    Loja() {
        sessao().banco = std::make_shared<Banco>(conexao);
        sessao().iEmp = sessao().iCaixa = sessao().iCodUsu = 1;
        for (const char* tabela : {"CONTAS_RECEBER", "CHEQUE", "CONTAS_RECEBER_ADM_CARTAO"}) executa(QString("DELETE FROM ") + tabela);
    }
    ~Loja() { sessao() = {}; }

    QString lido(const QString& sql) {
        QStringList linhas;
        for (const Linha& linha : consulta(sql, {{"V", venda}})) {
            QStringList valores;
            for (int i = 0; i < linha.tamanho(); ++i) valores << linha.em(i).texto();
            linhas << valores.join(':');
        }
        return linhas.join(' ');
    }

    // A down payment and two instalments, a cheque, and a card in three.
    void fechaVenda() {
        const OrigemDoTitulo origem{venda, dia, 3};
        const Linha bandeira = linha("SELECT * FROM BANDEIRAS_CARTAO WHERE CODIGO = 1");
        escreve([&](Transacao& t) {
            for (const Parcela& parcela : planoDeParcelas(50.01_c, {2, 30, 30, true, 20}, dia, Resto::NaUltima))
                gravaParcela(t, origem, parcela, {});
            gravaCheque(t, venda,
                {{"COD_CLI", 3}, {"COD_EMITENTE", 3}, {"COD_BANCO", 33}, {"EMISSAO_CHE", dia}, {"VENCTO_CHE", dia}, {"VALOR_CHE", 45}});
            gravaCartoes(t, origem, bandeira, 100, 3);
        });
    }

    QString titulos() {
        return lido(
            "SELECT COUNT(*) FROM CONTAS_RECEBER UNION ALL SELECT COUNT(*) FROM CHEQUE UNION ALL "
            "SELECT COUNT(*) FROM CONTAS_RECEBER_ADM_CARTAO");
    }

    VendaCancelada cancela() {
        VendaCancelada resultado{};
        escreve([&](Transacao& t) { resultado = CancelaVendaFechada(t, venda); });
        return resultado;
    }

    const int venda = valor("SELECT MIN(COD_VEN) FROM VENDAS WHERE CANCELADA_VEN = 0").inteiro();
};

}  // namespace

class TesteDoDinheiro : public QObject {
    Q_OBJECT

private slots:
    void rateios() {
        using Quantias = std::vector<Currency>;
        const std::tuple<Currency, Quantias, Quantias> casos[] = {
            {10, {1, 1, 1}, {3.33_c, 3.34_c, 3.33_c}},
            {10, {30, 0, 10}, {7.50_c, 0, 2.50_c}},
            {-10, {1, 2}, {-3.33_c, -6.67_c}},
            {0.02_c, {1, 1, 1, 1}, {0, 0.01_c, 0.01_c, 0}},
            {7.126_c, {0, 0}, {7.13_c, 0}},
            {5, {}, {}},
        };
        for (const auto& [total, pesos, partes] : casos) QCOMPARE(rateia(total, pesos), partes);
    }

    void planos() {
        const std::tuple<Currency, PlanoDeVenda, Resto, const char*> casos[] = {
            {100, {3, 10, 30}, Resto::NaUltima, "1:33,33:10 2:33,33:40 3:33,34:70"},
            {100, {3, 10, 30}, Resto::SobraNaPrimeira, "1:33,34:10 2:33,33:40 3:33,33:70"},
            {200, {3, 30, 15}, Resto::NaUltima, "1:66,67:30 2:66,67:45 3:66,66:60"},
            {200, {3, 30, 15}, Resto::SobraNaPrimeira, "1:66,67:30 2:66,67:45 3:66,66:60"},
            {125, {3, 30, 30, true, 20}, Resto::SobraNaPrimeira, "1:25,00:0* 2:33,34:30 3:33,33:60 4:33,33:90"},
            {100, {2, 30, 30, false, 10}, Resto::NaUltima, "1:50,00:30 2:50,00:60"},
            {130, {2, 20, 20, true, 10, 30}, Resto::NaUltima, "1:30,00:0* 2:50,00:20 3:50,00:40"},
            {0.10_c, {1, 30, 30, true, 25}, Resto::NaUltima, "1:0,02:0* 2:0,08:30"},
            {80, {1, 30, 30, true, 150}, Resto::NaUltima, "1:80,00:0* 2:0,00:30"},
            {100, {0, 30, 30, true, 10}, Resto::NaUltima, "1:10,00:0*"},
            {100, {}, Resto::NaUltima, ""},
        };
        for (const auto& [total, plano, resto, esperado] : casos) QCOMPARE(escritas(planoDeParcelas(total, plano, dia, resto)), esperado);
    }

    void aEntradaSoEPerguntadaComParteDaVendaPaga() {
        const PlanoDeVenda comEntrada{3, 30, 30, true, 25}, semEntrada{3, 30, 30, false, 25}, tudoDeEntrada{1, 30, 30, true, 100};
        QVERIFY(!perguntaDaEntrada(comEntrada, 300, 400).isEmpty());
        QCOMPARE(perguntaDaEntrada(comEntrada, 400, 400) + perguntaDaEntrada(comEntrada, 0, 400), "");
        QCOMPARE(perguntaDaEntrada(semEntrada, 300, 400) + perguntaDaEntrada(tudoDeEntrada, 300, 400), "");
    }

    void asPartesSomamOTotalENenhumaENegativa() {
        for (const Resto resto : {Resto::NaUltima, Resto::SobraNaPrimeira})
            for (const Currency total : {0.05_c, 0.10_c, 1.00_c, 99.99_c, 1234.567_c})
                for (int partes = 1; partes < 200; ++partes) {
                    Currency soma;
                    for (const Currency parte : reparte(total, partes, resto)) {
                        QVERIFY(parte >= 0 && parte == parte.arredonda(2));
                        soma += parte;
                    }
                    QCOMPARE(soma, total.arredonda(2));
                }
    }

    void juros() {
        const std::tuple<Currency, int, int, Currency> casos[] = {// net value, days late, days of grace, interest at 3 %
            {100, 10, 5, 1}, {100, 5, 5, 0}, {100, 6, 5, 0.60_c}, {100, -9, 0, 0}, {0, 40, 0, 0}, {33.33_c, 7, 0, 0.23_c},
            {25, 1, 0, 0.02_c}};
        for (const auto& [liquido, dias, carencia, esperado] : casos)
            QCOMPARE(jurosDeAtraso(liquido, dia, dia.addDays(dias), 3, carencia), esperado);
    }

    void dividaSemDevolucoesComOsTermosDeCadaEmpresa() {
        Loja loja;
        loja.executa("UPDATE PARAMETROS SET JUROS_ATRASO = IIF(COD_EMP = 1, 3, 9), DIAS_CARENCIA = IIF(COD_EMP = 1, 5, 1)");
        escreve([](Transacao& t) {
            const auto deve = [&](int dias, Currency valor, const Linha& outras) {
                gravaParcela(t, {.data = dia.addDays(-90), .cliente = 3}, {1, dia.addDays(-dias), valor}, {}, outras);
            };
            deve(4, 50, {{"COD_EMP", 2}, {"DEVOLUCAO_CTR", Valor()}});
            deve(10, 130, {{"DEVOLUCAO_CTR", 30}});
            deve(-2, 17, {});
            deve(60, 80, {{"DEVOLUCAO_CTR", 80}});
            deve(70, 11, {{"DTPAGTO_CTR", dia}});
        });
        QStringList devidas;
        for (const Linha& p : parcelasDevidas(3, dia))
            devidas << p["DIAS"].texto() + ':' + p["ACRESCIMO"].texto() + ':' + p["TOTAL"].texto();
        QCOMPARE(devidas.join(' '), "10:1:101 4:0,6:50,6 -2:0:17");
    }

    void cartoes() {
        const TermosDaBandeira ambos =
            termosDaBandeira({{"TIPO_CARTAO", "A"}, {"TAXA_CREDITO", 3}, {"DIAS_CREDITO", 30}, {"TAXA_DEBITO", 1.5_c}, {"DIAS_DEBITO", 2}});
        QVERIFY(!ambos.credito && ambos.taxa == 1.5_c && ambos.dias == 2);
        QCOMPARE(liquidoDoCartao(33.33_c, 2.5_c), 32.50_c);
    }

    void cancelarDevolveOEstoqueETiraOsTitulosUmaVez() {
        Loja loja;
        loja.fechaVenda();
        QCOMPARE(loja.lido("SELECT PARCELA_CTR, VALOR_CTR, VLRPAGO_CTR, DTPAGTO_CTR - DATA_CTR, COD_CAI FROM CONTAS_RECEBER ORDER BY 1"),
            "1:10:10:0:1 2:20:0:: 3:20,01:0::");
        QCOMPARE(loja.lido("SELECT VENCIMENTO - EMISSAO, VALOR, TAXA FROM CONTAS_RECEBER_ADM_CARTAO ORDER BY PARCELA"),
            "30:33,33:3 60:33,33:3 90:33,34:3");
        escreve([](Transacao& t) {
            gravaParcela(t, {.data = dia, .cliente = 2}, {1, dia, 7}, {}, {{"COD_VENDA", 0}});
            excluiTitulosDaVenda(t, 0);
        });
        const auto estoque = [&] { return loja.valor("SELECT SUM(ESTOQUE) FROM ESTOQUE").moeda(); };
        const Currency reposto =
            estoque() + loja.valor("SELECT SUM(QUANT) FROM ITENS_VENDA WHERE COD_VEN = :V AND CANCELADO = 0", {{"V", loja.venda}}).moeda();
        const QString pagamentos = loja.lido("SELECT COUNT(*) FROM VENDAS_FORMAS_PAGAMENTO");

        for (const VendaCancelada esperado : {VendaCancelada::SemTitulos, VendaCancelada::Anteriormente}) {
            QCOMPARE(loja.cancela(), esperado);
            QCOMPARE(estoque(), reposto);
            QCOMPARE(loja.titulos(), "1 0 0");
        }
        QCOMPARE(loja.lido("SELECT COUNT(*) FROM VENDAS_FORMAS_PAGAMENTO"), pagamentos);
    }

    void osTitulosSeguemODiaDaVenda() {
        Loja loja;
        loja.fechaVenda();
        loja.executa(
            "INSERT INTO CHEQUE (COD_CHE, COD_EMP, COD_CLI, COD_EMITENTE, COD_BANCO, COD_VENDA, EMISSAO_CHE, VENCTO_CHE, VALOR_CHE) "
            "SELECT COD_CHE + 1, COD_EMP, COD_CLI, COD_EMITENTE, COD_BANCO, COD_VENDA, EMISSAO_CHE - 5, VENCTO_CHE, 46 FROM CHEQUE");
        loja.executa("UPDATE CONTAS_RECEBER_ADM_CARTAO SET DATA_PAGAMENTO = VENCIMENTO WHERE PARCELA = 2");
        escreve([&](Transacao& t) { mudaDiaDosTitulos(t, loja.venda, dia, dia.addDays(-2)); });
        const auto dias = [&](const QString& colunas, const QString& tabela) {
            QStringList textos;
            for (const QString& coluna : colunas.split(' ')) textos << "DATE '2024-01-31' - " + coluna;
            return loja.lido("SELECT " + textos.join(", ") + " FROM " + tabela + " ORDER BY 1, 2 DESC");
        };
        QCOMPARE(dias("DATA_CTR VENCTO_CTR DTPAGTO_CTR", "CONTAS_RECEBER"), "2:2:2 2:-30: 2:-60:");
        QCOMPARE(dias("EMISSAO VENCIMENTO", "CONTAS_RECEBER_ADM_CARTAO"), "2:-28 2:-60 2:-88");
        QCOMPARE(dias("EMISSAO_CHE VENCTO_CHE", "CHEQUE"), "2:2 5:0");
    }

    void aContaFechadaNaoVolta() {
        Loja loja;
        const int conta = loja.valor("SELECT MAX(CODIGO) FROM CONTA_CLIENTE").inteiro();
        const auto aviso = [&](int status) {
            loja.executa(QString("UPDATE CONTA_CLIENTE SET STATUS = %1 WHERE CODIGO = %2").arg(status).arg(conta));
            return avisoDoCancelamento(loja.venda, VendaCancelada::SemTitulos);
        };
        loja.executa(QString("UPDATE VENDAS SET COD_CONTA = %1 WHERE COD_VEN = %2").arg(conta).arg(loja.venda));
        const QString fechada =
            QString("A conta da venda %1 continua fechada. Se ela ainda vai ser paga, venda os itens novamente no balcão.");
        enum { Aberta, Fechada, QuartoVendido = 4, EmEntrega };
        QCOMPARE(aviso(Aberta) + aviso(EmEntrega), "");
        QCOMPARE(aviso(Fechada), fechada.arg(loja.venda));
        for (int ordem = 1; ordem < 3; ++ordem)
            loja.executa(
                QString("INSERT INTO ADIANTAMENTO_CONTA_CLIENTE (CODIGO, ORDEM, VALOR) VALUES (%1, %2, %2 * 100)").arg(conta).arg(ordem));
        QCOMPARE(aviso(QuartoVendido), fechada.arg(loja.venda) + "\nJá recebidos antes: R$ 300,00.");
    }

    void oQueFoiRecebidoFica_data() {
        QTest::addColumn<QString>("recebimento"), QTest::addColumn<QString>("motivo"), QTest::addColumn<QString>("desfeito");
        const QString boleto =
            "INSERT INTO BOLETOS (COD_EMP, COD_CEDENTE, COD_CLI, COD_CTR, DATA_PAGAMENTO) "
            "SELECT 1, 1, 3, COD_CTR, CAST(%1 AS DATE) FROM CONTAS_RECEBER WHERE PARCELA_CTR = 3";
        QTest::newRow("parcela") << "UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = DATA_CTR, CODIGO_FORMA_PAGAMENTO = 1 WHERE PARCELA_CTR = 2"
                                 << "parcelas recebidas"
                                 << "UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = NULL, CODIGO_FORMA_PAGAMENTO = NULL WHERE PARCELA_CTR = 2";
        QTest::newRow("cheque") << "UPDATE CHEQUE SET PRIDEP_CHE = CURRENT_DATE"
                                << "cheques depositados ou repassados"
                                << "UPDATE CHEQUE SET PRIDEP_CHE = NULL";
        QTest::newRow("cheque pago") << "UPDATE CHEQUE SET PAGTODEV_CHE = CURRENT_DATE"
                                     << "cheques pagos"
                                     << "UPDATE CHEQUE SET PAGTODEV_CHE = NULL";
        QTest::newRow("cartao") << "UPDATE CONTAS_RECEBER_ADM_CARTAO SET DATA_PAGAMENTO = CURRENT_DATE WHERE PARCELA = 1"
                                << "cartões recebidos"
                                << "UPDATE CONTAS_RECEBER_ADM_CARTAO SET DATA_PAGAMENTO = NULL";
        QTest::newRow("boleto") << boleto.arg("NULL") << "boletos emitidos"
                                << "DELETE FROM BOLETOS";
        QTest::newRow("boleto pago") << boleto.arg("CURRENT_DATE") << "boletos pagos"
                                     << "DELETE FROM BOLETOS";
        QTest::newRow("devolucao") << "UPDATE CONTAS_RECEBER SET DEVOLUCAO_CTR = 7 WHERE PARCELA_CTR = 2"
                                   << "devoluções de mercadoria"
                                   << "UPDATE CONTAS_RECEBER SET DEVOLUCAO_CTR = 0 WHERE PARCELA_CTR = 2";
    }

    void oQueFoiRecebidoFica() {
        QFETCH(QString, recebimento);
        QFETCH(QString, motivo);
        QFETCH(QString, desfeito);
        Loja loja;
        loja.fechaVenda();
        loja.executa(recebimento);
        const auto exclui = [&] { escreve([&](Transacao& t) { excluiTitulosDaVenda(t, loja.venda); }); };
        QCOMPARE(erroDe(exclui), "A venda tem " + motivo);
        QCOMPARE(loja.cancela(), VendaCancelada::ComTitulos);
        QCOMPARE(loja.lido("SELECT CANCELADA_VEN FROM VENDAS WHERE COD_VEN = :V AND DATACANCELAMENTO IS NOT NULL"), "1");
        QCOMPARE(loja.titulos(), "3 1 3");
        QVERIFY(avisoDeTitulosMantidos(loja.venda).contains("mas tem " + motivo));

        loja.executa(desfeito);
        exclui();
        QCOMPARE(loja.titulos(), "0 0 0");
    }

    void lancamentosESaldos() {
        using L = LancamentoNaConta;
        Loja loja;
        loja.executa("DELETE FROM LANCAMENTOS_CONTAS_CORRENTE");
        escreve([](Transacao& t) {
            lancaNaConta(t, {2, dia, dia, 500, L::Credito, L::Conciliado, "DEPOSITO", 1, " ", {}, 9});
            lancaNaConta(t, {2, dia, dia.addDays(2), 200, L::Debito, L::Pendente, "ALUGUEL", 2, "D7", "850"});
            lancaNaConta(t, {2, dia, dia.addDays(5), 60, L::Credito, L::Conciliado, "DO DIA"});
            lancaNaConta(t, {1, dia, dia, 33, L::Credito, L::Conciliado, "OUTRA CONTA"});
            sessao().iEmp = 2;
            lancaNaConta(t, {2, dia, dia, 12.90_c, L::Debito, L::Conciliado, "TARIFA"});
        });
        const SaldoDaConta todas = saldoDaConta(2, dia.addDays(5)), primeira = saldoDaConta(2, dia.addDays(5), 1);
        QCOMPARE((std::vector{todas.total, todas.conciliado, primeira.total, primeira.conciliado}),
            (std::vector<Currency>{287.10_c, 487.10_c, 300, 500}));
        QCOMPARE(loja.lido("SELECT L.DOCUMENTO_LAN, L.NUM_CHEQUE_LAN, C.COD_CENTRO_CUSTO, C.VALOR FROM LANCAMENTOS_CONTAS_CORRENTE L "
                           "LEFT JOIN LANCAMENTOS_CENTRO_CUSTO C ON C.COD_LAN = L.COD_LAN WHERE L.VALOR_LAN > 100 ORDER BY L.COD_LAN"),
            "::9:500 D7:850::");
    }

    void aSegundaEstacaoERecusadaComTodoOLote() {
        Loja loja;
        loja.fechaVenda();
        const auto recebe = [&](const std::vector<int>& parcelas) {
            escreve([&](Transacao& t) {
                for (const int parcela : parcelas)
                    alteraSeComoListado(t, "CONTAS_RECEBER", {{"COD_VENDA", loja.venda}, {"PARCELA_CTR", parcela}},
                        {{"DTPAGTO_CTR", Valor()}}, {{"DTPAGTO_CTR", dia}});
            });
        };
        recebe({3});
        QVERIFY(erroDe([&] { recebe({2, 3}); }).contains("outra estação"));
        QCOMPARE(loja.lido("SELECT PARCELA_CTR FROM CONTAS_RECEBER WHERE DTPAGTO_CTR IS NULL"), "2");
    }
};

QTEST_GUILESS_MAIN(TesteDoDinheiro)
#include "test_dinheiro.moc"
