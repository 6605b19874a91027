#include "core/reports/relatorio.h"
#include "core/tax/book-record/registro_do_livro.h"

namespace {

using Colunas = std::vector<ListaImpressa::Coluna>;

const Colunas valoresDoLivro{{"Vl.Cont.", "VALORCONTABIL", dinheiro, somada}, {"Base Calc.", "BASECALCULO", dinheiro, somada},
    {"Imposto", "VALORICMS", dinheiro, somada}, {"Isenta", "ISENTAS", dinheiro, somada}, {"Outras", "OUTRAS", dinheiro, somada}};

Colunas comValores(Colunas colunas, bool comAliquota = false) {
    colunas.insert(colunas.end(), valoresDoLivro.begin(), valoresDoLivro.end());
    if (comAliquota) colunas.insert(colunas.end() - 3, {"Aliq.", "ALIQUOTA", percentual});
    return colunas;
}

// The lines of a book, summed by these columns. Those of a cancelled record count as 0.
QString somasDoLivro(const QString& livro, const QString& colunas, const QString& condicao, const QString& ordem) {
    return QString(R"(
        SELECT %2, SUM(I.VALOR_TOTAL * R.PESO) VALORCONTABIL, SUM(I.BASE_CALCULO * R.PESO) BASECALCULO,
            SUM(I.VALOR_ICMS * R.PESO) VALORICMS, SUM(I.ISENTA_NAO_TRIBUTADA * R.PESO) ISENTAS, SUM(I.OUTRAS * R.PESO) OUTRAS
        FROM (SELECT L.*, IIF(L.SITUACAO = 'N', 1, 0) PESO FROM REGISTRO_LIVRO_%1 L) R
        JOIN ITENS_REGISTRO_LIVRO_%1 I ON I.CODIGO = R.CODIGO + 0 %3
        WHERE R.CODIGO_EMPRESA = :CODEMP AND {ONDE} GROUP BY %2 ORDER BY %4)")
        .arg(livro, colunas, condicao, ordem);
}

const QString semRepetidas = "AND NOT EXISTS (SELECT 1 FROM ENTRADAS_JA_DECLARADAS D WHERE D.COD_ENT = R.CODIGO_ENTRADA)";

const QString daLinha = "R.CODIGO, R.DATA, R.CNPJ, R.NUMERO_NOTA, I.ORDEM, I.CFOP, I.ALIQUOTA";

}  // namespace

struct TFrmRelRegEntradas : TFrmRelatorio {
    Janela janela{this, "Relatório do Livro de Entradas"};
    TPeriodo Periodo{this, "Período", "R.DATA"};
    TRadioGroup Rdg{this, "Tipo", "", {{"Detalhado"}, {"Res. p/CFOP"}, {"Res. p/NF"}}};

    ListaImpressa lista() const override {
        ListaImpressa lista{.titulo = "Relatório do Registro de Entradas no Período: " + Periodo.texto(), .papel = ListaImpressa::A4};
        if (Rdg.indice() == 0) {
            lista.sql = somasDoLivro("ENTRADAS", daLinha, semRepetidas, "R.DATA, R.CODIGO, I.ORDEM");
            lista.colunas =
                comValores({{"Cód.", "CODIGO"}, {"Data", "DATA"}, {"CNPJ", "CNPJ"}, {"NF", "NUMERO_NOTA"}, {"CFOP", "CFOP"}}, true);
        } else if (Rdg.indice() == 1) {
            lista.sql = somasDoLivro("ENTRADAS", "I.CFOP", semRepetidas, "I.CFOP");
            lista.colunas = comValores({{"CFOP", "CFOP"}});
        } else {
            lista.sql = somasDoLivro("ENTRADAS", "R.CODIGO, R.DATA, R.NUMERO_NOTA, F.RAZAO_FOR",
                semRepetidas + " LEFT JOIN FORNECEDOR F ON F.COD_FOR = R.COD_FOR", "R.DATA, R.CODIGO");
            lista.colunas = comValores({{"Cód.", "CODIGO"}, {"Data", "DATA"}, {"Fornecedor", "RAZAO_FOR"}, {"NF", "NUMERO_NOTA"}});
        }
        return lista;
    }
};

struct TFrmRelRegSaidas : TFrmRelatorio {
    Janela janela{this, "Relatório do Livro de Saídas"};
    TPeriodo Periodo{this, "Período", "R.DATA"};
    TRadioGroup Rdg{this, "Tipo", "", {{"Detalhado"}, {"Resumido"}}};

    ListaImpressa lista() const override {
        const QString semCanceladas = "AND R.SITUACAO = 'N'";
        ListaImpressa lista{.titulo = "Relatório do Registro de Saidas no Período: " + Periodo.texto(), .papel = ListaImpressa::A4};
        if (Rdg.indice() == 0) {
            lista.sql = somasDoLivro(
                "SAIDAS", daLinha + ", R.NUMERO_NOTA_FINAL, R.SERIE_NOTA", semCanceladas, "R.SERIE_NOTA, R.NUMERO_NOTA, R.CODIGO, I.ORDEM");
            lista.colunas = comValores({{"Cód.", "CODIGO"}, {"Data", "DATA"}, {"CNPJ", "CNPJ"}, {"NF Ini", "NUMERO_NOTA"},
                                           {"NF Fin", "NUMERO_NOTA_FINAL"}, {"Serie", "SERIE_NOTA"}, {"CFOP", "CFOP"}},
                true);
        } else {
            lista.sql = somasDoLivro("SAIDAS", "I.CFOP", semCanceladas, "I.CFOP");
            lista.colunas = comValores({{"CFOP", "CFOP"}});
        }
        return lista;
    }
};

struct TFrmRelApuracaoICMS : TFrmRelatorio {
    Janela janela{this, "Apuração ICMS", 4};
    TPeriodo Periodo{this, "Período", ""};

    ListaImpressa lista() const override {
        Transacao t(*sessao().banco, Transacao::SoLeitura);
        const Linha periodo{{"CODEMP", sessao().iEmp}, {"DATAINI", Periodo.inicio.data()}, {"DATAFIN", Periodo.fim.data()}};
        return {.titulo = "Apuração do ICMS no Período: " + Periodo.texto(),
            .filtros = avisoDosLivros(t, periodo),
            .sql = "SELECT * FROM SP_APURACAO_ICMS(:DATAINI, :DATAFIN, :CODEMP) ORDER BY TIPO, CFOP",
            .grupos = {{"TIPO", "[se(TIPO = 'E'; 'ENTRADAS'; 'SAÍDAS')]"}},
            .colunas = comValores({{"CFOP", "CFOP"}}),
            .subtotal = "TOTAL",
            .total = ""};
    }
};

static Tela telas[] = {Tela::de<TFrmRelRegEntradas>(), Tela::de<TFrmRelRegSaidas>(), Tela::de<TFrmRelApuracaoICMS>()};
