#pragma once

#include "valor.h"

// One-value reads, each in a transaction of its own. No row gives the empty text or 0; a failure is an exception.
// Names of tables and columns come from the code, never from what was typed. The next code of a table: `Prxcod` in sessao.h.
QString RetornaStringTabela(const QString& campo, const QString& tabela, const QString& chave, int valorDaChave);
int RetornaIntegerTabela(const QString& campo, const QString& tabela, const QString& chave, int valorDaChave);
Currency RetornaCurrencyTabela(const QString& campo, const QString& tabela, const QString& chave, int valorDaChave);

Currency BuscaEstoqueProduto(int produto, int empresa);  // over all its locations
int CodigoBarraProduto(const QString& barra);
int CodigoBarraEmbalagem(const QString& barra);
int BuscaFormaPagamento(const QString& tipo);
bool MovimentoMesmoUF(const QString& uf);  // as the current company

// Fills the table from "SCRIPTS\cest_tab.sql" while it is empty.
void VerificarTabelaCEST();
