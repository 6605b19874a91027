#pragma once

#include "diarias.h"
#include "platform/base/tabela.h"

// A room's bill: before it is paid, right after, and as a second copy. `conta` is CONTA_CLIENTE.CODIGO.
namespace pos {

struct ContaDoQuarto {
    Linha dados;   // the account, with QUARTO, its daily-rate product, HORARIO and its client
    Tabela itens;  // what was consumed: ORDEM, DESC_CUPOM, QUANT, VALOR, TOTAL
    Momento saida;
    Diarias diarias;
    int cortesia = 0;
    Currency totalDiarias = {}, adiantamentos = {};
    Currency desconto = {};  // given at the counter; negative when the sale came to more than its lines

    int cobradas() const { return diarias.quantas - cortesia; }
    Currency consumo() const { return itens.soma("TOTAL"); }
    Currency subtotal() const { return totalDiarias + consumo(); }
    Currency aPagar() const { return subtotal() - desconto - adiantamentos; }
    void cobra(int dias, int deCortesia);  // at the account's daily rate
};

// For a guest who leaves now, by the server's clock, without courtesy.
ContaDoQuarto leContaDoQuarto(int conta);

void visualizaFechamento(const ContaDoQuarto& conta);

// Both from the sale that closed the room; they refuse one that was not sold.
void ImprimeFechamentoHotel(int conta);
void segundaViaDoFechamento(int conta);

}  // namespace pos
