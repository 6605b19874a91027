#pragma once

#include <QDate>

// The gerencial reports of the fiscal menu. They need a fiscal printer.
namespace pos {

inline constexpr char nomeDoPAF[] = "BVNFCe", versaoDoPAF[] = "2.0";
QString identificacaoDoPAF(const QString& chave);  // of the terminal's settings

void ImprimeIdentificacaoPAF();
void ImprimeConfiguracaoPAF();
void ImprimeTransferenciasDeMesas();
void ImprimeDAVEmitidos(QDate inicio, QDate fim);
void ImprimeMeiosDePagamento(QDate inicio, QDate fim);

}  // namespace pos
