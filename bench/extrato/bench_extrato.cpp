// One month's statement of an account with 200,000 entries costs little more than its two bare queries.
#include <QApplication>
#include <cstdio>

#include "bench/tempo.h"
#include "core/forms/filtros.h"
#include "core/forms/testing/usuario.h"

// Gives account 1 a long history and times pressing OK on the statement form against the two
// queries that such a statement needs: the sums before the period and the entries within it. The
// form must also list exactly 3,000 entries, 30 days of 100 each, or the run fails however quick
// it was.
int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    Usuario u;
    // The integer division puts 100 entries on each day: N from 0 to 99 falls today, 199,999 falls
    // 1,999 days ago.
    sql(R"(EXECUTE BLOCK AS DECLARE N INTEGER = 0; BEGIN
        WHILE (N < 200000) DO BEGIN
            INSERT INTO LANCAMENTOS_CONTAS_CORRENTE (COD_CONTA, COD_DOC, COD_EMP, DATAEMI_LAN, DATAVENC_LAN, DC_LAN, HISTORICO_LAN, VALOR_LAN)
            VALUES (1, 1, 1, CURRENT_DATE - :N / 100, CURRENT_DATE - :N / 100, MOD(:N, 2), 'MOVIMENTO', MOD(:N, 997));
            N = N + 1;
        END END)");
    const double consultas = milissegundos(
        [] {
            leValor(
                "SELECT SUM(IIF(DC_LAN = 1, VALOR_LAN, -VALOR_LAN)), SUM(IIF(CONCILIADO_LAN = 0, IIF(DC_LAN = 1, VALOR_LAN, -VALOR_LAN), "
                "0)) "
                "FROM LANCAMENTOS_CONTAS_CORRENTE WHERE COD_CONTA = 1 AND DATAVENC_LAN < CURRENT_DATE - 29");
            leTabela(
                "SELECT * FROM LANCAMENTOS_CONTAS_CORRENTE WHERE COD_CONTA = 1 AND DATAVENC_LAN BETWEEN CURRENT_DATE - 29 AND CURRENT_DATE "
                "ORDER BY DATAVENC_LAN, COD_LAN");
        },
        5);

    TForm& extrato = *u.abre("TFrmExtratoCC");
    u.digita("1\n");
    // Both ends count, so 29 days back makes 30 days, as in the queries above.
    extrato.membros<TPeriodo>()[0]->inicio = QDate::currentDate().addDays(-29);
    const double naTela = milissegundos([&] { u.clica("OK"); }, 5);
    const int listados = extrato.membros<TDBGrid>()[0]->linhas().tamanho();
    std::printf(
        "statement of %d entries: %.1f ms against %.1f ms; ratio %.2f (limit 1.5)\n", listados, naTela, consultas, naTela / consultas);
    return listados == 3000 && naTela <= 1.5 * consultas ? 0 : 1;
}
