/*
 * Lists the invoices of a period, exports them with their items to text, and sums them by CFOP.
 * The listing and the export build their SQL around the same order and the same window filters.
 * The CFOP window works in two steps: a search fills the grid from totaisPorCfop, and printing
 * then takes the grid's rows without reading the database again. That is why it must remember
 * which period was searched.
 */
#include "core/reports/filtros_da_janela.h"
#include "core/reports/relatorio.h"
#include "core/reports/tabela_em_texto.h"
#include "core/tax/book-record/valores_da_operacao.h"

namespace {

// {ONDE} is the place of the window's filters and %1 that of the order. The note's free text may
// hold line breaks, and a carriage return left in it would break a record of the text file in two.
const QString notasExportadas = R"(
    SELECT COD_NF, NUMERO_NOTA_NF, DATA_EMISSAO_NF, DATA_SAIDA_NF, HORA_SAIDA_NF, COD_TRA, BASE_CALCULO_ICMS_NF, VALOR_ICMS_NF,
        BASE_SUBST_NF, VALOR_SUBST_NF, VALOR_TOTAL_PROD_NF, VALOR_FRETE_NF, VALOR_SEGURO_NF, OUTRAS_DESPESAS_NF, VALOR_IPI_NF,
        VALOR_TOTAL_NF, NUMERO_NF, CANCELADA_NF, FRETE_CONTA_NF, COD_CLI, COD_FOR, DESCONTO_NF, TIPO_CLIENTE, NOTA_IMPRESSA, SERIE_NOTA,
        TIPO_NOTA_FISCAL, CODIFICACAO_FISCAL, CHAVE_ACESSO_NFE, PROTOCOLO_NFE, STATUS_TRANSMITIDA, STATUS_RETORNO, STATUS_CANCELADO,
        STATUS_INUTILIZADO, STATUS_EMAIL, JUSTIFICATIVA_CANCEL_INUTIL, VALOR_PIS, VALOR_COFINS,
        REPLACE(INF_COMPL_NF, ASCII_CHAR(13), ' ') INF_COMPL_NF
    FROM NOTA_FISCAL N WHERE N.COD_EMP = :CODEMP AND {ONDE} ORDER BY %1)";

// The items follow the order of their notes, then their own ORDEM, so both files run in step.
const QString itensExportados = R"(
    SELECT I.ORDEM, I.COD_NF, I.CST, I.ALIQ, I.COD_GRP, I.QUANT, I.ALIQ_IPI, I.REDUCAO_ICMS, I.COD_CFO, I.SUB_TRIBUTARIA,
        I.ALIQUOTA_FORA_ESTADO, I.UNIDADE, I.COD_PRO, I.VALOR_TOTAL, I.BASE_CALCULO, I.VALOR_ICMS, I.BASE_SUBTRIB, I.VALOR_IPI,
        I.VALOR_SUBTRIB, I.CLASSIFICACAO_FISCAL, I.UNIT, I.ISENTAS, I.OUTRAS, I.FRETE, I.CST_PIS, I.ALIQ_PIS, I.CST_COFINS, I.ALIQ_COFINS
    FROM NOTA_FISCAL N JOIN ITENS_NOTA_FISCAL I ON I.COD_NF = N.COD_NF WHERE N.COD_EMP = :CODEMP AND {ONDE} ORDER BY %1, I.ORDEM)";

// Items with the expenses of their note, those of one note together.
Tabela totaisPorCfop(const Tabela& itens) {
    // The items are gathered by note because the expenses belong to the note as a whole. Each row
    // repeats the note's freight, insurance and other expenses, so the first item can stand for
    // the note in the calculation.
    std::map<int, std::vector<Linha>> notas;
    for (const Linha& item : itens) notas[item["COD_NF"].inteiro()].push_back(item);
    std::map<int, Linha> porCfop;
    for (const auto& [codigo, daNota] : notas)
        for (size_t i = 0; const Currency valor : valoresDaOperacao(daNota.front(), daNota)) {
            // The values come back in the order of the items, one for each, so the counter must
            // advance exactly once per value.
            const Linha& item = daNota[i++];
            Linha& total = porCfop[item["COD_CFO"].inteiro()];
            // The right side is built before the assignment, so it still reads the sum so far. Two
            // items of CFOP 5102 worth 10,00 and 5,00 leave one row with 15,00.
            total = {{"COD_CFO", item["COD_CFO"]}, {"NOME_CFO", item["NOME_CFO"]}, {"TOTAL", total.ou("TOTAL").moeda() + valor}};
        }
    // Naming the columns here gives the grid a complete table even when no item was found. The map
    // then yields the rows by ascending CFOP.
    Tabela totais({{"COD_CFO", Valor::Numero}, {"NOME_CFO", Valor::Texto}, {"TOTAL", Valor::Numero}});
    for (const auto& [cfop, total] : porCfop) totais.acrescenta(total);
    return totais;
}

}  // namespace

struct TFrmRelNF : TFrmRelatorio {
    Janela janela{this, "Relatório das Notas Fiscais"};
    TPeriodo Periodo{this, "Período", "N.DATA_EMISSAO_NF"};
    TCheckBox CheckTransp{this, "Agrupar por Transportadora"};
    TBotao BtnTXT{this, "&Gerar TXT de notas e itens", "", [this] { exporta(); }};

    // Grouping by carrier needs the rows of one carrier together, so its code goes first. COD_NF
    // comes last to settle notes that bear the same number.
    QString ordem() const { return QString(CheckTransp ? "N.COD_TRA, " : "") + "N.NUMERO_NOTA_NF, N.COD_NF"; }

    ListaImpressa lista() const override {
        // Takes just the notes in force, unlike the export. A note has either a customer or a
        // supplier to name, and COALESCE picks the one that was found. The + 0 makes the join an
        // expression, which an index on the bare column cannot serve.
        return {.titulo = "Relatório das Notas Fiscais no Período: " + Periodo.texto(),
            .sql =
                "SELECT N.DATA_EMISSAO_NF, N.NUMERO_NOTA_NF, N.QUANTIDADE_NF, COALESCE(C.NOME_CLI, F.RAZAO_FOR) NOME, N.COD_TRA, "
                "T.NOME_TRA, N.VALOR_TOTAL_NF FROM NOTA_FISCAL N JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF AND S.EM_VIGOR "
                "JOIN TRANSPORTADORA T ON T.COD_TRA = N.COD_TRA + 0 LEFT JOIN CLIENTE C ON C.COD_CLI = N.COD_CLI "
                "LEFT JOIN FORNECEDOR F ON F.COD_FOR = N.COD_FOR WHERE N.COD_EMP = :CODEMP AND {ONDE} ORDER BY " +
                ordem(),
            .grupos = {{CheckTransp ? "COD_TRA" : "", "[NOME_TRA]"}},
            .colunas = {{"Data", "DATA_EMISSAO_NF"}, {"Num.NF", "NUMERO_NOTA_NF"}, {"Vol.", "QUANTIDADE_NF"},
                {"Cliente/Fornecedor", "NOME"}, {"Transportadora", "NOME_TRA"}, {"Valor", "VALOR_TOTAL_NF", dinheiro, somada}},
            .subtotal = "",
            .total = "Total das Notas :"};
    }

    void exporta() {
        // Both queries run under the same filters, so the items belong to the notes read. The
        // items come as the first and sole summary. Cancelled notes are exported too, with the
        // status columns that tell them apart.
        const DadosDaLista lidos =
            leLista({.sql = notasExportadas.arg(ordem()), .resumos = {{.sql = itensExportados.arg(ordem())}}}, filtrosPedidos());
        // Checked before the export, so an empty period ends in a message and not in empty files.
        exige(!lidos.linhas.vazia(), "Nehuma nota neste periodo!");
        exportaComItens("Notas", lidos.linhas, lidos.resumos.front());
    }
};

struct TFrmConsNFCFOP : TForm {
    Janela janela{this, "Resumo por CFOP"};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", "N.DATA_EMISSAO_NF"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this, {{"CFOP", "COD_CFO"}, {"DESCRIÇÃO", "NOME_CFO"}, {"TOTAL", "TOTAL", 0, dinheiro}}, {.linhas = 10}};
    TBotao BtnImp{this, "&Imprimir", "", [this] { emLista(lista(), DBGrid.linhas()); }, {.principal = true}};
    TSair BtnSair{this};

    // The period of the rows now in the grid, which may differ from the dates in the field once
    // the user edits them. It is empty until the first search.
    QString periodoListado;

    void busca() {
        confereCampos();
        // Every item row carries the expenses of its note, which totaisPorCfop takes from one row
        // per note. Adding them up here in SQL would count them once per item.
        const QString itens =
            "SELECT I.COD_NF, I.COD_CFO, C.NOME_CFO, I.QUANT, I.UNIT, I.DESCONTO, I.VALOR_IPI, I.VALOR_SUBTRIB, I.VALOR_FCP_ST, "
            "N.VALOR_FRETE_NF, N.VALOR_SEGURO_NF, N.OUTRAS_DESPESAS_NF FROM NOTA_FISCAL N JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF "
            "AND S.EM_VIGOR JOIN ITENS_NOTA_FISCAL I ON I.COD_NF = N.COD_NF LEFT JOIN CFOP C ON C.COD_CFO = I.COD_CFO WHERE N.COD_EMP = "
            ":CODEMP AND {ONDE} ORDER BY I.COD_NF, I.ORDEM";
        DBGrid.carrega(totaisPorCfop(leLista({.sql = itens}, filtrosDe(*this)).linhas));
        // Set after the grid is loaded, so a search that fails leaves the old title with the old
        // rows.
        periodoListado = Periodo.texto();
    }

    // Has no SQL, since its rows are handed over from the grid.
    ListaImpressa lista() const {
        return {.titulo = "Relatório das Notas Fiscais Agrupadas por CFOP no período: " + periodoListado,
            .colunas = {{"CFOP", "COD_CFO"}, {"Descrição", "NOME_CFO"}, {"Total", "TOTAL", dinheiro}}};
    }

    // Printing stays locked until a search has given the list both its rows and its period.
    void acerta() override { BtnImp.libera(!periodoListado.isEmpty()); }
    void demonstra() override { busca(); }

    // The list cannot fetch rows by itself, so the trial searches first and passes the grid's rows
    // along.
    void prova() override {
        TForm::prova();
        busca();
        provaLista(classe(), lista(), {DBGrid.linhas()});
    }
};

static Tela telas[] = {Tela::de<TFrmRelNF>(), Tela::de<TFrmConsNFCFOP>()};
