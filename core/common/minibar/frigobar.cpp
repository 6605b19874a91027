#include "frigobar.h"

QString estoqueDoFrigobar(ContasDoQuarto contas, const QString& condicao, bool somenteConsumidos) {
    // A room has one open account, but years of closed ones: among all, the search begins with what was ordered since the restocking.
    // A guest who has changed his room takes his lines along, but what he drank is missing where he was.
    const QString pedidos = contas == ContasDoQuarto::Abertas ? R"(
        MESAS_ADICIONAIS Q JOIN CONTA_CLIENTE C ON C.COD_EMP = Q.COD_EMP AND C.CONTA = Q.COD AND C.STATUS IN (0, 4)
        JOIN ITENS_CONTA_CLIENTE L ON L.CODIGO = C.CODIGO + 0
        WHERE Q.COD_EMP = M.COD_EMP AND (Q.COD = M.COD OR C.CONTA_ORIGEM IS NOT NULL)
            AND COALESCE(NULLIF(L.CONTA_ORIGEM, 0), C.CONTA) = M.COD
            AND L.COD_PRO + 0 = I.COD_PRO AND L.PEDIDO_DATA_HORA + 0 > M.DATA_HORA_ABASTECIMENTO)"
                                                              : R"(
        ITENS_CONTA_CLIENTE L LEFT JOIN CONTA_CLIENTE C ON C.CODIGO = L.CODIGO
        WHERE C.COD_EMP + 0 = M.COD_EMP AND COALESCE(NULLIF(L.CONTA_ORIGEM, 0), C.CONTA) = M.COD
            AND L.COD_PRO = I.COD_PRO AND L.PEDIDO_DATA_HORA > M.DATA_HORA_ABASTECIMENTO)";
    const QString daConta = contas == ContasDoQuarto::Abertas ? "JOIN CONTA_CLIENTE C ON C.CODIGO = G.CODIGO AND C.STATUS IN (0, 4)" : "";
    return QString(R"(
        SELECT E.*, QTDE_ENTRADA - QTDE_SAIDA QTDE_ATUAL FROM (
            SELECT F.DESCRICAO DESC_FRIGOBAR, M.COD, M.DESCRICAO QUARTO, I.ORDEM, P.NOME_PRO DESC_PROD,
                COALESCE(I.QUANTIDADE, 0) QTDE_ENTRADA,
                (SELECT COALESCE(SUM(L.QUANT), 0) FROM %1 AND L.CANCELADO = 0) +
                (SELECT COALESCE(SUM(G.QUANT), 0) FROM CONSUMO_PAGO_A_PARTE G %4 WHERE G.COD_EMP = M.COD_EMP AND G.CONTA = M.COD
                    AND G.COD_PRO = I.COD_PRO AND G.PEDIDO_DATA_HORA > M.DATA_HORA_ABASTECIMENTO) QTDE_SAIDA
            FROM MESAS_ADICIONAIS M
            JOIN FRIGOBAR F ON F.COD_EMP = M.COD_EMP AND F.IDFRIGOBAR = M.IDFRIGOBAR
            JOIN ITENS_FRIGOBAR I ON I.COD_EMP = F.COD_EMP AND I.IDFRIGOBAR = F.IDFRIGOBAR
            JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO
            WHERE M.COD_EMP = :CODEMP AND %2) E
        WHERE %3 ORDER BY QUARTO, ORDEM)")
        .arg(pedidos, condicao, somenteConsumidos ? "QTDE_SAIDA > 0" : "TRUE", daConta);
}

// The number is stored as a text with leading zeros, so its field would take letters.
void TQuarto::prepara() {
    TUmOuTodos::prepara();
    static_cast<Edicao*>(controle())->entrada = Edicao::Digitos;
}
