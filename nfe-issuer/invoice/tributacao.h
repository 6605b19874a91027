#pragma once

#include "core/tax/book-record/valores_da_operacao.h"
#include "nota_fiscal.h"

inline constexpr int interestadualDoImportado = 4;

// All that decides the taxes of an item besides its product.
struct Operacao {
    TipoDeNota tipo = TipoDeNota::Vendas;
    QString ufDaEmpresa = {}, ufDoDestinatario = {};
    bool contribuinte = false;
    int cfopDoCupom = 0;
    Currency interestadual = {};  // the rate between the two states; 0 without one

    bool noEstado() const { return ufDaEmpresa == ufDoDestinatario; }
    QString caso() const;  // how the product's columns end: "CONT_EST", "CF_FORA"...

    Currency maiorAliquota() const;               // 0 where nothing limits it
    Currency aliquotaDe(Currency doGrupo) const;  // what an item bears whose ICMS group has that rate

    friend bool operator==(const Operacao&, const Operacao&) = default;
};

// The item's codes and rates. `produto` is the PRODUTO row with UNIDADE and the ALIQUOTA_GRP and TIPO_GRP of the case's group;
// `doEstado` its ALIQUOTA_PRODUTO_ESTADO row for the party's state, or empty. COD_CFO is NULL where the clerk must choose it.
Linha tributacaoDoItem(const Linha& produto, const Linha& doEstado, const Operacao& operacao);

QString recusaDoCfop(int cfop, const Operacao& operacao);  // empty when its first digit fits
bool cfopServe(int cfop, const Operacao& operacao);        // also for the kind of note: a return wants a CFOP of return, the others none

char origemDaMercadoria(const Linha& item);  // by the CST's first digit, else by the product

Linha impostosDoItem(const Linha& item, RegraDosImpostos regra = RegraDosImpostos::DoEmissor);  // its bases and values

Currency liquidoDosItens(const std::vector<Linha>& itens);  // their value less their discounts

// Adds to each item's DESCONTO its share of a discount on them all, which is at most what they are worth.
void reparteDesconto(Currency desconto, std::vector<Linha>& itens);

// Taxes and freight share of every item, and the totals of the head.
void calculaNota(NotaEmMemoria& nota, RegraDosImpostos regra = RegraDosImpostos::DoEmissor);
