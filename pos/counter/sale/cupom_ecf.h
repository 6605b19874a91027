#pragma once

#include "pos/core/dm_pdv.h"

// The fiscal-printer operations that do more than call DM.ECF; counters, reports and the X and Z are asked of it directly.
namespace pos {

inline bool temImpressoraFiscal() { return DM.terminal.iModeloECF != modeloSemImpressora; }

void AbreCupomECF();  // with the consumer of DM.venda, when he gave a document
void VendeItemECF(const ItemVendido& item);
void CancelaCupomECF();
void CortaPapelECF();  // where the register is set to
void AbreGavetaECF();  // where it has one
void FechaRelatorioGerencialECF();

QDateTime DataHoraECF();  // the machine's, without a printer

// They record their documents in the caller's transaction.
void SangriaECF(Transacao& t, Currency valor);
void SuprimentoECF(Transacao& t, Currency valor);
void GravaSuprimentoECF(Transacao& t, Currency valor);
void GravaMeiosPagamentoECF(Transacao& t, const QString& meio, const QString& documento, const ContadoresECF& contadores, Currency valor);

// Opens the day of this register: X reading, supply and the day's row, all or nothing.
void AberturaCaixaECF(const QDateTime& momento, Currency suprimento);
bool caixaAbertoEm(QDate dia);

}  // namespace pos
