#pragma once

#include "backoffice/sales/printing/recibo.h"
#include "core/reports/leitura_da_lista.h"

// What a register took. The filters give the period as a condition on the sale "V", its days as :DATAINI and :DATAFIN, and
// :CODEMP, :CAIXA and :OPERADOR, the last two 0 for all.
namespace vendas {

struct TotaisDoCaixa {
    Tabela formas;  // COD_FORMA, DESCRICAO, TIPO and TOTAL; change is negative
    Currency vendas, recebimentos;
    Currency emDinheiro;  // of both: what should be in the drawer
    Currency descontosDasVendas, descontosDosItens, vendasCanceladas, itensCancelados, chequesAVista, chequesAPrazo;
};

TotaisDoCaixa totaisDoCaixa(const FiltrosDaLista& filtros);  // in one snapshot
Recibo resumoDoCaixa(const TotaisDoCaixa& totais, const QString& periodo, const QString& caixa);

// The rows behind the figures, each with its sale as COD_VEN. The first takes :FORMA too.
extern const QString vendasDaForma, recebimentosDoCaixa, vendasComDesconto, vendasCanceladas, itensCancelados, chequesDoCaixa;

}  // namespace vendas
