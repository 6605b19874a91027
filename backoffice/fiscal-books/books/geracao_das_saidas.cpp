#include "geracao_das_saidas.h"

#include "core/common/money/rateio.h"
#include "core/tax/book-record/registro_do_livro.h"

namespace livros {

namespace {

// A sale whose note stands in the book, not cancelled, has been declared by that note.
const QString daSerieD =
    "V.COD_EMP = :CODEMP AND V.CODIFICACAO_FISCAL = '02' AND V.SERIE_NOTA_FISCAL = 'D' AND NOT EXISTS "
    "(SELECT 1 FROM NOTA_FISCAL N JOIN REGISTRO_LIVRO_SAIDAS R ON R.CODIGO_SAIDA = N.COD_NF + 0 AND R.SITUACAO <> 'S' "
    "WHERE N.COD_VENDA = V.COD_VEN)";

Linha cabecalhoDaEmpresa(Transacao& t, int empresa) {
    return t.linha(
        "SELECT COD_EMP CODIGO_EMPRESA, SEM_PONTUACAO(CNPJ_EMP) CNPJ, INSC_EMP INSCRICAO, EST_EMP UF FROM EMPRESA WHERE COD_EMP = :CODEMP",
        {{"CODEMP", empresa}});
}

// The amount in the column that the type of its ICMS group gives it.
Linha linhaDoGrupo(const Linha& grupo, const Valor& cfop, Currency valor, bool trunca = false) {
    Linha linha{{"CFOP", cfop}, {"VALOR_TOTAL", valor}};
    const QString tipo = grupo["TIPO_GRP"].texto().trimmed();
    if (tipo == "ISE" || tipo == "NT") return linha.poe("ISENTA_NAO_TRIBUTADA", valor);
    if (tipo != "TRI") return linha.poe("OUTRAS", valor);
    const Currency aliquota = grupo["ALIQUOTA_GRP"].moeda(), icms = aliquota * valor / 100;
    return linha.junta({{"BASE_CALCULO", valor}, {"ALIQUOTA", aliquota}, {"VALOR_ICMS", trunca ? icms.trunca(2) : icms.arredonda(2)}});
}

// Shared out, so that they add up to the day's total to the cent.
Tabela linhasDoDia(Transacao& t, int empresa, const Linha& dia) {
    const Tabela grupos = t.consulta(
        "SELECT COALESCE(P.CFOP_VENDAS_CF_EST, IIF(G.TIPO_GRP = 'ST', 5405, 5102)) CFOP, P.CST_CF_EST CST, "
        "G.ALIQUOTA_GRP, G.ICMS_SERVICO_GRP, G.TIPO_GRP, SUM(I.LIQUIDO) VALOR "
        "FROM ITENS_VENDIDOS I LEFT JOIN VENDAS V ON V.COD_VEN = I.COD_VEN LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
        "LEFT JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST WHERE I.DATA_VEN = :DIA AND I.FECHADA AND " +
            daSerieD + " GROUP BY 1, 2, 3, 4, 5 ORDER BY 1, 2, 3",
        {{"CODEMP", empresa}, {"DIA", dia["DATA"]}});
    std::vector<Currency> pesos;
    for (const Linha& grupo : grupos) pesos.push_back(grupo["VALOR"].moeda());
    const std::vector<Currency> valores = rateia(dia["VALOR_TOTAL"].moeda(), pesos);
    Tabela linhas;
    for (int i = 0; i < grupos.tamanho(); ++i)
        linhas.acrescenta(linhaDoGrupo(grupos[i], grupos[i]["CFOP"], valores[i]).poe("CST", grupos[i]["CST"]));
    return linhas;
}

}  // namespace

void geraSaidasDaSerieD(Transacao& t, int empresa, QDate inicio, QDate fim) {
    const Linha daEmpresa = cabecalhoDaEmpresa(t, empresa).junta({{"CODIFICACAO_FISCAL", "02"}, {"SERIE_NOTA", "D"}});
    const Linha periodo{{"CODEMP", empresa}, {"INICIO", inicio}, {"FIM", fim}, {"CNPJ", daEmpresa["CNPJ"].texto()}};
    t.executa(
        "DELETE FROM REGISTRO_LIVRO_SAIDAS WHERE CODIGO_EMPRESA = :CODEMP AND DATA BETWEEN :INICIO AND :FIM "
        "AND CODIFICACAO_FISCAL = '02' AND SERIE_NOTA = 'D' AND CNPJ = :CNPJ AND CODIGO_SAIDA IS NULL",
        periodo);
    const Tabela dias = t.consulta(
        "SELECT V.DATA_VEN DATA, COALESCE(MIN(V.NUMERO_NOTA_FISCAL), 0) NUMERO_NOTA, MAX(V.NUMERO_NOTA_FISCAL) NUMERO_NOTA_FINAL, "
        "SUM(IIF(V.CANCELADA_VEN = 0, COALESCE(V.TOTAL_VEN, 0), 0)) VALOR_TOTAL FROM VENDAS V "
        "WHERE V.DATA_VEN BETWEEN :INICIO AND :FIM AND " +
            daSerieD + " GROUP BY 1",
        periodo);
    for (const Linha& dia : dias) gravaNoLivro(t, Livro::Saidas, Linha(daEmpresa).junta(dia), linhasDoDia(t, empresa, dia));
}

void geraSaidasDosMapas(Transacao& t, int empresa, QDate inicio, QDate fim) {
    const Linha daEmpresa = cabecalhoDaEmpresa(t, empresa).poe("CODIFICACAO_FISCAL", "18");
    const Linha periodo{{"CODEMP", empresa}, {"INICIO", inicio}, {"FIM", fim}};
    t.executa(
        "DELETE FROM REGISTRO_LIVRO_SAIDAS WHERE CODIGO_EMPRESA = :CODEMP AND DATA BETWEEN :INICIO AND :FIM AND CODIFICACAO_FISCAL = '18'",
        periodo);
    const Tabela mapas = t.consulta(
        "SELECT M.CODIGO CODIGO_MAPA_RESUMO, M.DATA, M.COO_INICIAL NUMERO_NOTA, M.COO_FINAL NUMERO_NOTA_FINAL, C.TRUNCAR_CAI "
        "FROM MAPA_RESUMO M JOIN CAIXA C ON C.COD_CAI = M.CHECKOUT AND C.COD_EMP = M.COD_EMP "
        "WHERE M.COD_EMP = :CODEMP AND M.DATA BETWEEN :INICIO AND :FIM ORDER BY M.DATA, M.CHECKOUT, M.CODIGO",
        periodo);
    for (const Linha& mapa : mapas) {
        const Tabela grupos = t.consulta(
            "SELECT I.VALOR, G.TIPO_GRP, G.ALIQUOTA_GRP, IIF(G.TIPO_GRP = 'ST', 5405, 5102) CFOP FROM ITENS_MAPA_RESUMO I "
            "JOIN GRUPO_ICMS G ON G.COD_GRP = I.COD_GRP "
            "WHERE I.CODIGO = :CODIGO_MAPA_RESUMO AND G.TIPO_GRP IN ('TRI', 'ISE', 'ST', 'NT') ORDER BY I.COD_GRP",
            mapa);
        Tabela linhas;
        Currency total;
        for (const Linha& grupo : grupos) {
            const Currency valor = grupo["VALOR"].moeda();
            total += valor;
            if (valor > 0) linhas.acrescenta(linhaDoGrupo(grupo, grupo["CFOP"], valor, mapa["TRUNCAR_CAI"].sim()));
        }
        if (total > 0) gravaNoLivro(t, Livro::Saidas, Linha(daEmpresa).junta(mapa).poe("VALOR_TOTAL", total), linhas);
    }
}

}  // namespace livros
