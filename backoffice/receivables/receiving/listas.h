#pragma once

#include "backoffice/receivables/instalments/campos_e_colunas.h"
#include "core/forms/ficha.h"
#include "core/reports/filtros_da_janela.h"

namespace receber {

QString clausulaOnde(const FiltrosDaLista& filtros);

// Rows of PARCELAS_A_RECEBER, which the filters call R, with the names of customer, classification and sale type.
QString sqlDasAbertas(FiltrosDaLista filtros);
Tabela parcelasAbertas(const FiltrosDaLista& filtros, QDate referencia, bool calculaJuros = true);  // with DIAS, ACRESCIMO, TOTAL
Tabela parcelasRecebidas(const FiltrosDaLista& filtros);                                            // with QTD_PARC

// "2/4": the number of the instalment R over the highest of its sale.
inline constexpr char colunaQtdParc[] =
    "R.PARCELA_CTR || IIF(R.COD_VENDA > 0, '/' || (SELECT MAX(O.PARCELA_CTR) FROM CONTAS_RECEBER O WHERE O.COD_VENDA = R.COD_VENDA), '') "
    "QTD_PARC";

struct Totais {
    Currency bruto, acrescimo, desconto, devolucao, liquido;
};

Totais totaisDasAbertas(const Tabela& abertas);
Totais totaisDasRecebidas(const Tabela& recebidas);

QColor corDoItem(const Linha& item);

}  // namespace receber
