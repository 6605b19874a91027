#pragma once

#include "nfe-issuer/invoice/nota_fiscal.h"
#include "platform/database/banco.h"

// A real case of taxation: ten units at 100,00 of one product, from company 1 (Espírito Santo) of the demonstration shop.
struct CasoDeTributacao {
    const char* nome = "";
    Linha cabecalho = {};  // party and kind, over a cash sale to a final consumer
    Linha produto = {};    // PRODUTO columns, over goods taxed at 17 % inside the state and 12 % outside
    Linha esperado = {};   // ITENS_NOTA_FISCAL columns, and VALOR_TOTAL_NF
    bool simplesNacional = false;
    Linha doEstado = {};  // the product's ALIQUOTA_PRODUTO_ESTADO row
    int cfop = 0;         // typed by the clerk
    RegraDosImpostos regra = RegraDosImpostos::DoEmissor;
    Currency desconto = {};
};

const std::vector<CasoDeTributacao>& casosDeTributacao();

// Gives the company its regime and the product its taxes, and stores the note, ready to be sent. Gives its COD_NF.
// Cases may share a database, one after the other: send each before storing the next.
int gravaCasoDeTributacao(Banco& demonstracao, const CasoDeTributacao& caso);

inline constexpr char chaveDaNotaDevolvida[] = "35240133444555000181550010000012341000012349";
