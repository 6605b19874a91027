#pragma once

#include "nota_do_fornecedor.h"

// What the registries lack for an invoice to be saved, and the actions that supply it. Each action is a transaction.
namespace estoque {

// Fills COD_FOR and each item's product and factor. Gives what was not found: COD, TABELA, PROBLEMA, ACAO, COD_SEQ.
Tabela procuraProblemas(NotaDoFornecedor& nota);

// By the barcode, then by the supplier's code; a product that the item already has stays when neither finds one. False without any.
bool achaProduto(NotaDoFornecedor& nota, int indice);

void usaProduto(NotaDoFornecedor& nota, int indice, int produto);  // with the factor that it has now

void cadastraFornecedor(NotaDoFornecedor& nota);
void cadastraProduto(NotaDoFornecedor& nota, int indice);

// From now on the supplier's line means this product, and so does whatever comes under its code while that stands for nothing else. A
// barcode of our registry holds over that code: an item that has one cannot be associated.
void exigeAssociavel(const NotaDoFornecedor& nota, int indice);
void associaProduto(NotaDoFornecedor& nota, int indice, int produto);

}  // namespace estoque
