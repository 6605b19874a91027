#pragma once

#include "platform/base/valor.h"

// One-value reads, each in a transaction of its own. No row gives the empty text or 0; a failure is an exception.
Currency BuscaEstoqueProduto(int produto, int empresa);  // over all its locations
int CodigoBarraProduto(const QString& barra);
int CodigoBarraEmbalagem(const QString& barra);
int BuscaFormaPagamento(const QString& tipo);
bool MovimentoMesmoUF(const QString& uf);  // as the current company

// Fills the table from "SCRIPTS\cest_tab.sql" while it is empty.
void VerificarTabelaCEST();
