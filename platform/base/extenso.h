#pragma once

#include "numeros.h"

// Amounts in words, rounded to cents and without their sign. From a trillion on they fail.
QString extenso(Currency valor);          // receipts and vouchers: "dois mil e cinquenta reais"
QString extenso(QStringView comVirgula);  // the same of "2050,00"
QString Extenso(Currency valor);          // duplicates: "UM MIL, QUINHENTOS REAIS E CINQUENTA CENTAVOS"
