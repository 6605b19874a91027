/*
 * Builds three stock reports: stock per product with optional prices, products below their
 * minimum, and a balance of movements over a period. Each form holds its filters as members, and
 * lista() turns their state into a query, filter captions and columns. A filter name that starts
 * with a colon is a query parameter, while the others are columns that the query must expose under
 * the same alias. Where one code field serves two kinds of filter, acerta() points it at the
 * search screen, column and caption for the current choice.
 */
#include "filtros_de_produtos.h"

using namespace relatorios;

namespace {

constexpr char duasCasas[] = ",#0.00";

// Drops the code before the first " - " and keeps the rest: "3 - A - B" gives "A - B". A text
// without that separator gives an empty string.
QString semOCodigo(const TListaDeCodigos& lista) { return lista.currentText().section(" - ", 1); }

}  // namespace

struct TFrmRelEstoque : TFrmRelatorio {
    Janela janela{this, "Relatório de Estoque"};
    // porSecoes() tests for position 0 and acerta() for position 2, so the order of the choices is
    // part of the logic.
    TRadioGroup RDGSecaoSetorFab{this, "Filtrar por", "", {{"Seção/Grupo/SubGrupo"}, {"Setores de Estoque"}, {"Fabricante"}}};
    TSecaoGrupoSubgrupo Secoes{this};
    TUmOuTodos EdtCod{this, "Setor de Estoque", "TFrmConsSetorEstoque", "P.CODIGO_SETOR_ESTOQUE", "Todos os Setores"};
    // With :LOCAL at 0 the query's IN test holds for every stock row, and so all places are
    // summed.
    TUmOuTodos EdtCodLocal{this, "Local de Estoque", "TFrmConsLocaisEstoque", ":LOCAL", "Todos os Locais de Estoque"};
    // P.ESTOQUE is the sum worked out inside the derived table, which lets these conditions name
    // it like an ordinary column.
    TFiltro Rdg1{this, "Produtos",
        {{"Todos"}, {"Só zerados", "P.ESTOQUE = 0"}, {"Só negativos", "P.ESTOQUE < 0"}, {"Só com estoque", "P.ESTOQUE > 0"}},
        {.colunas = 2, .novaLinha = true}};
    TOrdem Rdg{this, "Ordem de Impressão", porCodigoOuNome, {.colunas = 2}};
    TCheckBox CheckVenda{this, "Incluir Preço Venda", "", {.novaLinha = true}};
    TCheckBox CheckCusto{this, "Incluir Preço de Custo e Venda"};
    TCheckBox CheckValidade{this, "Incluir Data Validade"};

    // The two price boxes exclude each other: a change in one clears the other. Nothing is lost by
    // that, as the cost columns include the sale price.
    TFrmRelEstoque() {
        CheckVenda.aoMudar([this] { CheckCusto = "N"; });
        CheckCusto.aoMudar([this] { CheckVenda = "N"; });
    }

    bool porSecoes() const { return RDGSecaoSetorFab.indice() == 0; }

    // Either the section lists or the code field is enabled, never both. The else branch is needed
    // to bring the field back to sectors after Fabricante was chosen.
    void acerta() override {
        Secoes.libera(porSecoes());
        EdtCod.libera(!porSecoes());
        if (RDGSecaoSetorFab.indice() == 2)
            EdtCod.de("Fabricante", "TFrmConsLab", "P.COD_LAB", "Todos os Fabricantes");
        else
            EdtCod.de("Setor de Estoque", "TFrmConsSetorEstoque", "P.CODIGO_SETOR_ESTOQUE", "Todos os Setores");
    }

    // Section Bebidas with group Sucos gives "Seção: Bebidas / Sucos". A group or subgroup left at
    // all adds nothing, while a section left at all is written as Todas.
    QString legendaDasSecoes() const {
        QStringList nomes{Secoes.secao.todos() ? "Todas" : semOCodigo(Secoes.secao)};
        for (const TListaDeCodigos* lista : {&Secoes.grupo, &Secoes.subgrupo})
            if (!lista->todos()) nomes << semOCodigo(*lista);
        return "Seção: " + nomes.join(" / ");
    }

    // Returns one of three sets, and cost is tested first. Column texts may be expressions over
    // the query's columns, so VALOR_PRO, PRECO_CUSTO and ESTOQUE must stay in the SELECT of
    // lista().
    std::vector<ListaImpressa::Coluna> colunasDeValor() const {
        // The percentage is the gain over cost: a stock of 10 with price 15 and cost 10 gives 10 *
        // 5 * 100 / 100 = 50.
        if (CheckCusto)
            return {{"Pr.Venda", "VALOR_PRO", dinheiro}, {"Total Venda", "ESTOQUE * VALOR_PRO", dinheiro, somada},
                {"Custo", "PRECO_CUSTO", dinheiro}, {"Total Custo", "ESTOQUE * PRECO_CUSTO", dinheiro, somada},
                {"%", "ESTOQUE * (VALOR_PRO - PRECO_CUSTO) * 100 / (ESTOQUE * PRECO_CUSTO)", percentual}};
        if (CheckVenda) return {{"Pr.Venda", "VALOR_PRO", dinheiro}, {"Total", "ESTOQUE * VALOR_PRO", dinheiro, somada}};
        // The column is returned even when the box is off; mostra then hides it.
        return {{.titulo = "Validade", .campo = "DATA_VALIDADE", .mostra = bool(CheckValidade)}};
    }

    // By the product's own rows: one that moves another's stock would value that a second time.
    ListaImpressa lista() const override {
        // The company caption is fixed because the stock sum has no company condition. A product
        // without stock rows gets 0 through COALESCE, so it still appears among those with zero
        // stock.
        ListaImpressa lista{.titulo = "Relatório de Estoque",
            .filtros = {"Empresa: Todas", porSecoes() ? legendaDasSecoes() : EdtCod.legenda(), EdtCodLocal.legenda()},
            .sql =
                "SELECT P.COD_PRO, P.NOME_PRO, P.PRECO_CUSTO, P.VALOR_PRO, P.DATA_VALIDADE, P.ESTOQUE, U.DESCRICAO "
                "FROM (SELECT R.*, (SELECT COALESCE(SUM(E.ESTOQUE), 0) FROM ESTOQUE E WHERE E.COD_PRO = R.COD_PRO "
                "AND CAST(:LOCAL AS INTEGER) IN (0, E.CODIGO_LOCAL_ESTOQUE)) ESTOQUE FROM PRODUTO R) P "
                "JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA",
            .colunas = {{"Cód.", "COD_PRO"}, {"Descrição do Produto", "NOME_PRO"}, {"Unid.", "DESCRICAO"},
                {"Estoque", "ESTOQUE", duasCasas}},
            .total = "Total Geral"};
        std::ranges::copy(colunasDeValor(), std::back_inserter(lista.colunas));
        return lista;
    }
};

struct TFrmRelAbaixoMinimo : TFrmRelatorio {
    Janela janela{this, "Rel. de Prod. Abaixo do Mínimo"};
    // Codes below 10 get a leading zero, so 5 reads [05] and lines up with the [00] of the entry
    // for all.
    TListaDeCodigos ComboClassif{this, "Classificação do Produto", "P.CODIGO_TIPO",
        "SELECT CODIGO, '[' || IIF(CODIGO < 10, '0', '') || CODIGO || '] ' || TRIM(DESCRICAO) FROM TIPO_PRODUTO ORDER BY 1", "[00] TODOS",
        {.colunas = 3}};
    // 0 stands for all companies. The query tests the company in the join and not in WHERE, which
    // keeps a product that has no stock row in the chosen company, with a sum of zero.
    TEmpresas CheckEmp{this, ":EMPRESA"};
    TUmOuTodos EdtCodSec{this, "Seção", "TFrmConsSecao", "P.COD_SEC", "Todas as Seções"};
    TOrdem RDG{this, "Ordem para Impressão", porCodigoOuNome, {.colunas = 2}};

    // A product that never had a stock row has none in stock, unless it is not meant to have one.
    ListaImpressa lista() const override {
        // The minimum is compared with the sum over the joined rows, hence HAVING. A minimum of 10
        // with stocks of 4 and 3 gives 7 and a difference of 3; a stock equal to the minimum is
        // left out.
        return {.titulo = "Relatório de Estoque Mínimo",
            .filtros = {EdtCodSec.legenda(), "Classificação: " + ComboClassif.currentText()},
            .sql =
                "SELECT P.COD_PRO, P.NOME_PRO, P.ESTOQUE_MINIMO_PRO, COALESCE(SUM(E.ESTOQUE), 0) ATUAL FROM PRODUTO P "
                "LEFT JOIN ESTOQUE E ON E.COD_PRO = P.COD_PRO AND CAST(:EMPRESA AS INTEGER) IN (0, E.COD_EMP) "
                "WHERE P.ESTOQUE_MINIMO_PRO > 0 AND P.ATIVO_PRO = 'S' AND {ONDE} "
                "AND (E.COD_PRO IS NOT NULL OR P.CONTROLA_ESTOQUE_PRO = 'S' AND P.COD_PRODUTO_ESTOQUE = P.COD_PRO) "
                "GROUP BY 1, 2, 3 HAVING COALESCE(SUM(E.ESTOQUE), 0) < P.ESTOQUE_MINIMO_PRO",
            .colunas = {{"Cód.", "COD_PRO"}, {"Descrição do Produto", "NOME_PRO"}, {"Est.Mínimo", "ESTOQUE_MINIMO_PRO", duasCasas},
                {"Est.Atual", "ATUAL", duasCasas}, {"Diferença", "ESTOQUE_MINIMO_PRO - ATUAL", duasCasas}}};
    }
};

struct TFrmRelBal : TFrmRelatorio {
    Janela janela{this, "Relatório de Balanço de Compra e Venda por Produto"};
    TPeriodo Periodo{this, "Período", ""};
    TEmpresas CheckEmp{this, ":CODEMP"};
    // The second text is the procedure that lista() puts after FROM. Both are called with the same
    // four parameters and must return the columns listed there.
    TRadioGroup RDG{this, "Agrupado por", "", {{"SEÇÃO", "SP_REL_GIRO"}, {"FORNECEDOR", "SP_REL_GIRO_FORNECEDOR"}}, {.novaLinha = true}};
    TOrdem RdgOrdem{this, "Ordem Impressão", {{"Código", "CODPRO"}, {"Nome", "NOMEPRO"}}, {.colunas = 2}};
    TUmOuTodos EdtCod{this, "Seção", "TFrmConsSecao", ":COD", "Todas as Seções"};

    // Both kinds of code travel in :COD, so the field has to match the procedure chosen in RDG.
    void acerta() override {
        if (RDG.indice() == 0)
            EdtCod.de("Seção", "TFrmConsSecao", ":COD", "Todas as Seções");
        else
            EdtCod.de("Fornecedor", "TFrmConsFor", ":COD", "Todos os Fornecedores");
    }

    ListaImpressa lista() const override {
        // Opening stock 10, entries 2, adjustments in 1, purchases 5, exits 3, adjustments out 1
        // and sales 4 give 10. The printed columns add up to the same, as each adjustment is shown
        // within the other entries or exits: 10 + 3 + 5 - 4 - 4.
        const QString estoqueFinal = "ESTOQUEANT + OUTRASE + ACERTOE + COMPRAS - OUTRASS - ACERTOS - VENDAS";
        return {.titulo = "Relatório de Balanço de Compra e Venda por Produto no Período: " + Periodo.texto(),
            .filtros = {EdtCod.legenda()},
            .sql = "SELECT * FROM " + RDG.texto() + "(:CODEMP, :COD, :DATAINI, :DATAFIN)",
            .colunas = {{"Cód.", "CODPRO"}, {"Ref.", "REFERENCIA"}, {"Descrição", "NOMEPRO"},
                {"Est.Ant.", "ESTOQUEANT", quantidade, somada}, {"O.Entradas", "OUTRASE + ACERTOE", quantidade, somada},
                {"O.Saidas", "OUTRASS + ACERTOS", quantidade, somada}, {"Compras", "COMPRAS", quantidade, somada},
                {"Vendas", "VENDAS", quantidade, somada}, {"Est.Final", estoqueFinal, quantidade, somada}}};
    }
};

static Tela telas[] = {Tela::de<TFrmRelEstoque>(), Tela::de<TFrmRelAbaixoMinimo>(), Tela::de<TFrmRelBal>()};
