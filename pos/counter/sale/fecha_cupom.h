#pragma once

#include "pos/core/dm_pdv.h"

namespace pos {

PagamentoEfetuado pagamentoEm(int forma, const QString& descricao, Currency valor);  // under this register's index of the form
PagamentoEfetuado pagamentoEmDinheiro(Currency valor);

// Adds to the row of the same INDICE, which takes the description and card data, or appends one; then cTotalPago is TotalPagoCupom.
// A TEF payment always has a row of its own.
void RegistraPagamentoEfetuado(const PagamentoEfetuado& pagamento);
Currency TotalPagoCupom();

// Forgets those that the coupon has not been told of, so that they can be typed anew. Cash taken ahead and TEF payments stay.
void limpaPagamentos();

void SubtotalizaCupomSemECF();  // cDescontoVenda becomes cDescAcrescCupom; refused when it is above the total

struct OpcoesDoFechamento {
    bool trocoEmVale = false;
    // Further rows of the sale, in the transaction that writes the close down before the invoice leaves.
    // It runs again at each new try, so it must replace what it wrote.
    std::function<void(Transacao&)> junto = {};
};

// Closes DM.venda with its registered payments and cDescAcrescCupom: consumer, NFC-e unless DM.espelho(), total, payment rows with
// the change row, coupon. Afterwards DM.venda still describes the sale, with cTroco, for the printouts, until DM.novaVenda().
// False when the invoice was not issued: the cashier has been told why, and the sale is still open, as it is after a failure.
[[nodiscard]] bool FinalizaCupom(const OpcoesDoFechamento& opcoes = {});

}  // namespace pos
