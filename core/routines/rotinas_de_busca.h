#pragma once

#include "platform/base/valor.h"

// One-value reads, each in a transaction of its own. No row gives the empty text or 0; a failure is an exception.
Currency BuscaEstoqueProduto(int produto, int empresa);  // over all its locations
int CodigoBarraProduto(const QString& barra);
int CodigoBarraEmbalagem(const QString& barra);

// SQL for the COD_PRO of the product whose barcode a scanner read as :T; NULL when there is none. The barcode on a clothing label is the
// product's code, filled with zeros. So a text that neither a product nor a packaging has is tried without its leading zeros: as a
// barcode, and then as the code.
QString produtoDaBarra(const QString& lida);

int BuscaFormaPagamento(const QString& tipo);
bool MovimentoMesmoUF(const QString& uf);  // as the current company

// Fills the table from "SCRIPTS\cest_tab.sql" while it is empty.
void VerificarTabelaCEST();
