#pragma once

#include "dmpdv.h"

// The rows of a counter sale. The open sale goes through vendaemcurso.h, which keeps the coupon in step with them.
namespace pos {

struct CabecalhoDaVenda {
    int COO = 0, CCF = 0, CER = 0;
    int cliente = 0, vendedor = 0, tipoDeVenda = 0;
    bool cancelada = false;
};

int GravaVenda(const CabecalhoDaVenda& cabecalho);  // its code
void GravaItemVenda(Transacao& t, int venda, int vendedor, const ItemVendido& item);

// Consumer, client, sale type and discount. The total is written last of all, by the close: it says that the sale is finished.
void GravaConsumidorVenda(Transacao& t, const VendaAberta& venda);
void AtualizaDadosVenda(Transacao& t, int venda, Currency total, Currency troco);

// Takes out the row of an item that was reported as not recorded, should the server have kept it after all.
void descartaItemIncerto(Transacao& t, const VendaAberta& venda);

// The amount of a discount that was typed as a percentage: four decimals, not cents.
inline Currency descontoPercentual(Currency quantidade, Currency preco, Currency percentual) {
    return quantidade * preco * percentual / 100;
}

}  // namespace pos
