#pragma once

#include "core/session/sessao.h"
#include "platform/database/escrita_em_massa.h"

// So many copies of product 1, with the codes from 1001 on; gives their COD_PRO.
inline std::vector<Linha> copiaOProduto(int vezes) {
    constexpr char copia[] =
        "INSERT INTO PRODUTO (COD_PRO, CODIGO_BARRA_PRO, NOME_PRO, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_LAB, ICMS_CF_EST, ICMS_CF_FORA, "
        "ICMS_CONT_EST, ICMS_CONT_FORA) SELECT :COD_PRO, 7000000000000 + :COD_PRO, NOME_PRO, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_LAB, "
        "ICMS_CF_EST, ICMS_CF_FORA, ICMS_CONT_EST, ICMS_CONT_FORA FROM PRODUTO WHERE COD_PRO = 1";
    std::vector<Linha> produtos;
    for (int i = 1; i <= vezes; ++i) produtos.push_back({{"COD_PRO", 1000 + i}});
    escreve([&](Transacao& t) {
        EscritaEmMassa copias(t, "PRODUTO", copia);
        for (const Linha& produto : produtos) copias.poe(produto);
        copias.termina();
    });
    return produtos;
}
