#pragma once

#include "platform/devices/impressora_fiscal.h"

class Transacao;

// Readings and programming of the fiscal printer, for the fiscal menu.
namespace pos {

void ImprimeLMF(const LeituraDaMemoria& leitura);  // nothing without a printer

bool ProgramaAliquotaECF(bool iss, Currency percentual);  // asks first; false after a no
QString LeAliquotasECF();                                 // a line for each: "01T1800"
void numeraAliquotas(Transacao& t);                       // INDICE_R03 gets that code; nothing without a printer
void ProgramaRelatorioGerencialECF(int indice, const QString& nome);

bool VerificaValorGT();  // false after showing why not

// Empty without a printer.
QString HorarioVeraoECF();
QString VersaoProgramaECF();

}  // namespace pos
