#pragma once

#include "platform/devices/impressora_fiscal.h"

// The end of a fiscal printer's day. Without a printer none of these does anything.
namespace pos {

// Ends what the printer has open, saves its totals, reduces and records the reduction. `andamento` gets the status texts.
void ReducaoZECF(const std::function<void(const QString&)>& andamento = {});

void GravaTotalizadoresIni();  // "TOTS.INI", anew

// The register's day, the summary and its items, all or none. False when that reduction is recorded already, or there is none.
bool GravaDadosReducaoZ(const TotaisECF& reducao);

// The company's open pre-sales up to that day become cancelled coupons. Those that fail stay open, and are named in one failure.
void CancelarPreVenda(QDate ate);

void GerencialMesasAbertas();  // nothing without open accounts

}  // namespace pos
