#pragma once

#include "platform/database/banco.h"

enum class Livro { Entradas, Saidas };

// For what is made of the books: what they lack of the company :CODEMP from :DATAINI to :DATAFIN, as far as it is known.
QStringList avisoDosLivros(Transacao& t, const Linha& periodo);

// Writes a record with its lines, numbered from 1, and gives its CODIGO. Earlier records are the caller's to delete.
//
// The head names columns of REGISTRO_LIVRO_ENTRADAS or _SAIDAS: at least CODIGO_EMPRESA, DATA, CODIFICACAO_FISCAL, NUMERO_NOTA and
// VALOR_TOTAL. Unless it says otherwise, the document is our own, normal, and its last number is its first. CNPJ and INSCRICAO lose
// their punctuation; they and UF are empty, not NULL, when absent, and a blank series is NULL.
// A line names columns of the book's ITENS_ table: CFOP, and the amounts that are not 0.
int gravaNoLivro(Transacao& t, Livro livro, const Linha& cabecalho, const Tabela& linhas);
