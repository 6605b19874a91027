/*
 * Reports sales, returns, cost, profit and stock per product over a period. The query brings sale
 * items and invoice items into one shape, sums them per product, and then works out the net
 * figures from those sums. lista() sends it with the chosen kind of cost, the texts the layout
 * prints, and a callback that adds PERC_LUCRO to the fetched rows.
 */
#include "core/reports/relatorio.h"

namespace {

// A note that repeats a sale would count it twice. Goods sent back to a supplier are no sale and no return of one.
const QString analise = R"(
    SELECT P.COD_PRO, TRIM(P.NOME_PRO) NOME_PRO, P.UNIDADE_SAIDA_PRO UNIDADE, A.VENDA_BRUTA, A.DEVOLUCAO, A.QUANT, A.QTD_DEV, A.CUSTO_LIQ,
        A.VENDA_BRUTA - A.DEVOLUCAO VENDA_LIQ, A.VENDA_BRUTA - A.DEVOLUCAO - A.CUSTO_LIQ LUCRO_LIQ,
        (SELECT COALESCE(SUM(E.ESTOQUE), 0) FROM ESTOQUE E WHERE E.COD_PRO = P.COD_PRO AND E.COD_EMP = :CODEMP) FISICO
    FROM (
        SELECT S.*, S.CUSTO + S.QUANT_SEM_CUSTO * CUSTO_DA_VENDA(S.COD_PRO) CUSTO_LIQ
        FROM (
            SELECT M.COD_PRO, SUM(IIF(M.VOLTA, 0, M.VALOR)) VENDA_BRUTA, SUM(IIF(M.VOLTA, M.VALOR, 0)) DEVOLUCAO,
                SUM(IIF(M.VOLTA, 0, M.QUANT)) QUANT, SUM(IIF(M.VOLTA, M.QUANT, 0)) QTD_DEV,
                SUM(IIF(M.VOLTA, -M.QUANT, M.QUANT) * COALESCE(M.CUSTO, 0)) CUSTO,
                SUM(IIF(M.CUSTO IS NOT NULL, 0, IIF(M.VOLTA, -M.QUANT, M.QUANT))) QUANT_SEM_CUSTO
            FROM (
                SELECT COD_PRO, COD_CLI, FALSE VOLTA, QUANT, LIQUIDO VALOR, IIF(CAST(:CUSTO AS INTEGER) = 1, VALOR_CUSTO, NULL) CUSTO
                FROM ITENS_VENDIDOS WHERE COD_EMP = :CODEMP AND DATA_VEN BETWEEN :DATAINI AND :DATAFIN AND FECHADA
                UNION ALL
                SELECT COD_PRO, COD_CLI, NATUREZA = 'C', QUANT, VALOR_TOTAL, NULL
                FROM ITENS_FATURADOS WHERE COD_EMP = :CODEMP AND DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN
                    AND NATUREZA <> 'F' AND COD_VEN IS NULL) M
            LEFT JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO
            WHERE {ONDE} GROUP BY 1) S) A
    LEFT JOIN PRODUTO P ON P.COD_PRO = A.COD_PRO
    ORDER BY {ORDEM}, 1)";

// Net sales of 200 with a cost of 150 leave a profit of 50, which is 25% of the sale or about
// 33.3% of the cost. The result is zero unless both net sales and the base are positive, which
// rules out a division by zero and a percentage of a negative base when returns exceed sales.
Currency percentualDeLucro(const Linha& produto, bool sobreAVenda) {
    const Decimal venda = produto["VENDA_LIQ"].decimal(), base = sobreAVenda ? venda : produto["CUSTO_LIQ"].decimal();
    return venda > 0 && base > 0 ? produto["LUCRO_LIQ"].decimal() * 100 / base : Decimal();
}

QString nomeOuTodos(const TUmOuTodos& filtro) { return filtro.todos() ? "Todos" : filtro.nome(); }

}  // namespace

struct TFrmRelCurvaABC : TFrmRelatorio {
    Janela janela{this, "Relatório de Curva ABC"};
    TPeriodo Periodo{this, "Período", ""};
    // The alias M belongs to the innermost query, where {ONDE} stands.
    TUmOuTodos EdtCodProd{this, "Produto", "TFrmConsProd", "M.COD_PRO", {}, {.colunas = 6}};
    // This has to filter before the grouping: the sums are per product and no longer carry a
    // customer.
    TUmOuTodos EdtCodCli{this, "Cliente", "TFrmConsCli", "M.COD_CLI", {}, {.colunas = 6}};
    TSecaoGrupoSubgrupo Secoes{this};
    TComboBox rgLucro{this, "Analisar", "", {{"Lucro da Venda"}, {"Lucro do Custo"}}, {.colunas = 2}};
    // The position is sent as :CUSTO. With 1, a sale item uses its own VALOR_CUSTO; with 0 that
    // cost is null and its quantity is priced by CUSTO_DA_VENDA. Invoice items have a null cost in
    // both cases. With 1, five units sold at a recorded cost of 10 and one returned by invoice
    // cost 50 less one unit at CUSTO_DA_VENDA.
    TComboBox rgCusto{this, "Custo", "", {{"Último Custo"}, {"Custo da Venda"}}, {.colunas = 2}};
    // These are column names of the outer query. The 1 after {ORDEM} settles ties by product code.
    TOrdem rdgOrdem{this, "Ordenar por",
        {{"Produto", "NOME_PRO"}, {"Venda Bruta", "VENDA_BRUTA"}, {"Valor Custo", "CUSTO_LIQ"}, {"Lucro Líquido", "LUCRO_LIQ"},
            {"Quantidade Venda", "QUANT"}, {"Quantidade Estoque", "FISICO"}},
        {.colunas = 2}};

    ListaImpressa lista() const override {
        // Captured by value below, because the callback leaves this method inside the returned
        // object and runs after the local is gone.
        const bool sobreAVenda = rgLucro.indice() == 0;
        return {.titulo = "Relatório da Curva ABC dos Produtos",
            .sql = analise,
            .parametros = {{"CUSTO", rgCusto.indice()}},
            .variaveis = {{"DATAINI", Periodo.inicio.texto()}, {"DATAFIM", Periodo.fim.texto()}, {"PRODUTO", nomeOuTodos(EdtCodProd)},
                {"CLIENTE", nomeOuTodos(EdtCodCli)}, {"LUCRO", sobreAVenda ? "Lucro Venda %" : "Lucro Custo %"}},
            .calcula =
                [sobreAVenda](Tabela& produtos) {
                    produtos.calcula("PERC_LUCRO", [&](const Linha& produto) { return percentualDeLucro(produto, sobreAVenda); });
                },
            .modelo = "Report\\EstoqueCurvaABC.fr3",
            .nome = "ABC"};
    }
};

static Tela telas[] = {Tela::de<TFrmRelCurvaABC>()};
