#pragma once

#include "core/forms/filtros.h"

// A minibar's stock is never stored: it is what the minibar holds, less what was taken in the room since its last restocking.
enum class ContasDoQuarto { Todas, Abertas };

// The query of the stock of the company's rooms that meet `condicao`, on MESAS_ADICIONAIS M. A row a product: DESC_FRIGOBAR, COD,
// QUARTO, DESC_PROD, QTDE_ENTRADA, QTDE_SAIDA, QTDE_ATUAL.
QString estoqueDoFrigobar(ContasDoQuarto contas, const QString& condicao, bool somenteConsumidos);

// One room by its number, or all; a filter on MESAS_ADICIONAIS M.
class TQuarto : public TUmOuTodos {
public:
    explicit TQuarto(Lugar* lugar) : TUmOuTodos(lugar, "Quarto", "TFrmConsQuarto", "M.DESCRICAO", {}, {.tamanho = 9, .colunas = 4}) {}

private:
    void prepara() override;
};
