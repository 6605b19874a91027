#pragma once

#include "core/common/money/titulos.h"
#include "pos/core/venda_aberta.h"

// What the open sale leaves to be collected: instalments, cheques and card receivables.
namespace pos {

// At the counter a down payment of all is one open instalment, and one of 0,00 takes no number of its own.
// A plan without instalments fails: the amount would be owed by nobody.
std::vector<Parcela> parcelasDoCaixa(Currency total, PlanoDeVenda plano, QDate hoje);

void gravaParcelaDoCaixa(
    Transacao& t, const VendaAberta& venda, int cliente, const Parcela& parcela, const Cobranca& cobranca, int sequencia = 1);
bool ehEntrada(const Linha& parcela);  // the down payment, also one that was put off

void DeleteParcelas(Transacao& t, int venda);
void excluiCheques(Transacao& t, int venda);
void excluiCartoes(Transacao& t, int venda);
Currency lancadoEmCartoes(const VendaAberta& venda);
bool temParcelas(const VendaAberta& venda);  // in the name of its present client

// Instalments and cheques that came with a sale file, in place of those the sale has.
void ProcessaVendaTxt(Transacao& t, const VendaAberta& venda);

void AtualizaClienteVenda(Transacao& t, int venda, int cliente);

}  // namespace pos
