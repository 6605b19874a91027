#pragma once

#include "platform/base/tabela.h"

namespace receber {

// Each shows its preview. `cliente` is a row of CLIENTE.
void imprimeExtrato(const Linha& cliente, Tabela abertas, bool em40Colunas);
void imprimeReciboEm40Colunas(const Linha& cliente, const Tabela& recebidas);
void imprimeRecibo(const Linha& cliente, const Tabela& recebidas);

QString dataPorExtenso(QDate data);
void exigeModelo(const QString& arquivo, const QString& fimDoAviso = {});  // of the folder "Report"

}  // namespace receber
