#pragma once

#include <QString>

namespace livros {

// For a query that gives the period's condition on N.DATA_EMISSAO_NF: the items I, with their product P, of the company's notes in
// force, under the CFOPs that are marked for the summaries.
inline const QString itensDasNotasDoResumo =
    "FROM NOTA_FISCAL N JOIN SITUACAO_DAS_NOTAS V ON V.COD_NF = N.COD_NF AND V.EM_VIGOR AND N.COD_EMP + 0 = :CODEMP "
    "JOIN ITENS_NOTA_FISCAL I ON I.COD_NF = N.COD_NF JOIN CFOP C ON C.COD_CFO = I.COD_CFO + 0 AND C.SAIR_REL_RESUMO_ALIQ = 'S' "
    "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO + 0";

inline const QString liquidoDoItemDaNota = "I.QUANT * I.UNIT - CAST(COALESCE(I.DESCONTO, 0) AS NUMERIC(18,2))";

}  // namespace livros
