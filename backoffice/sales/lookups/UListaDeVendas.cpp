#include "UListaDeVendas.h"

#include "core/reports/filtros_da_janela.h"

// A register's number may exist in several companies.
const char vendas::listaDeCaixas[] =
    "SELECT COD_CAI, TRIM(IIF(COD_CAI < 10, '0', '')) || COD_CAI || '-' || "
    "COALESCE(MAX(IIF(COD_EMP = :CODEMP, DESC_CAI, NULL)), MIN(DESC_CAI), '') FROM CAIXA GROUP BY COD_CAI ORDER BY 1";

const char vendas::listaDeOperadores[] =
    "SELECT COD_USU, TRIM(IIF(COD_USU < 10, '0', '')) || COD_USU || '-' || NOME_USU FROM USUARIO WHERE OPERADOR_CAIXA = 'S' "
    "ORDER BY NOME_USU";

FiltrosDaLista TFrmListaDeVendas::filtrosPedidos() {
    confereCampos();
    FiltrosDaLista pedidos = filtrosDe(*this);
    if (!pedidos.valores.tem("CODEMP")) pedidos.valores.poe("CODEMP", sessao().iEmp);
    return pedidos;
}

void TFrmListaDeVendas::carrega(TDBGrid& grade, const QString& sql, const FiltrosDaLista& pedidos) {
    grade.esvazia();
    grade.carrega(leLista({.resumos = {{.sql = sql}}}, pedidos).resumos.front());
}

void TFrmListaDeVendas::demonstra() {
    for (TPeriodo* periodo : membros<TPeriodo>()) periodo->inicio = QDate::currentDate().addDays(-60);
    acao([this] { busca(); });
}

void TFrmListaDeVendas::prova() {
    TForm::prova();
    demonstra();
    for (Restricao* filtro : membros<Restricao>())
        filtro->percorre([this] {
            acertaTudo();
            busca();
        });
}
