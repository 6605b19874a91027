#pragma once

#include "platform/base/tabela.h"

namespace pos {

struct ResumoDoCaixa {
    Tabela linhas;  // DESCRICAO, TIPO ("Entradas", "Saidas", "Neutro"), VALOR: each payment form, then supplies and withdrawals
    Currency emCaixa;
    Currency naGaveta;  // that, and the cash which no sale of this register accounts for
};

// Of this register's valid sales, both days included. User 0 is everybody.
ResumoDoCaixa resumoDoCaixa(QDate de, QDate ate, int usuario = 0);

inline QString comCifrao(Currency quantia) { return "R$ " + quantia.formata(u"0.00"); }

// What the withdrawals of that day took beyond the cash that had come in on it: it lay in the drawer since the days before.
Currency tiradoDosDiasAnteriores(QDate dia);

}  // namespace pos
