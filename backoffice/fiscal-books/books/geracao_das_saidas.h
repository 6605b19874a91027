#pragma once

#include "platform/database/banco.h"

// Exit-book records for sales that have no note of their own. Each replaces what it wrote for that period before.
namespace livros {

void geraSaidasDaSerieD(Transacao& t, int empresa, QDate inicio, QDate fim);  // a record of model 02 for each day
void geraSaidasDosMapas(Transacao& t, int empresa, QDate inicio, QDate fim);  // one of model 18 for each map; typed ones go too

}  // namespace livros
