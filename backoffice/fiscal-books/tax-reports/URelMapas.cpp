/*
 * Prints the summary maps of the fiscal registers in three layouts. One window fills the official
 * form for a single day: it reads the maps with their totals by tax group and hands the rows to
 * mapaOficial. The other two describe a list over a period, as SQL with columns and closing lines,
 * and leave reading and printing to the report base. Both lists share one query by tax group and
 * one set of columns, so a change there shows in both.
 */
#include "core/reports/relatorio.h"
#include "itens_das_notas.h"
#include "mapa_oficial.h"

using namespace livros;

namespace {

// The %1 takes one more condition. A caller without one must still pass an empty text, or the
// marker stays in the SQL. TRIM lets the closing sums compare TIPO_GRP with bare codes.
const QString totaisDosMapas =
    "SELECT G.COD_GRP, G.NOME_GRP, TRIM(G.TIPO_GRP) TIPO_GRP, SUM(I.VALOR) TOTAL FROM MAPA_RESUMO M "
    "JOIN ITENS_MAPA_RESUMO I ON I.CODIGO = M.CODIGO JOIN GRUPO_ICMS G ON G.COD_GRP = I.COD_GRP "
    "WHERE M.COD_EMP = :CODEMP AND M.DATA BETWEEN :DATAINI AND :DATAFIN %1 GROUP BY 1, 2, 3 ORDER BY 2, 1";

const std::vector<ListaImpressa::Coluna> totalDoGrupo{{"Cód.", "COD_GRP"}, {"Descrição", "NOME_GRP"}, {"Total", "TOTAL", dinheiro, somada}};

}  // namespace

struct TFrmRelMapaResumo : TForm {
    Janela janela{this, "Relatório do Mapa Resumo"};
    TDateEdit EdtData{this, "Data", "", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TAlignEdit EdtNumero{this, "Número", "", {.tamanho = 9}};
    TEdit EdtResp{this, "Responsável", "", {.tamanho = 50, .colunas = 4}};
    TEdit EdtFuncao{this, "Função", "", {.tamanho = 30}};
    TBotao BtnImp{this, "&Imprimir", "", [this] { imprime(); }, {.principal = true}};
    TSair BtnSair{this};

    TextoImpresso mapa() const {
        // The LEFT JOINs keep a map that has no totals, as one row with a NULL group. The order
        // keeps the rows of one map together, which mapaOficial needs to tell where the next map
        // begins.
        const Tabela totais = leTabela(
            "SELECT M.CODIGO, M.CHECKOUT, M.COO_FINAL, M.CONT_REDUCAO, M.CONT_CANCEL, M.GT_FINAL - M.GT_INICIAL MOVIMENTO, G.TIPO_GRP, "
            "G.ALIQUOTA_GRP, I.VALOR FROM MAPA_RESUMO M LEFT JOIN ITENS_MAPA_RESUMO I ON I.CODIGO = M.CODIGO "
            "LEFT JOIN GRUPO_ICMS G ON G.COD_GRP = I.COD_GRP WHERE M.COD_EMP = :CODEMP AND M.DATA = :DIA "
            "ORDER BY M.CHECKOUT, M.CODIGO, I.COD_GRP",
            {{"DIA", EdtData}});
        return mapaOficial({EdtData.data(), EdtNumero.texto(), EdtResp.texto(), EdtFuncao.texto()}, totais);
    }

    void imprime() {
        confereCampos();
        if (pergunta("Confirma a Impressão?", "Atenção")) mapa().imprime({.visualiza = true});
    }
};

struct TFrmRelResumoMapa : TFrmRelatorio {
    Janela janela{this, "Relatório do Resumo por Alíquota"};
    TPeriodo Periodo{this, "Período", ""};
    TRadioGroup Rdg{this, "Origem", "", {{"Mapa Resumo"}, {"Nota Fiscal"}}};

    ListaImpressa lista() const override {
        // With totals TRI 27,00, ST 19,00 and DES 5,00, the gross value is 51,00, the accounting
        // value 46,00 and the ICMS base 27,00.
        if (Rdg.indice() == 0)
            return {.titulo = "Relatório do Resumo por Alíquota no período: " + Periodo.texto(),
                .papel = ListaImpressa::A4,
                .sql = totaisDosMapas.arg(""),
                .colunas = totalDoGrupo,
                // A surcharge lies in its tax total too, and what is not fiscal is no sale.
                .fecho = {{"VALOR BRUTO", "soma(TOTAL; TIPO_GRP <> 'ACR' e TIPO_GRP <> 'ONF')"},
                    {"VALOR CONTÁBIL", "soma(TOTAL; TIPO_GRP <> 'ACR' e TIPO_GRP <> 'ONF' e TIPO_GRP <> 'DES' e TIPO_GRP <> 'CAN')"},
                    {"BASE ICMS", "soma(TOTAL; TIPO_GRP = 'TRI')"}},
                .total = ""};
        // The shared item clause already brings the company and the state of the note, so the
        // WHERE here adds just the period.
        return {.titulo = "Resumo por Alíquota (NFs Mod.1) no período: " + Periodo.texto(),
            .papel = ListaImpressa::A4,
            .sql = "SELECT I.COD_CFO, G.COD_GRP, G.NOME_GRP, SUM(" + liquidoDoItemDaNota + ") TOTAL " + itensDasNotasDoResumo +
                   " JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST WHERE N.DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN "
                   "GROUP BY 1, 2, 3 ORDER BY 1, 2",
            .grupos = {{"COD_CFO", "CFOP >> [COD_CFO]"}},
            .colunas = totalDoGrupo,
            .subtotal = "Total"};
    }
};

struct TFrmRelMapaDetalhado : TFrmRelatorio {
    Janela janela{this, "Rel.Mapa Resumo"};
    TPeriodo Periodo{this, "Período", ""};
    TComboBox ComboCaixa{this, "ECF", "", TComboBox::de(leTabela(codigosENomes("COD_CAI", "DESC_CAI", "CAIXA WHERE COD_EMP = :CODEMP"))),
        {.falta = "Escolha o ECF", .colunas = 4}};

    ListaImpressa lista() const override {
        return {.titulo = "Relatório do Mapa Resumo no período: " + Periodo.texto(),
            .filtros = {ComboCaixa.currentText()},
            .papel = ListaImpressa::A4,
            .sql = totaisDosMapas.arg("AND M.CHECKOUT = :CAIXA"),
            .parametros = {{"CAIXA", ComboCaixa}},
            .colunas = totalDoGrupo,
            .total = "TOTAL"};
    }

    // Takes a register that has maps, or 1 where there are none, so that the required field is
    // filled.
    void demonstra() override { ComboCaixa = leValor("SELECT COALESCE(MAX(CHECKOUT), 1) FROM MAPA_RESUMO"); }
};

static Tela telas[] = {Tela::de<TFrmRelMapaResumo>(), Tela::de<TFrmRelResumoMapa>(), Tela::de<TFrmRelMapaDetalhado>()};
