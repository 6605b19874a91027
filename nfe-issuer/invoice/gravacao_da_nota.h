#pragma once

#include "nota_fiscal.h"
#include "platform/database/banco.h"

bool notaEncerrada(const Linha& cabecalho);  // sent (it may be authorised even without an answer), cancelled or voided

// Whether they are stored alike, whatever became of their products, groups and CFOPs.
bool mesmosItens(Transacao& t, const std::vector<Linha>& uns, const std::vector<Linha>& outros);

// Head, items with their taxes, references and coupon links, all or nothing. A note without number takes the next of its series.
// Of a stored note only the columns that the head names are written. Gives its code.
int gravaNota(Transacao& t, NotaEmMemoria nota, RegraDosImpostos regra = RegraDosImpostos::DoEmissor);

void excluiNota(Transacao& t, int codigo);
