#pragma once

#include "core/forms/testing/usuario.h"

// Each with three items and a payment, a hundred a day, going back from that many days ago.
inline void vende(int quantas, int diasAtras) {
    sql(QString(R"(EXECUTE BLOCK AS
            DECLARE N INTEGER = 0;
            DECLARE V INTEGER;
            DECLARE DIA DATE;
        BEGIN
            WHILE (N < %1) DO BEGIN
                DIA = CURRENT_DATE - %2 - N / 100;
                INSERT INTO VENDAS (COD_EMP, COD_CAI, COD_CLI, COD_TPV, COD_USU, COD_VEND, DATA_VEN, DATA_HORA_VEN, TOTAL_VEN)
                VALUES (1, 1, 1, 1, 1, 1, :DIA, :DIA, 30) RETURNING COD_VEN INTO V;
                INSERT INTO ITENS_VENDA (COD_VEN, ORDEM, COD_EMP, COD_PRO, QUANT, VALOR)
                SELECT :V, COD_PRO, 1, COD_PRO, 1, 10 FROM PRODUTO WHERE COD_PRO <= 3;
                INSERT INTO VENDAS_FORMAS_PAGAMENTO (COD_VENDA, COD_FORMA, VALOR) VALUES (:V, 1, 30);
                N = N + 1;
            END
        END)")
            .arg(quantas)
            .arg(diasAtras));
}
