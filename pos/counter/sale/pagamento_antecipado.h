#pragma once

#include "pos/core/dm_pdv.h"

// Cash that is taken for DM.venda before its close. It is stored at once, with the discount that it was taken on, as the sale's one
// ANTECIPADO row of VENDAS_FORMAS_PENDENTES. That row is no part of a stored close, whose own rows count the money again.
namespace pos {

void registraAntecipado(Currency valor, Currency trocoEntregue = {});
void retomaAntecipado(const Linha& gravada);  // into the sale that is resumed from this row of VENDAS

// What the question begins with that ends a sale or an account without payment; empty for nothing to give back.
QString pedidoDeDevolucao(Currency valor);

void defineDesconto(Currency desconto);  // cDescontoVenda; stored too, once such money has been taken

}  // namespace pos
