// Among 500,000 instalments, the receipt screen shows a customer in at most twice the time of its bare query.
#include <QApplication>
#include <cstdio>

#include "backoffice/receivables/receiving/UContasRecRec.h"
#include "bench/tempo.h"
#include "core/forms/testing/usuario.h"

namespace {

// One in 250 is of customer 3, and one in ten of those is open.
constexpr char parcelas[] = R"(EXECUTE BLOCK AS
        DECLARE N INTEGER = 0;
        DECLARE DIA DATE;
    BEGIN
        WHILE (N < 500000) DO BEGIN
            DIA = CURRENT_DATE - N / 250;
            INSERT INTO CONTAS_RECEBER (SEQUENCIA_CTR, PARCELA_CTR, COD_EMP, COD_CLI, COD_VENDA, DATA_CTR, VENCTO_CTR, VALOR_CTR, COD_COB,
                CODIGO_CLASSIFICACAO, DTPAGTO_CTR)
            VALUES (1, 1, 1, IIF(MOD(:N, 250) = 0, 3, 4 + MOD(:N, 8)), 1000 + :N, :DIA, :DIA + 30, 10 + MOD(:N, 97), 1, 1,
                IIF(MOD(:N / 250, 10) = 0, NULL, :DIA + 31));
            N = N + 1;
        END
    END)";

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    Usuario u;
    sql(parcelas);
    auto* tela = u.abre<TFrmContasRecRec>({{"COD_CLI", 3}});
    const double consulta = milissegundos([] { leTabela(receber::sqlDasAbertas({{"R.COD_CLI = 3"}})); }, 9);
    const double naTela = milissegundos([&] { tela->BtnOK.clica(); }, 9);
    const int linhas = tela->DBGAReceber.linhas().tamanho();
    std::printf(
        "%d open instalments: screen %.1f ms, query %.1f ms; ratio %.2f (limit 2.0)\n", linhas, naTela, consulta, naTela / consulta);
    return linhas == 201 && naTela <= 2 * consulta ? 0 : 1;
}
