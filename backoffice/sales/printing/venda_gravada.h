#pragma once

#include "platform/database/banco.h"

namespace vendas {

// The VENDAS row with NOME_VEND, every column of its type, the customer's TIPO_CREDITO_CLI and DESCONTO_CON, ABERTA until it is closed
// and again while it is altered, and NO_CAIXA while a register has it unfinished. An unknown sale refuses.
Linha vendaGravada(Transacao& t, int venda);
Linha vendaGravada(int venda);

// Every ITENS_VENDA column, the product's names, barcode and tax codes, the unit as DESCRICAO, TOTAL before the line's discount and
// CALC_TOTAL after it. It has no WHERE.
extern const char consultaDosItens[];

// In ORDEM order, the cancelled lines too.
Tabela itensDaVenda(Transacao& t, int venda);
Tabela itensDaVenda(int venda);
Tabela itensValidos(const Tabela& itens);

struct TotaisDaVenda {
    Currency bruto, desconto, liquido;
};
TotaisDaVenda totaisDaVenda(const Tabela& itens);  // of the valid lines: exact sums, each rounded to cents once

// What its lines cost before the closing discount. A closed sale keeps what it charged: the till rounds each line, the office their sum.
Currency mercadoriasDaVenda(const Linha& venda, const Tabela& itens);

// CODIGO, DESCRICAO, TIPO and VALOR as they were paid, by CODIGO. The change is the row of type "TR" or "TV".
Tabela pagamentosDaVenda(Transacao& t, int venda);
Tabela pagamentosDaVenda(int venda);
bool ehTroco(const Linha& pagamento);

// Why a `vendaGravada` may be neither changed nor deleted: it has a coupon, an NFC-e or an invoice, or a register is selling it.
// Empty when it may.
QString recusaFiscal(const Linha& venda);

// A barcode that was read into an amount: a million or more above what is expected. Empty for any other.
QString recusaDoValor(Currency valor, Currency esperado = 0);

}  // namespace vendas
