#include "recalculo.h"

#include <limits>

#include "core/session/sessao.h"

namespace estoque {

namespace {

// A failure ends the call after what it has done; the next one begins with the product that failed, and tells.
constexpr char recalculaOsProximos[] = R"(
    EXECUTE BLOCK (SETOR INTEGER = :SETOR, EMPRESA INTEGER = :EMPRESA, LOCAL INTEGER = :LOCAL, FEITO INTEGER = :FEITO)
    RETURNS (ULTIMO INTEGER) AS
        DECLARE INICIO DATE;
        DECLARE PRODUTO INTEGER;
    BEGIN
        SELECT DATA_INICIO_ESTOQUE FROM SETORES_ESTOQUE WHERE CODIGO = :SETOR INTO INICIO;
        FOR SELECT FIRST 200 COD_PRO FROM PRODUTO WHERE CODIGO_SETOR_ESTOQUE + 0 = :SETOR AND COD_PRO > :FEITO ORDER BY COD_PRO
            INTO PRODUTO DO
        BEGIN
            IN AUTONOMOUS TRANSACTION DO EXECUTE PROCEDURE SP_RECALCULA_ESTOQUE(EMPRESA, PRODUTO, LOCAL, INICIO);
            ULTIMO = PRODUTO;
        END
        SUSPEND;
        WHEN ANY DO
        BEGIN
            IF (ULTIMO IS NULL) THEN EXCEPTION;
            SUSPEND;
        END
    END)";

}  // namespace

int produtosComPassado(int local, int setor) {
    return leValor(
        "SELECT COUNT(*) FROM SETORES_ESTOQUE S JOIN PRODUTO P ON P.CODIGO_SETOR_ESTOQUE = S.CODIGO WHERE S.CODIGO = :SETOR "
        "AND EXISTS (SELECT 1 FROM MOVIMENTOS_DO_PRODUTO M WHERE M.COD_PRO = P.COD_PRO AND M.COD_EMP = :CODEMP "
        "AND M.CODIGO_LOCAL_ESTOQUE = :LOCAL AND M.DATA < S.DATA_INICIO_ESTOQUE)",
        {{"SETOR", setor}, {"LOCAL", local}})
        .inteiro();
}

void recalculaEstoque(int local, int setor, const std::function<void(int produto)>& depoisDe) {
    Linha proximos{{"SETOR", setor}, {"EMPRESA", sessao().iEmp}, {"LOCAL", local}, {"FEITO", std::numeric_limits<int>::min()}};
    for (;;) {
        Valor ultimo;
        escreve([&](Transacao& t) { ultimo = t.valor(recalculaOsProximos, proximos); });
        if (ultimo.nulo()) return;
        depoisDe(ultimo.inteiro());
        proximos.poe("FEITO", ultimo);
    }
}

}  // namespace estoque
