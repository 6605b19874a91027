/*
 * Prints the PIS/COFINS assessment, the exempt products sold or bought, and the sales of drinks
 * and tobacco. Each window describes its list, and two of the lists name a function that reworks
 * the rows between the query and the paper: apura replaces them altogether, fechaOsCentavos
 * adjusts their cents. The two reports on exempt products share a base that builds the SQL from
 * pieces, while the windows choose the source of the items and the conditions.
 */
#include "core/common/money/soma_corrida.h"
#include "core/reports/relatorio.h"
#include "itens_das_notas.h"

using namespace livros;

namespace {

// From the one row of amounts and rates to the lines of the paper.
void apura(Tabela& tabela) {
    // Needs the one row to be there. It is held in a variable of its own, because the table is
    // replaced at the end.
    const Linha periodo = tabela[0];
    // The rates are percentages: 475,00 at 1,65 gives 7,8375, which prints as 7,84.
    const auto tributo = [&](const char* base, const char* aliquota) -> Currency {
        return periodo[base].moeda() * periodo[aliquota].moeda() / 100;
    };
    Tabela linhas;
    const auto poe = [&](const char* secao, const char* linha, Currency valor) {
        linhas.acrescenta({{"SECAO", secao}, {"DESCRICAO", linha}, {"VALOR", valor}});
    };
    // A null `isentas` leaves out the exempt line, as freight has no such amount.
    const auto poeSecao = [&](const char* secao, const char* isentas, const char* tributadas) {
        if (isentas) poe(secao, "Isentas:", periodo[isentas].moeda());
        poe(secao, "Tributadas", periodo[tributadas].moeda());
        poe(secao, "Pis:", tributo(tributadas, "ALIQUOTA_PIS"));
        poe(secao, "Cofins", tributo(tributadas, "ALIQUOTA_COFINS"));
    };
    // Tax on sales less the credits from purchases and freight, negative when the credits are
    // larger. It works on amounts not yet rounded to cents: 11,1743 less 7,8375 is 3,3368 and
    // prints as 3,34, though the printed 11,17 and 7,84 differ by 3,33.
    const auto aPagar = [&](const char* aliquota) {
        return tributo("TRIBUTADA_VENDAS", aliquota) - tributo("TRIBUTADA_ENTRADAS", aliquota) - tributo("TRIBUTADO_FRETE", aliquota);
    };
    // The paper follows this order, and the lines of one section must stay together because the
    // list groups by SECAO.
    poeSecao("ENTRADAS", "ISENTAS_ENTRADAS", "TRIBUTADA_ENTRADAS");
    poeSecao("FRETES", nullptr, "TRIBUTADO_FRETE");
    poeSecao("SAÍDAS", "ISENTAS_VENDAS", "TRIBUTADA_VENDAS");
    poe("RESULTADO", "Pis:", aPagar("ALIQUOTA_PIS"));
    poe("RESULTADO", "Cofins", aPagar("ALIQUOTA_COFINS"));
    // From here on the table has just SECAO, DESCRICAO and VALOR, the names the list's group and
    // columns use.
    tabela = linhas;
}

// A sale's discount leaves fractions of a cent on its items, and the printed lines must add up to the printed total.
void fechaOsCentavos(Tabela& linhas) {
    // One sum runs through all the rows in their printed order, so what rounding leaves on one row
    // passes to the next. A new sum for each row would round each by itself and lose that.
    SomaCorrida soma;
    for (int i = 0; i < linhas.tamanho(); ++i) linhas.altera(i, {{"TOTAL", soma.parcela(linhas[i]["TOTAL"].moeda())}});
}

// The exempt products among some items, by product within their sections or by section alone.
struct TFrmRelIsentos : TFrmRelatorio {
    TPeriodo Periodo{this, "Período", ""};
    TRadioGroup Rdg{this, "Tipo", "", {{"Produto"}, {"Resumido por Seção"}}, {.inicial = "Resumido por Seção"}};

    // Decides the SQL columns, the grouping and the labels together, so they cannot disagree.
    bool porProduto() const { return Rdg.indice() == 0; }

    // `itens` joins the product P, and `condicao` chooses among them.
    ListaImpressa isentos(const QString& titulo, const QString& valor, const QString& itens, const QString& condicao) const {
        // The same columns serve SELECT, GROUP BY and ORDER BY. The section's name leads for the
        // reader, and its code keeps apart two sections of one name.
        const QString colunas = porProduto() ? "S.NOME_SEC, P.COD_SEC, P.NOME_PRO, P.COD_PRO" : "S.NOME_SEC, P.COD_SEC";
        // All four texts go in by a single arg call, so a % inside one of them is not taken for a
        // marker. The LEFT JOIN keeps products without a section.
        return {.titulo = titulo + " no Período: " + Periodo.texto(),
            .sql = QString("SELECT %1, SUM(%2) TOTAL %3 LEFT JOIN SECAO S ON S.COD_SEC = P.COD_SEC "
                           "WHERE P.ISENTO_PIS_COFINS_PRO = 'S' AND %4 GROUP BY %1 ORDER BY %1")
                       .arg(colunas, valor, itens, condicao),
            .calcula = fechaOsCentavos,
            .grupos = {{porProduto() ? "COD_SEC" : "", "[NOME_SEC]"}},
            .colunas = {{"Descrição da Seção", porProduto() ? "NOME_PRO" : "NOME_SEC"}, {"Total", "TOTAL", dinheiro, somada}},
            .subtotal = "Total:",
            .total = porProduto() ? "Total Geral:" : "Total:"};
    }
};

}  // namespace

struct TFrmApuracaoPisCofins : TFrmRelatorio {
    Janela janela{this, "Apuração Pis/Cofins", 4};
    TPeriodo Periodo{this, "Período", ""};

    ListaImpressa lista() const override {
        // The procedure gives the amounts and PARAMETROS the rates. The LEFT JOIN keeps the
        // amounts even where the company has no parameters.
        return {.titulo = "Apuração do PIS/COFINS no período: " + Periodo.texto(),
            .sql =
                "SELECT R.*, P.ALIQUOTA_PIS, P.ALIQUOTA_COFINS FROM SP_REL_PIS_COFINS(:DATAINI, :DATAFIN, :CODEMP) R "
                "LEFT JOIN PARAMETROS P ON P.COD_EMP = :CODEMP ORDER BY 1",
            .calcula = apura,
            .grupos = {{"SECAO", "[SECAO]"}},
            .colunas = {{"Descrição", "DESCRICAO"}, {"Valor", "VALOR", "R$ ,#0.00"}}};
    }
};

struct TFrmRelPisCofins : TFrmRelIsentos {
    Janela janela{this, "Rel.de Vendas isentas de Pis/Cofins"};
    TComboBox ComboOrigem{this, "Origem do Dados", "", {{"VENDAS CHECKOUT"}, {"NOTA FISCAL"}}, {.colunas = 2, .novaLinha = true}};

    ListaImpressa lista() const override {
        const QString titulo = QString("Relatório de Produtos Isentos Pis") + (porProduto() ? ' ' : '/') + "Cofins";
        const bool dasVendas = ComboOrigem.indice() == 0;
        ListaImpressa lista = dasVendas ? isentos(titulo, "I.LIQUIDO", "FROM ITENS_VENDIDOS I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO",
                                              "I.FECHADA AND I.COD_EMP = :CODEMP AND I.DATA_VEN BETWEEN :DATAINI AND :DATAFIN")
                                        : isentos(titulo, liquidoDoItemDaNota, itensDasNotasDoResumo,
                                              "N.VALOR_TOTAL_NF > 0 AND N.DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN");
        lista.filtros = {dasVendas ? "Origem dos dados: Itens da Vendas" : "Origem dos dados: Itens das Notas Fiscais de Saida"};
        return lista;
    }
};

struct TFrmIsentasPisEntradas : TFrmRelIsentos {
    Janela janela{this, "Rel.Isentos Pis/Cofins nas Entradas"};

    ListaImpressa lista() const override {
        // This join narrows the layout by section to the CFOPs marked for the summaries. The
        // layout by product takes every CFOP, so its total can be higher.
        const QString soDoResumo = " JOIN CFOP C ON C.COD_CFO = I.COD_CFOP AND C.SAIR_REL_RESUMO_ALIQ = 'S'";
        return isentos(QString(porProduto() ? "Rel.de " : "Rel.") + "Produtos Isentos Pis/Cofins (Entradas)", "I.VALOR_TOTAL",
            "FROM ENTRADAS E JOIN ITENS_ENTRADA I ON I.COD_ENT = E.COD_ENT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO" +
                (porProduto() ? "" : soDoResumo),
            "E.COD_EMP = :CODEMP AND E.DATAENT_ENT BETWEEN :DATAINI AND :DATAFIN");
    }
};

struct TFrmRelBebidasFumo : TFrmRelatorio {
    Janela janela{this, "Rel.Vendas Bebidas e Fumo", 4};
    TPeriodo Periodo{this, "Período", ""};

    ListaImpressa lista() const override {
        // The unit price is worked out from the row, 30,00 for 4 units giving 7,50. A row without
        // value shows 0 and skips the division.
        return {.titulo = "Relatório de Vendas de Bebidas Alcoólicas e Fumo no período: " + Periodo.texto(),
            .sql = "SELECT * FROM SP_REL_BEBIDAS_FUMO(:CODEMP, :DATAINI, :DATAFIN)",
            .colunas = {{"Cód.", "CODPRO"}, {"Descrição", "NOMEPRO"}, {"Quant.", "QUANT", quantidade},
                {"Unitário", "se(VALOR > 0; VALOR / QUANT; 0)", dinheiro}, {"Total", "VALOR", dinheiro, somada}}};
    }
};

static Tela telas[] = {
    Tela::de<TFrmApuracaoPisCofins>(), Tela::de<TFrmRelPisCofins>(), Tela::de<TFrmIsentasPisEntradas>(), Tela::de<TFrmRelBebidasFumo>()};
