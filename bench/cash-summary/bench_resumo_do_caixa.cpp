// The cash summary of a day of 200 sales: alone in its database, and behind a year of such days.
// Two databases alternate, so that both meet the same load.
#include <QApplication>
#include <QElapsedTimer>

#include "pos/counter/day/resumo_do_caixa.h"
#include "pos/testing/caixa_de_teste.h"

namespace {

// Fills one test database with the sales of today and another with those of today and the 365 days
// before, then times the summary of today on each by turns. The summary gets no connection as an
// argument, so each measurement first puts its shop's database in the session. Both must find the
// same amount in cash before their medians are compared, or a quick but wrong summary could pass.
constexpr int vendasPorDia = 200, medidas = 101;
constexpr double limite = 1.5;

// Every tenth sale is on credit, with a down payment. Each day has a supply and a withdrawal.
void vendeNosDias(int diasAtras) {
    // Both ends count: 0 days back gives one day of 200 sales, 365 gives 366 days and 73,200
    // sales. On each day N runs from 0 to 199, so 20 of the sales are on credit.
    sql(R"(EXECUTE BLOCK AS
        DECLARE DIA DATE; DECLARE N INTEGER; DECLARE V INTEGER;
        BEGIN
            DIA = CURRENT_DATE - )" +
        QString::number(diasAtras) + R"(;
            WHILE (DIA <= CURRENT_DATE) DO BEGIN
                N = 0;
                WHILE (N < )" +
        QString::number(vendasPorDia) + R"() DO BEGIN
                    INSERT INTO VENDAS (COD_EMP, COD_CAI, COD_CLI, COD_TPV, COD_USU, COD_VEND, DATA_VEN, DATA_HORA_VEN, TOTAL_VEN)
                        VALUES (1, 1, 2, 1, 1, 1, :DIA, :DIA, 30) RETURNING COD_VEN INTO V;
                    INSERT INTO VENDAS_FORMAS_PAGAMENTO (COD_VENDA, COD_FORMA, VALOR) VALUES (:V, IIF(MOD(:N, 10) = 0, 5, 1), 32);
                    INSERT INTO VENDAS_FORMAS_PAGAMENTO (COD_VENDA, COD_FORMA, VALOR) VALUES (:V, 6, 2);
                    IF (MOD(N, 10) = 0) THEN
                        INSERT INTO CONTAS_RECEBER (SEQUENCIA_CTR, CODIGO_CLASSIFICACAO, COD_CLI, COD_COB, COD_EMP, DATA_CTR, PARCELA_CTR,
                            VALOR_CTR, VENCTO_CTR, COD_VENDA, DTPAGTO_CTR) VALUES (1, 1, 2, 1, 1, :DIA, 1, 8, :DIA, :V, :DIA);
                    N = N + 1;
                END
                INSERT INTO SUPRIMENTOS_ECF (COD_EMP, COD_CAI, COD_USU, DATA_HORA, VALOR) VALUES (1, 1, 1, :DIA, 200);
                INSERT INTO SANGRIAS_ECF (COD_EMP, COD_CAI, COD_USU, DATA_HORA, VALOR) VALUES (1, 1, 1, :DIA, 150);
                DIA = DIA + 1;
            END
        END)");
}

struct Loja {
    std::shared_ptr<Banco> banco;
    std::vector<double> tempos = {};  // milliseconds
    Currency emCaixa = {};

    void mede() {
        // Outside the timed stretch, so that changing databases costs the summary nothing.
        sessao().banco = banco;
        QElapsedTimer decorrido;
        decorrido.start();
        emCaixa = pos::resumoDoCaixa(QDate::currentDate(), QDate::currentDate()).emCaixa;
        tempos.push_back(double(decorrido.nsecsElapsed()) / 1e6);
    }
    // Needs at least one measurement. It sorts the times in place, which loses their order but
    // lets it be called again. With 101 of them the middle one is index 50, a true median.
    double mediana() {
        std::ranges::sort(tempos);
        return tempos[tempos.size() / 2];
    }
};

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    CaixaDeTeste deUmDia;
    vendeNosDias(0);
    // Keeps its own share of this database before the second CaixaDeTeste is made.
    Loja nova{sessao().banco};
    CaixaDeTeste deUmAno;
    vendeNosDias(365);
    Loja antiga{sessao().banco};

    for (int i = 0; i < medidas; ++i) nova.mede(), antiga.mede();
    if (nova.emCaixa != antiga.emCaixa) return std::puts("The two summaries differ"), 1;
    const double razao = antiga.mediana() / nova.mediana();
    std::printf("cash summary with / without a year of sales, ms  %5.2f / %4.2f = %4.2f (limit %.1f)\n", antiga.mediana(), nova.mediana(),
        razao, limite);
    return razao <= limite ? 0 : 1;
}
