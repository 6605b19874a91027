#pragma once

#include "core/reports/relatorio.h"

// A window that sums what it lists, and so reads all rows at once. Its filters stand in `filtros`, and its "OK" calls `busca`.
class TFrmListaDeVendas : public TForm {
public:
    Filtros filtros{this};

    void demonstra() override;  // the last 60 days
    void prova() override;

protected:
    virtual void busca() = 0;

    FiltrosDaLista filtrosPedidos();  // refuses what the fields refuse

    // {ONDE} stands for the filters' conditions. The list begins on its first row, and stays empty when the query fails.
    static void carrega(TDBGrid& grade, const QString& sql, const FiltrosDaLista& pedidos);
};

namespace vendas {

// The queries of a TListaDeCodigos whose entries read "01-NOME".
extern const char listaDeCaixas[], listaDeOperadores[];

}  // namespace vendas
