// The recalculation of a shop of 10,000 products against one of 1,000, each product with five movements.
#include <QApplication>
#include <cstdio>

#include "backoffice/stock/base/testing/saldos.h"
#include "backoffice/stock/count/recalculo.h"
#include "bench/tempo.h"
#include "core/forms/testing/usuario.h"

namespace {

// Times the recalculation of one stock sector with 1,000 products and again with 10,000. Time in
// strict proportion would give a ratio of 10, so the limit leaves a fifth more. The balances are
// spoiled beforehand and checked afterwards, so a run that skipped its work stops the program.
constexpr double limite = 12;
constexpr int setor = 9;

// Each product gets entries of 1, 2, 3, 4 and 5 units, 15 in all. ORDEM stays unique: product 1001
// takes 10011 to 10015. The last UPDATE zeroes the balances, for the recalculation to restore.
constexpr char produtosComCompras[] = R"(
EXECUTE BLOCK AS
    DECLARE N INTEGER = 1001;
BEGIN
    INSERT INTO SETORES_ESTOQUE (CODIGO, DESCRICAO, COD_USU) VALUES (%2, 'MEDIDO', 1);
    WHILE (N <= 1000 + %1) DO BEGIN
        INSERT INTO PRODUTO (COD_PRO, CODIGO_BARRA_PRO, NOME_PRO, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_GRUPO, COD_LAB,
            ICMS_CF_EST, ICMS_CF_FORA, ICMS_CONT_EST, ICMS_CONT_FORA, CONTROLA_ESTOQUE_PRO, CODIGO_SETOR_ESTOQUE)
        SELECT :N, 7000000000000 + :N, NOME_PRO, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_GRUPO, COD_LAB, 23, 23, 23, 23, 'S', %2
        FROM PRODUTO WHERE COD_PRO = 1;
        INSERT INTO ITENS_ENTRADA (COD_ENT, ORDEM, COD_EMP, COD_PRO, CODIGO_LOCAL_ESTOQUE, QTD_PRO, VALOR_UNIT_PRO)
        SELECT 1, :N * 10 + COD_PRO, 1, :N, 1, COD_PRO, 1 FROM PRODUTO WHERE COD_PRO <= 5;
        N = N + 1;
    END
    UPDATE ESTOQUE SET ESTOQUE = 0 WHERE COD_PRO > 1000;
END)";

// Processor time; the engine runs in this process.
double segundosPara(int produtos) {
    Usuario u;
    u.banco.executa(QString(produtosComCompras).arg(produtos).arg(setor));
    const double segundos = segundosDe([] { estoque::recalculaEstoque(1, setor, [](int) {}); });
    if (saldoDe(1000 + produtos) != 15 || saldosDivergentes() != 0) qFatal("The balances are wrong.");
    return segundos;
}

}  // namespace

int main(int argc, char** argv) {
    QApplication aplicacao(argc, argv);
    const double mil = segundosPara(1000), dezMil = segundosPara(10000);
    std::printf("recalculation: 1,000 products in %.2f s, 10,000 in %.2f s; ratio %.1f (limit %.0f)\n", mil, dezMil, dezMil / mil, limite);
    return dezMil / mil <= limite ? 0 : 1;
}
