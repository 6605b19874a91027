#pragma once

#include "platform/base/valor.h"

// One-value reads, each in a transaction of its own. No row gives the empty text or 0; a failure is an exception.
Currency BuscaEstoqueProduto(int produto, int empresa);  // over all its locations
int CodigoBarraProduto(const QString& barra);
int CodigoBarraEmbalagem(const QString& barra);
int BuscaFormaPagamento(const QString& tipo);
bool MovimentoMesmoUF(const QString& uf);  // as the current company
Currency consumoPadrao();                  // the limit of a new account; 0 is no limit

// Fills the table from "SCRIPTS\cest_tab.sql" while it is empty.
void VerificarTabelaCEST();

// SQL for the COD_PRO of the product with the scanned barcode :T; NULL when there is none. The barcode of a clothing label is the
// product's code, filled with zeros. So a text that neither a product nor a packaging has is tried without its leading zeros: as a
// barcode, and then as the code.
inline constexpr char produtoDaBarra[] = R"(COALESCE(
    (SELECT FIRST 1 B.COD_PRO FROM PRODUTO B WHERE B.CODIGO_BARRA_PRO = :T),
    (SELECT COALESCE((SELECT FIRST 1 B.COD_PRO FROM PRODUTO B WHERE B.CODIGO_BARRA_PRO = L.SEM_ZEROS),
            IIF(CHAR_LENGTH(L.SEM_ZEROS) <= 9, CAST(L.SEM_ZEROS AS INTEGER), NULL))
        FROM (SELECT TRIM(LEADING '0' FROM CAST(:T AS VARCHAR(200))) SEM_ZEROS FROM RDB$DATABASE
            WHERE CAST(:T AS VARCHAR(200)) SIMILAR TO '0+[1-9][0-9]*'
                AND NOT EXISTS(SELECT 1 FROM PRODUTO_EMBALAGENS E WHERE E.CODIGO_BARRA = :T)) L)))";
