#include "listas_de_vendas.h"

#include "core/session/sessao.h"

namespace relatorios {
namespace {

enum Situacao { Valida, Cancelada, Devolucao };  // CANCELADA_VEN of a listed document

const QString numeroDaConta =
    "COALESCE((SELECT CAST(M.DESCRICAO AS BIGINT) FROM CONTA_CLIENTE A JOIN MESAS_ADICIONAIS M ON M.COD_EMP = A.COD_EMP + 0 "
    "AND M.COD = A.CONTA + 0 WHERE A.CODIGO = V.COD_CONTA), 0)";

bool todas(const EspeciesDeDocumento& e) { return e.nfce == e.notaFiscal && e.nfce == e.espelho; }

QString vendaDaEspecie(const EspeciesDeDocumento& e) {
    if (todas(e) || (e.nfce && e.espelho)) return "TRUE";
    if (e.nfce) return "V.NFCE_NUM IS NOT NULL AND V.CHAVE_NFCE IS NOT NULL";
    return e.espelho ? "COALESCE(V.NFCE_NUM, 0) = 0 AND V.CHAVE_NFCE IS NULL" : "FALSE";
}

// A note that repeats a sale of a listed kind would count it twice. Notes have no register, operator or account: with one of these chosen
// they are left out.
QString comDocumentos(const EspeciesDeDocumento& e, const QString& consulta) {
    return QString(R"(WITH LISTADAS AS (
            SELECT V.COD_VEN + 0 COD_VEN, V.DATA_VEN, V.COD_EMP, V.COD_CLI, V.COD_TPV, V.CANCELADA_VEN, V.TOTAL_VEN, V.TROCO_VEN,
                V.NFCE_NUM, V.NFCE_SERIE, %1 CONTA
            FROM VENDAS V
            WHERE V.DATA_VEN BETWEEN :DATAINI AND :DATAFIN AND %2 AND :CODEMP IN (0, V.COD_EMP + 0) AND :CODCLI IN (0, V.COD_CLI + 0)
                AND :CODTPV IN (0, V.COD_TPV + 0) AND :VENDEDOR IN (0, V.COD_VEND + 0) AND :CAIXA IN (0, V.COD_CAI + 0)
                AND :CODUSU IN (0, V.COD_USU + 0) AND (:CONTA = 0 OR :CONTA = %1)),
        FATURADOS AS (
            SELECT F.* FROM ITENS_FATURADOS F
            WHERE F.DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN AND %3 AND F.NATUREZA <> 'F' AND :CODEMP IN (0, F.COD_EMP)
                AND :CODCLI IN (0, F.COD_CLI + 0) AND :CODTPV IN (0, F.COD_TPV) AND :VENDEDOR IN (0, F.COD_VEND + 0)
                AND :CAIXA = 0 AND :CODUSU = 0 AND :CONTA = 0
                AND NOT EXISTS (SELECT 1 FROM VENDAS V WHERE V.COD_VEN = F.COD_VEN AND %2)),
        DOCUMENTOS AS (
            SELECT 'PDV' TIPO, COD_VEN, DATA_VEN, COD_EMP, COD_CLI, COD_TPV, CANCELADA_VEN, CAST(NFCE_NUM AS VARCHAR(10)) NFCE_NUM,
                CAST(NFCE_SERIE AS VARCHAR(5)) NFCE_SERIE, CONTA, TOTAL_VEN
            FROM LISTADAS
            UNION ALL
            SELECT 'NF', COD_NF, DATA_EMISSAO_NF, COD_EMP, COD_CLI, COD_TPV, IIF(NATUREZA = 'C', 2, 0), NUMERO_NOTA_NF, SERIE_NOTA, 0,
                SUM(VALOR_TOTAL)
            FROM FATURADOS GROUP BY 2, 3, 4, 5, 6, 7, 8, 9) )")
               .arg(numeroDaConta, vendaDaEspecie(e), todas(e) || e.notaFiscal ? "TRUE" : "FALSE") +
           consulta;
}

const QString documentos = R"(
    SELECT D.COD_VEN, D.DATA_VEN, D.COD_EMP, D.CANCELADA_VEN, D.TOTAL_VEN, C.NOME_CLI, D.NFCE_NUM, D.NFCE_SERIE, D.TIPO, D.CONTA,
        COALESCE(T.NOME_TPV, '') || DECODE(D.CANCELADA_VEN, 1, ' - CANCELADA', 2, ' - DEVOLUCAO', '') NOME_TPV
    FROM DOCUMENTOS D LEFT JOIN CLIENTE C ON C.COD_CLI = D.COD_CLI LEFT JOIN TIPO_VENDA T ON T.COD_TPV = D.COD_TPV
    ORDER BY D.DATA_VEN, D.COD_VEN, D.TIPO DESC)";

const QString totais = R"(
    SELECT FORMA, CANCELADA_VEN, SUM(VALOR) VALOR FROM (
        SELECT D.TIPO, DECODE(D.CANCELADA_VEN, 1, 'CANCELADA', 2, 'DEVOLUCAO', T.NOME_TPV) FORMA, D.CANCELADA_VEN,
            MIN(D.COD_TPV) COD_TPV, SUM(D.TOTAL_VEN) VALOR
        FROM DOCUMENTOS D LEFT JOIN TIPO_VENDA T ON T.COD_TPV = D.COD_TPV GROUP BY 1, 2, 3 HAVING SUM(D.TOTAL_VEN) > 0)
    GROUP BY 1, 2 ORDER BY 2, MIN(COD_TPV))";

const QString itens = R"(
    SELECT I.*, P.NOME_PRO, U.DESCRICAO UNID, I.QUANT * I.VALOR - COALESCE(I.DESCONTO, 0) TOTAL FROM (
        SELECT 'PDV' TIPO, L.COD_VEN, I.ORDEM, I.COD_PRO, I.QUANT, I.VALOR, I.DESCONTO, I.CANCELADO, NULLIF(L.CONTA, 0) CONTA
        FROM LISTADAS L JOIN ITENS_VENDA I ON I.COD_VEN = L.COD_VEN
        UNION ALL
        SELECT 'NF', COD_NF, ORDEM, COD_PRO, QUANT, UNITARIO, DESCONTO, 0, NULL FROM FATURADOS) I
    LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA
    ORDER BY I.ORDEM)";

// Those of a cancelled sale too, which count nowhere else.
const QString pagamentos = R"(
    SELECT 'PDV' TIPO, L.COD_VEN, P.COD_VENDA, P.COD_FORMA, P.VALOR, F.DESCRICAO
    FROM LISTADAS L JOIN VENDAS_FORMAS_PAGAMENTO P ON P.COD_VENDA = L.COD_VEN JOIN FORMAS_PAGAMENTO F ON F.CODIGO = P.COD_FORMA + 0
    WHERE PAGAMENTO_CONTA(L.TOTAL_VEN, L.TROCO_VEN)
    UNION ALL
    SELECT DISTINCT 'NF', F.COD_NF, F.COD_NF, F.COD_TPV, F.VALOR_TOTAL_PROD_NF, T.NOME_TPV
    FROM FATURADOS F LEFT JOIN TIPO_VENDA T ON T.COD_TPV = F.COD_TPV)";

void somaVendaLiquida(DadosDaLista& dados) {
    Decimal liquida;
    for (const Linha& forma : dados.resumos.front()) {
        if (forma["CANCELADA_VEN"] == Valor(int(Valida))) liquida += forma["VALOR"].decimal();
        if (forma["CANCELADA_VEN"] == Valor(int(Devolucao))) liquida += -forma["VALOR"].decimal();
    }
    dados.variaveis.poe("SUBTOTAL", QString("R$ " + liquida.formata(u"0.00")));
}

}  // namespace

QString EspeciesDeDocumento::descricao() const {
    if (todas(*this)) return "Todos";
    return (QString(nfce ? "NFCE," : "") + (notaFiscal ? " Nota Fiscal," : "") + (espelho ? " Espelho da Nota," : "")).chopped(1);
}

ListaImpressa listaDeVendas(const EspeciesDeDocumento& especies, bool detalhada) {
    ListaImpressa lista{.titulo = "Relatório de Vendas",
        .sql = comDocumentos(especies, documentos),
        .completa = somaVendaLiquida,
        .nome = "VENDAS",
        .resumos = {{.sql = comDocumentos(especies, totais), .nome = "FORMAS"}}};
    if (detalhada)
        lista.detalhes = {{.sql = comDocumentos(especies, itens), .chave = "TIPO, COD_VEN", .nome = "ITENS"},
            {.sql = comDocumentos(especies, pagamentos), .chave = "TIPO, COD_VEN", .nome = "FORMASVENDAS"}};
    return lista;
}

ListaImpressa romaneio(const QString& condicao, Linha parametros, const QString& inicio, const QString& fim) {
    return {.titulo = "Romaneio de Carga",
        .sql =
            "SELECT P.COD_PRO, P.DESC_CUPOM, SUM(I.QUANT) \"SUM\" FROM ITENS_VENDIDOS I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
            "LEFT JOIN CLIENTE C ON C.COD_CLI = I.COD_CLI WHERE I.COD_EMP = :CODEMP AND " +
            condicao + " GROUP BY 1, 2 ORDER BY 1",
        .parametros = parametros.poe("CODEMP", sessao().iEmp),
        .variaveis = {{"DATAINI", inicio}, {"DATAFIM", fim}},
        .modelo = "Report\\Romaneio.fr3",
        .nome = "ROMANEIO"};
}

ListaImpressa exportacaoDeVendas() {
    const QString doPeriodo = " WHERE V.COD_EMP + 0 = :CODEMP AND V.DATA_VEN BETWEEN :DATAINI AND :DATAFIN ORDER BY V.COD_VEN + 0";
    return {
        .sql =
            "SELECT COD_VEN, COD_VEN OUTRA_VEZ, DATA_VEN, COD_EMP, COD_CAI, COD_CLI, DESCONTO_VEN, COD_TPV, TOTAL_VEN, CUPOM_FISCAL_VEN, "
            "CAST(TOTAL_CUSTO_VEN AS NUMERIC(18,2)), DATA_HORA_VEN, DESC_PESSOA_AUTORIZADA, COD_NF, COD_USU, CANCELADA_VEN, CODIGO_PAF, "
            "R04_CCF, R04_NOME_CLIENTE, R04_CNPJ_CLIENTE, NUMERO_NOTA_FISCAL, COD_VEND, SERIE_NOTA_FISCAL, CODIFICACAO_FISCAL, CER "
            "FROM VENDAS V" +
            doPeriodo,
        .parametros = {{"CODEMP", sessao().iEmp}},
        .resumos = {{"SELECT I.COD_VEN, I.COD_PRO, I.ORDEM, CAST(I.DESCONTO AS NUMERIC(18,2)) DESCONTO, I.COD_EMP, I.QUANT, "
                     "CAST(I.VALOR AS NUMERIC(18,3)) VALOR, CAST(I.VALOR_CUSTO AS NUMERIC(18,2)) CUSTO, I.PRODUTO_PROMOCAO, I.CANCELADO, "
                     "I.VENDA_CANCELADA, I.COD_VEND, I.STATUS_EXPORTA FROM VENDAS V JOIN ITENS_VENDA I ON I.COD_VEN = V.COD_VEN + 0" +
                     doPeriodo + ", I.ORDEM"}}};
}

}  // namespace relatorios
