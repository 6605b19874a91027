#pragma once

#include "pos/core/dm_pdv.h"

// The rows of a counter sale. The open sale goes through venda_em_curso.h, which keeps the coupon in step with them.
namespace pos {

struct CabecalhoDaVenda {
    int COO = 0, CCF = 0, CER = 0;
    int cliente = 0, vendedor = 0, tipoDeVenda = 0;
    bool cancelada = false;
};

int GravaVenda(const CabecalhoDaVenda& cabecalho);  // its code
int GravaVenda(Transacao& t, const CabecalhoDaVenda& cabecalho);
void GravaItemVenda(Transacao& t, int venda, int vendedor, const ItemVendido& item, bool vendaCancelada = false);

// The lines of a sale or a document, cancelled ones too, with this register's tax indexes.
std::vector<ItemVendido> itensGravados(const QString& tabela, const QString& chave, int codigo);

Linha vendaInacabada();  // the row of the sale that this register left unfinished, or the empty one

Linha consumidorDaVenda(const VendaAberta& venda);  // the columns of consumer, client and sale type
void GravaConsumidorVenda(Transacao& t, const VendaAberta& venda);

// A sale that was begun on another date belongs to that of its payment and its invoice, or to that of its coupon.
void trazVendaParaHoje(Transacao& t, int venda);

// Written last of all, by the close: the total says that the sale is finished.
void AtualizaDadosVenda(Transacao& t, int venda, Currency total, Currency troco);

// Locks the open sale's row, as whatever writes to it does first. Gives a reason when another station has meanwhile closed, invoiced
// or cancelled it, or has taken this register: then nothing more may be written.
QString recusaDaVendaAberta(Transacao& t, const VendaAberta& venda);
void exigeVendaAberta(Transacao& t, const VendaAberta& venda);

// Takes out the row of an item that was reported as not recorded, should the server have kept it after all.
void descartaItemIncerto(Transacao& t, const VendaAberta& venda);

// The amount of a discount that was typed as a percentage: four decimals, not cents.
inline Currency descontoPercentual(Currency quantidade, Currency preco, Currency percentual) {
    return quantidade * preco * percentual / 100;
}

}  // namespace pos
