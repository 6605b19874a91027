#pragma once

#include "platform/base/tabela.h"

// What the templates of the receipts see. Shops edit those templates, so the column names stay as they are, whatever their spelling.
namespace pos {

Linha vendaParaImprimir(int venda);   // "VENDAS"; empty when the company has no such sale
Tabela itensParaImprimir(int venda);  // "ITENS", grouped where the company groups them
Tabela formasParaImprimir(int venda);

Linha contaParaImprimir(int conta);  // "CONTA"; empty when the company has no such account
Tabela itensDaContaParaImprimir(int conta);

}  // namespace pos
