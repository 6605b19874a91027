#pragma once

#include "core/reports/lista_impressa.h"

namespace relatorios {

// Neither of them is every kind.
struct EspeciesDeDocumento {
    bool nfce = false, notaFiscal = false, espelho = false;
    QString descricao() const;
};

// The sales and invoices of a period with their totals by sale type, and with `detalhada` their items and payments.
// Besides the period it takes :CODEMP, :CODCLI, :CAIXA, :CODUSU, :CODTPV, :VENDEDOR and :CONTA, each 0 for all.
ListaImpressa listaDeVendas(const EspeciesDeDocumento& especies, bool detalhada);

// The quantities to load, of the current company's sales that meet the condition; it may speak of the items I and the customer C.
ListaImpressa romaneio(const QString& condicao, Linha parametros, const QString& inicio, const QString& fim);

// Its rows are those of the file of sales, and its one summary those of the file of items.
ListaImpressa exportacaoDeVendas();

}  // namespace relatorios
