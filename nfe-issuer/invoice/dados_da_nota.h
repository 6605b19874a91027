#pragma once

#include "platform/database/banco.h"
#include "tributacao.h"

// The client or supplier of a head under one set of names: NOME, DOCUMENTO, INSCRICAO, ENDERECO, NUMERO, BAIRRO, CIDADE, UF, CEP,
// IBGE, FJ, TELEFONE, INSCRICAO_DA_NFE. Empty without one.
Linha destinatarioDaNota(Transacao& t, const Linha& cabecalho);
Operacao operacaoDaNota(Transacao& t, const Linha& cabecalho);
bool copiouVendas(Transacao& t, const Linha& cabecalho);  // of the counter, with "Copiar NFCe Espelho" or "Cupom Fiscal"

// The product as an item of that operation, at its sale price; quantity and number are the caller's.
Linha itemDoProduto(Transacao& t, int produto, const Operacao& operacao);
Currency precoNaNota(Transacao& t, int produto, TipoDeNota tipo);  // what such a note proposes
Linha colunasDoCfop(Transacao& t, const Valor& cfop);              // what an item carries of it

// The IPI and the ICMS that were typed in the note's "Outras Saídas", and not only proposed there: each as an item's columns, with COD_PRO.
std::vector<Linha> tributosDigitados(Transacao& t, const Linha& cabecalho);

NotaEmMemoria leNota(Transacao& t, int codigo);  // fails when it is gone
