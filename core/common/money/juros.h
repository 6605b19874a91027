#pragma once

#include "platform/base/tabela.h"

// Simple interest in cents, a thirtieth of the monthly rate a day. Past the days of grace it runs from the due date.
Currency jurosDeAtraso(Currency liquido, QDate vencimento, QDate referencia, Currency taxa, int carencia);

// Adds DIAS (negative before the due date), ACRESCIMO and TOTAL to open rows of the view PARCELAS_A_RECEBER.
void comJuros(Tabela& parcelas, QDate referencia);

// What the customer owes in all companies, oldest first, with the interest of that day. An instalment returned in full is no debt.
Tabela parcelasDevidas(int cliente, QDate referencia);
