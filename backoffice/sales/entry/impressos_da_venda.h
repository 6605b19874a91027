#pragma once

#include "backoffice/sales/printing/recibo.h"
#include "platform/report/impresso.h"

// All are made from the stored sale, without its cancelled lines.
namespace vendas {

Recibo comprovanteDaVenda(int venda, int largura);  // 55, or 80 with the sale's notes
Recibo pedidoMatricial(int venda);
void imprimeNaoFiscal(const Recibo& recibo);  // to the preview or the printer, as the workstation is set

Relatorio vendaEmA4(int venda);
Relatorio pedidoDaVenda(int venda);
Relatorio carneDaVenda(int venda);

}  // namespace vendas
