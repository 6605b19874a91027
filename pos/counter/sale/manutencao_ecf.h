#pragma once

#include "platform/devices/impressora_fiscal.h"

// Readings and programming of the fiscal printer, for the fiscal menu.
namespace pos {

// Without a printer these do nothing. `assina` gets the path of the mirror's file, which the kind of reading names.
void ImprimeLMF(const LeituraDaMemoria& leitura);
void GravaEspelho(LeituraDaMemoria leitura, const std::function<void(const QString& arquivo)>& assina);

bool ProgramaAliquotaECF(bool iss, Currency percentual);  // asks first; false after a no
QString LeAliquotasECF();                                 // a line for each: "01T1800"
void ProgramaRelatorioGerencialECF(int indice, const QString& nome);

bool VerificaValorGT();  // false after showing why not

// Empty without a printer.
QString HorarioVeraoECF();
QString VersaoProgramaECF();

}  // namespace pos
