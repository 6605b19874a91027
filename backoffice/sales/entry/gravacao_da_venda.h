#pragma once

#include "backoffice/sales/printing/venda_gravada.h"

namespace vendas {

bool normal(const Linha& venda);                // neither consigned nor of the sales force
QString recusaDaAlteracao(const Linha& venda);  // of a `vendaGravada` that is cancelled or has a fiscal document
Linha travaVenda(Transacao& t, int venda);      // holds its row, refuses likewise, and gives `vendaGravada`

// The closing offers only what fits; another station may have changed the head since it opened.
void exigePagamentosAceitos(const Linha& venda, const Tabela& pagamentos);

// A closed sale that changes is an open one again: it loses total, payments and debts. Its cheques and cards stay, unless it is now
// consigned. Gives what it was paid with; nothing when it was not closed.
std::optional<Tabela> reabreVenda(Transacao& t, int venda);

// The sum of the stored cheques ("CH") or card receivables ("CA") that closing the sale with these payments would delete.
Currency titulosQueSaem(int venda, const Tabela& pagamentos, const QString& tipo);

// Whether the instalments add up to what is still to be paid, and are those of the sale's type or others that somebody agreed on.
enum class ParcelasGravadas { DeOutroValor, DoTipo, Combinadas };
ParcelasGravadas parcelasGravadas(int venda, const Tabela& pagamentos);

// `subTotal` is what the user saw: a sale whose lines add up to something else is refused. `comParcelas` keeps its instalments.
void fechaVenda(Transacao& t, int venda, Currency subTotal, Currency desconto, const Tabela& pagamentos, bool comParcelas);

// The lines of `antigo` go to `novo`, and the commissions of both, while not paid, are to be generated anew. Another seller keeps his.
void trocaVendedor(Transacao& t, const Valor& venda, const Valor& antigo, const Valor& novo);

// The sale's cheques and cards become those of `novo`. A cheque that somebody else issued keeps its issuer.
void trocaCliente(Transacao& t, const Valor& venda, const Valor& novo);

// The date of a sale that a service order became on that day, and that was never closed. Invalid for any other, and for a date typed since.
QDate diaDaOrdemPorFechar(int venda);
void passaOrdemParaHoje(Transacao& t, int venda);  // unless another station has closed it

Tabela parcelasDaVenda(int venda);
Currency descontoPrometido(int venda);  // on the paper of the pre-sale or service order that it came from

// Copies the lines into a VENDAS row that has none, and marks the pre-sale as sold.
void importaPreVenda(Transacao& t, int preVenda, const Linha& venda);

}  // namespace vendas
