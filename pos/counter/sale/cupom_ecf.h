#pragma once

#include "pos/core/dm_pdv.h"

// The fiscal-printer operations that do more than call DM.ECF; counters, totals and the X and Z are asked of it directly.
namespace pos {

inline bool temImpressoraFiscal() { return DM.terminal.temImpressora(); }

void AbreCupomECF();  // with the consumer of DM.venda, when he gave a document
void VendeItemECF(const ItemVendido& item);
void CancelaCupomECF();  // the open one, if there is one
void CancelaUltimoCupomECF();
void CortaPapelECF();  // where the register is set to
void AbreGavetaECF();  // where it has one

QDateTime DataHoraECF();  // the machine's, without a printer
QDate diaDaVenda();       // of a coupon and its payments: with a printer its movement, which may have begun before midnight

// What was printed. `escreve` may run twice, so a caller prints first and then records this in his own transaction.
struct DocumentoECF {
    QString tipo;  // "CN" non-fiscal voucher, "RG" gerencial report, "CC" card voucher
    ContadoresECF contadores;
    QDateTime momento;
};

[[nodiscard]] DocumentoECF SangriaECF(Currency valor);
[[nodiscard]] DocumentoECF SuprimentoECF(Currency valor);
void GravaOutrosDocumentosECF(Transacao& t, const DocumentoECF& documento);
void GravaSuprimentoECF(Transacao& t, const DocumentoECF& documento, Currency valor);  // with its payment means
void GravaMeiosPagamentoECF(Transacao& t, const QString& meio, const QString& documento, const ContadoresECF& contadores, Currency valor);

// These print and then record, in a transaction of their own; without a printer they record nothing and the counters are 0.
DocumentoECF FechaRelatorioGerencialECF();  // also a linked voucher
void fechaRelatorioInterrompido();          // by the end of the paper or a power cut: until then the printer does nothing else
DocumentoECF RelatorioGerencialECF(const QStringList& linhas, int indice = 0);

// Opens the day of this register, or opens it again: X reading and supply on paper, then their rows and the day's, all or none.
void AberturaCaixaECF(const QDateTime& momento, Currency suprimento);

enum class DiaDoCaixa { PorAbrir, Aberto, Fechado };
DiaDoCaixa diaDoCaixa(QDate dia);

}  // namespace pos
