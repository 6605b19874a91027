#pragma once

#include "parcelas.h"
#include "platform/database/banco.h"
#include "pos/core/venda_aberta.h"

// What a sale leaves to be collected: instalments, cheques and card receivables.
namespace pos {

struct Cobranca {
    int cliente = 0, tipoDeCobranca = 1, classificacao = 1, sequencia = 1;
};
void gravaParcela(Transacao& t, const VendaAberta& venda, const Parcela& parcela, const Cobranca& cobranca);
void gravaCheque(Transacao& t, const VendaAberta& venda, Linha cheque);  // adds its code, sale, register and user

void DeleteParcelas(Transacao& t, int venda);
void excluiCheques(Transacao& t, int venda);
void excluiCartoes(Transacao& t, int venda);
bool temParcelas(const VendaAberta& venda);  // in the name of its present client

// Instalments and cheques that came with a sale file, in place of those the sale has.
void ProcessaVendaTxt(Transacao& t, const VendaAberta& venda, bool pagaAPrazo);

void AtualizaClienteVenda(Transacao& t, int venda, int cliente);

}  // namespace pos
