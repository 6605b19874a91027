#include <atomic>
#include <barrier>
#include <future>

#include "casos_em_sql.h"

namespace {

constexpr int estacoes = 8;

// Eight connections start each round together and commit it; gives the texts of their failures.
QStringList emParalelo(const Conexao& conexao, int rodadas, const std::function<void(Transacao&, int rodada)>& trabalho) {
    std::barrier largada(estacoes);
    const auto estacao = [&] {
        Banco banco(conexao);
        QStringList falhas;
        for (int rodada = 0; rodada < rodadas; ++rodada) {
            largada.arrive_and_wait();
            try {
                Transacao t(banco, Transacao::Espera);
                trabalho(t, rodada);
                t.confirma();
            } catch (const ErroBanco& erro) {
                falhas << (erro.tipo == ErroBanco::Recusa ? erro.texto() : erro.motor);
            }
        }
        return falhas;
    };
    std::vector<std::future<QStringList>> andamentos;
    for (int i = 0; i < estacoes; ++i) andamentos.push_back(std::async(std::launch::async, estacao));
    QStringList falhas;
    for (auto& andamento : andamentos) falhas << andamento.get();
    return falhas;
}

}  // namespace

class TestEsquemaEstacoes : public QObject {
    Q_OBJECT
    BancoDeTeste loja;

private slots:
    // Company 2 has no balances yet: each product's row is created under contention, then changed under contention.
    void nenhumSaldoSePerde() {
        const auto vende = [](Transacao& t, int rodada) {
            const Valor venda = t.valor(
                "SELECT CODVEN FROM SP_INICIA_VENDA('2020-03-01', 2, 1, '2020-03-01', 1, 0, 1, 1, 1, '2D', NULL, NULL, 0, 0, 0, 'N')");
            t.procedimento("SP_GRAVA_ITEM_VENDA", {venda, 1 + rodada / 2, 1, 0, 2, 1, 1, "N", 1, 0, 0});
        };
        QCOMPARE(emParalelo(loja.conexao, 10, vende), QStringList());
        QCOMPARE(emTexto(loja.consulta("SELECT COUNT(*), MIN(ESTOQUE), MAX(ESTOQUE) FROM ESTOQUE WHERE COD_EMP = 2")), "5|-16|-16");
    }

    void recalcularEnquantoSeVende() {
        std::atomic<int> ordem = 100;
        const auto vendeOuRecalcula = [&](Transacao& t, int) {
            if (const int minha = ++ordem; minha % 2)
                t.procedimento("SP_GRAVA_ITEM_VENDA", {2, 40, minha, 0, 1, 1, 1, "N", 1, 0, 0});
            else
                t.executa("EXECUTE PROCEDURE SP_RECALCULA_ESTOQUE(1, 40, 1, NULL)");
        };
        const QString saldo = "SELECT ESTOQUE FROM ESTOQUE WHERE COD_PRO = 40 AND COD_EMP = 1";
        const Currency antes = loja.valor(saldo).moeda();
        QCOMPARE(emParalelo(loja.conexao, 10, vendeOuRecalcula), QStringList());
        QCOMPARE(loja.valor(saldo).moeda(), antes - 40);
    }

    // Each round buys another product, on eight days at once and in any order.
    void aUltimaCompraDaOCusto() {
        std::atomic<int> dia = 0;
        const auto compra = [&](Transacao& t, int rodada) {
            const int meu = ++dia;
            const Linha entrada =
                t.insere("ENTRADAS", {{"COD_EMP", 2}, {"COD_FOR", 2}, {"CODIGO_ES", 1}, {"CODIFICACAO_FISCAL", "55"}, {"TIPO_ENT", "V"},
                                         {"DATAEMI_ENT", QDate(2020, 3, 1)}, {"DATAENT_ENT", QDate(2020, 3, 1).addDays(meu * 37 % 101)}});
            t.insere("ITENS_ENTRADA", Linha(entrada).junta({{"ORDEM", 1}, {"COD_EMP", 2}, {"COD_PRO", 10 + rodada}, {"QTD_PRO", 1},
                                          {"CODIGO_LOCAL_ESTOQUE", 1}, {"VALOR_UNIT_PRO", 1}, {"CUSTO", meu}}));
        };
        QCOMPARE(emParalelo(loja.conexao, 10, compra), QStringList());
        QCOMPARE(emTexto(loja.consulta("SELECT P.COD_PRO, P.PRECO_CUSTO, C.CUSTO FROM PRODUTO P LEFT JOIN COMPRA_DO_CUSTO(P.COD_PRO, "
                                       "CURRENT_DATE) C ON TRUE WHERE P.COD_PRO BETWEEN 10 AND 19 AND P.PRECO_CUSTO <> C.CUSTO")),
            "");
    }

    // The lines of every other entry are in the opposite order.
    void entradasCorrigidasAoMesmoTempo() {
        loja.executa(R"(EXECUTE BLOCK AS DECLARE N INTEGER = 0; BEGIN
            WHILE (N < 8) DO BEGIN
                INSERT INTO ENTRADAS (COD_ENT, COD_EMP, COD_FOR, CODIGO_ES, CODIFICACAO_FISCAL, TIPO_ENT, DATAEMI_ENT, DATAENT_ENT)
                VALUES (900 + :N, 2, 2, 1, '55', 'V', '2021-03-01', '2021-03-01');
                INSERT INTO ITENS_ENTRADA (COD_ENT, ORDEM, COD_EMP, COD_PRO, CODIGO_LOCAL_ESTOQUE, QTD_PRO, VALOR_UNIT_PRO, CUSTO)
                SELECT 900 + :N, IIF(MOD(:N, 2) = 0, COD_PRO, 50 - COD_PRO), 2, COD_PRO, 1, 1, 1, 1 + :N FROM PRODUTO WHERE COD_PRO BETWEEN 1 AND 40
                ORDER BY 2;
                N = N + 1;
            END
        END)");
        std::atomic<int> vez = 0;
        const auto corrige = [&](Transacao& t, int rodada) {
            const int entrada = 900 + vez++ % estacoes;
            t.altera("ENTRADAS", {{"DATAENT_ENT", QDate(2021, 3, 2).addDays((entrada + rodada) * 3 % 8)}}, {{"COD_ENT", entrada}});
        };
        QCOMPARE(emParalelo(loja.conexao, 3, corrige), QStringList());
        loja.executa("DELETE FROM ENTRADAS WHERE COD_ENT >= 900");
    }

    void numerosSemFalhaNemRepeticao_data() {
        QTest::addColumn<QString>("tira");
        QTest::addColumn<QString>("tirados");
        QTest::newRow("invoices")
            << R"(EXECUTE PROCEDURE SP_INSERT_NOTA_FISCAL(1, 5, '2020-03-01', NULL, NULL, 1, 0, '1', NULL, 'C', 1, '1', '55',
                                        0, NULL, NULL, NULL, 0, 0, 0, NULL))"
            << "SELECT NUMERO_NOTA_NF N FROM NOTA_FISCAL";
        QTest::newRow("boletos") << "INSERT INTO BOLETOS (COD_EMP, COD_CEDENTE, COD_CLI) VALUES (1, 1, 2)"
                                 << "SELECT CAST(NOSSO_NUMERO AS INTEGER) N FROM BOLETOS";
        QTest::newRow("remittances") << R"(INSERT INTO REMESSAS (COD, COD_EMP, COD_CEDENTE, DATA_REMESSA, STATUS)
                                           SELECT NUMERO_REMESSAA, 1, 1, '2020-03-01', 'ABERTA' FROM PEGA_REMESSA(1))"
                                     << "SELECT COD N FROM REMESSAS";
    }
    void numerosSemFalhaNemRepeticao() {
        QFETCH(QString, tira);
        QFETCH(QString, tirados);
        loja.executa("DELETE FROM NOTA_FISCAL");
        QCOMPARE(emParalelo(loja.conexao, 5, [&](Transacao& t, int) { t.linha(tira); }), QStringList());
        QCOMPARE(emTexto(loja.consulta("SELECT COUNT(DISTINCT N), MIN(N), MAX(N) FROM (" + tirados + ")")), "40|1|40");
    }

    void quemNaoEsperaNaoPulaNumero() {
        const QString nota =
            R"(SELECT NUMERONF FROM SP_INSERT_NOTA_FISCAL(1, 5, '2020-03-01', NULL, NULL, 1, 0, '1', NULL, 'C', 1, '9', '55',
                                0, NULL, NULL, NULL, 0, 0, 0, NULL))";
        Transacao primeira(loja.banco), segunda(loja.banco);
        QCOMPARE(respostas(primeira, nota), "1");
        QVERIFY(respostas(segunda, nota).startsWith("! Outra estação"));
        primeira.desfaz();
        QCOMPARE(respostas(segunda, nota), "1");
    }

    void soUmaConsegue_data() {
        colunasDosCasos();
        const QString abre = "EXECUTE PROCEDURE SP_INSERT_CONTA_CLIENTE('2020-03-01', '10:00', %1, 2, 1)";
        caso("a known table", abre.arg(1), "Já existe uma conta aberta");
        caso("a new table", abre.arg(77), "Já existe uma conta aberta");
        caso("the cash day", "EXECUTE PROCEDURE ABRE_CAIXA(1, 10, '2020-03-01')", "O caixa deste dia já foi aberto");
    }
    void soUmaConsegue() {
        QFETCH(QString, comandos);
        QFETCH(QString, esperado);
        QCOMPARE(emParalelo(loja.conexao, 1, [&](Transacao& t, int) { t.linha(comandos); }), QStringList(estacoes - 1, esperado));
    }
};

QTEST_GUILESS_MAIN(TestEsquemaEstacoes)
#include "test_esquema_estacoes.moc"
