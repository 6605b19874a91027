#include "core/forms/meses.h"
#include "core/reports/relatorio.h"

namespace {

constexpr int primeiroAno = 2015, ultimoAno = 2500;

// A document with a key belongs to the month that its key names. The note of a coupon repeats it, and counts 0; any other in force takes
// the place of the sales that it was made from.
const QString documentosDoMes = R"(
    SELECT * FROM (
        SELECT 'ESPELHO PDV' TIPO, SERIE_NOTA_FISCAL SERIE, COD_VEN NUMERO, 'E-' || COD_VEN TP_NUMERO, DATA_VEN EMISSAO, TOTAL_VEN TOTAL,
            CHAVE_NFCE CHAVE_ACESSO, CANCELADA_VEN = 0 VALIDO
        FROM VENDAS V WHERE CAST(:ESPELHOS AS CHAR) = 'S' AND COD_EMP + 0 = :CODEMP AND DATA_VEN BETWEEN :DATAINI AND :DATAFIN
            AND COALESCE(NFCE_NUM, 0) = 0 AND COALESCE(CHAVE_NFCE, '') = ''
            AND NOT EXISTS (SELECT 1 FROM SITUACAO_DAS_NOTAS S WHERE S.COD_NF = V.COD_NF AND S.EM_VIGOR)
            AND NOT EXISTS (SELECT 1 FROM NOTA_FISCAL_CF C JOIN NOTA_FISCAL N ON N.COD_NF = C.COD_NF AND N.TIPO_NOTA_FISCAL <> 1
                JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF AND S.EM_VIGOR WHERE C.COD_VEN = V.COD_VEN)
        UNION ALL
        SELECT 'NFCE', NFCE_SERIE, NFCE_NUM, 'F-' || NFCE_NUM, DATA_VEN, TOTAL_VEN, CHAVE_NFCE, CANCELADA_VEN = 0
        FROM VENDAS WHERE CAST(:NFCE AS CHAR) = 'S' AND COD_EMP + 0 = :CODEMP AND NFCE_NUM + 0 > 0 AND SUBSTRING(CHAVE_NFCE FROM 3 FOR 4) = :ANOEMES
        UNION ALL
        SELECT IIF(N.CHAVE_ACESSO_NFE > '', 'NFE', 'ESPELHO FATURAMENTO'), N.SERIE_NOTA, N.NUMERO_NOTA_NF,
            IIF(N.CHAVE_ACESSO_NFE > '', 'N-', 'E-') || N.NUMERO_NOTA_NF, N.DATA_EMISSAO_NF, IIF(N.TIPO_NOTA_FISCAL = 1, 0, N.VALOR_TOTAL_NF),
            N.CHAVE_ACESSO_NFE, S.EM_VIGOR
        FROM NOTA_FISCAL N JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF
        WHERE N.COD_EMP = :CODEMP AND N.TIPO_NOTA_FISCAL < 5 AND IIF(N.CHAVE_ACESSO_NFE > '',
            CAST(:NFE AS CHAR) = 'S' AND SUBSTRING(N.CHAVE_ACESSO_NFE FROM 3 FOR 4) = :ANOEMES,
            CAST(:ESPELHOS AS CHAR) = 'S' AND N.DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN)) D
    ORDER BY TIPO, SERIE, NUMERO)";

void totaliza(DadosDaLista& dados) {
    Currency validos, todos;
    for (const Linha& documento : dados.linhas) {
        todos += documento["TOTAL"].moeda();
        if (documento["VALIDO"].sim()) validos += documento["TOTAL"].moeda();
    }
    Tabela& formas = dados.resumos.front();
    formas.acrescenta({{"DESCRICAO", "Total nao canceladas"}, {"VLR_TOTAL", validos}});
    formas.acrescenta({{"DESCRICAO", "Total incluindo canceladas"}, {"VLR_TOTAL", todos}});
}

}  // namespace

struct TFrmRelEntradaSaida : TFrmRelatorio {
    Janela janela{this, "Registro de Entrada e Saída"};
    TCheckBox chkNF{this, "Nota Fiscal", "", {.inicial = "S", .colunas = 2, .grupo = "Espécie de Documento"}};
    TCheckBox chkNFCE{this, "NFCe", "", {.inicial = "S", .colunas = 2}};
    TCheckBox chkEspelhoNFCE{this, "Orçamento", "", {.colunas = 2}};
    TComboBox cbMes{this, "Mês", "", mesesDoAno(), {.inicial = QDate::currentDate().month(), .colunas = 2}};
    TAlignEdit cbAno{this, "Ano", "", {.obrigatorio = true, .inicial = QDate::currentDate().year(), .tamanho = 4}};

    TFrmRelEntradaSaida() {
        cbAno.confere([this] { return cbAno.codigo() >= primeiroAno && cbAno.codigo() <= ultimoAno ? "" : "Ano Inválido"; });
    }

    ListaImpressa lista() const override {
        const bool todos = bool(chkNF) == bool(chkNFCE) && bool(chkNF) == bool(chkEspelhoNFCE);
        const auto entra = [&](const TCheckBox& especie) { return todos || especie ? "S" : "N"; };
        QStringList documentos, legendas;
        if (chkNFCE) {
            documentos << "NFCE";
            legendas << "F (NFCe)";
        }
        if (chkNF) {
            documentos << " Nota Fiscal";
            legendas << "  N (NFe)";
        }
        if (chkEspelhoNFCE) {
            documentos << " Orçamento";
            legendas << "  E (Orçamento)";
        }
        const QDate primeiro(cbAno.codigo(), cbMes.codigo(), 1);
        return {.titulo = windowTitle(),
            .sql = documentosDoMes,
            .parametros = {{"DATAINI", primeiro}, {"DATAFIN", primeiro.addMonths(1).addDays(-1)}, {"ANOEMES", primeiro.toString("yyMM")},
                {"NFE", entra(chkNF)}, {"NFCE", entra(chkNFCE)}, {"ESPELHOS", entra(chkEspelhoNFCE)}},
            .variaveis = {{"MES", cbMes.currentText()}, {"ANO", cbAno.texto()}, {"DOCUMENTO", todos ? "Todos" : documentos.join(',')},
                {"LEGENDA", todos ? "E (Orçamento),  F (NFCe),  N (NFe)" : legendas.join(',')}},
            .completa = totaliza,
            .modelo = "Report\\Entrada_Saida.fr3",
            .nome = "VENDAS",
            .resumos = {{.nome = "FORMAS"}}};
    }
};

static Tela telas[] = {Tela::de<TFrmRelEntradaSaida>()};
