#include "movimento_do_caixa.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/tarefas.h"

namespace vendas {
namespace {

// "+ 0" keeps the period's index in charge.
const QString doCaixa = " WHERE {ONDE} AND V.COD_EMP + 0 = :CODEMP AND :CAIXA IN (0, V.COD_CAI) AND :OPERADOR IN (0, V.COD_USU)";
const QString validas = doCaixa + " AND V.CANCELADA_VEN = 0", canceladas = doCaixa + " AND V.CANCELADA_VEN = 1";
const QString recebidos = " WHERE R.DTPAGTO_CTR BETWEEN :DATAINI AND :DATAFIN AND R.COD_EMP + 0 = :CODEMP AND :CAIXA IN (0, R.CAIXA)";
const QString emitidos =
    " WHERE H.EMISSAO_CHE BETWEEN :DATAINI AND :DATAFIN AND :CAIXA IN (0, H.COD_CAIXA) AND :OPERADOR IN (0, H.COD_USUARIO)";

const QString daVenda =
    "V.COD_VEN, V.DATA_VEN, V.DATA_HORA_VEN, CAST(V.DATA_HORA_VEN AS TIME) HORA, V.COD_EMP, V.COD_CAI, V.CUPOM_FISCAL_VEN, V.TOTAL_VEN, "
    "V.DESCONTO_VEN, C.NOME_CLI, U.NOME_USU";
const QString comNomes = " LEFT JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI LEFT JOIN USUARIO U ON U.COD_USU = V.COD_USU";
const QString comItensCancelados = " JOIN ITENS_VENDA I ON I.COD_VEN = V.COD_VEN + 0 AND I.CANCELADO = 1";
const QString totalDoItem = "I.QUANT * I.VALOR - COALESCE(I.DESCONTO, 0)", emOrdem = " ORDER BY V.DATA_VEN, V.COD_VEN";

TotaisDoCaixa leTotais(Transacao& t, const FiltrosDaLista& filtros) {
    const auto le = [&](QString sql) { return t.consulta(sql.replace("{ONDE}", filtros.onde.join(" AND ")), filtros.valores); };
    const auto soma = [&](const QString& parcela, const QString& origem) {
        return le("SELECT SUM(" + parcela + ") SOMA FROM " + origem)[0]["SOMA"].moeda();
    };
    TotaisDoCaixa totais;
    totais.formas = le("SELECT V.COD_FORMA, V.DESCRICAO, V.TIPO, SUM(V.VALOR) TOTAL FROM PAGAMENTOS_DE_VENDA V" + doCaixa +
                       " GROUP BY 1, 2, 3 ORDER BY 2, 1");
    totais.vendas = totais.formas.soma("TOTAL");
    comErro("Erro ao buscar o total do desconto", [&] { totais.descontosDasVendas = soma("V.DESCONTO_VEN", "VENDAS V" + validas); });
    comErro("Erro ao buscar o total do desconto dos itens", [&] {
        totais.descontosDosItens = soma("(SELECT SUM(I.DESCONTO) FROM ITENS_VENDIDOS I WHERE I.COD_VEN = V.COD_VEN)", "VENDAS V" + validas);
    });
    totais.recebimentos = soma("R.VLRPAGO_CTR", "PARCELAS_RECEBIDAS R" + recebidos);
    totais.vendasCanceladas = soma("V.TOTAL_VEN", "VENDAS V" + canceladas);
    totais.itensCancelados = soma(totalDoItem, "VENDAS V" + comItensCancelados + validas);
    totais.chequesAVista = soma("H.VALOR_CHE", "CHEQUE H" + emitidos + " AND H.VENCTO_CHE = H.EMISSAO_CHE");
    totais.chequesAPrazo = soma("H.VALOR_CHE", "CHEQUE H" + emitidos + " AND H.VENCTO_CHE <> H.EMISSAO_CHE");

    totais.emDinheiro = soma("IIF(COALESCE(F.TIPO, 'DN') = 'DN', R.VLRPAGO_CTR, 0)",
        "PARCELAS_RECEBIDAS R LEFT JOIN FORMAS_PAGAMENTO F ON F.CODIGO = R.CODIGO_FORMA_PAGAMENTO" + recebidos);
    for (const Linha& forma : totais.formas)
        if (forma["TIPO"] == "DN" || forma["TIPO"] == "TR") totais.emDinheiro += forma["TOTAL"].moeda();
    return totais;
}

}  // namespace

const QString vendasDaForma = "SELECT " + daVenda + ", P.VALOR FROM (SELECT V.COD_VEN, SUM(V.VALOR) VALOR FROM PAGAMENTOS_DE_VENDA V" +
                              doCaixa + " AND V.COD_FORMA = :FORMA GROUP BY 1) P LEFT JOIN VENDAS V ON V.COD_VEN = P.COD_VEN" + comNomes +
                              emOrdem;

const QString recebimentosDoCaixa =
    "SELECT R.*, R.COD_VENDA COD_VEN, C.NOME_CLI FROM PARCELAS_RECEBIDAS R LEFT JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI" + recebidos +
    " ORDER BY R.DTPAGTO_CTR, R.COD_CTR, R.SEQUENCIA_CTR";

const QString vendasComDesconto = "SELECT " + daVenda +
                                  ", V.DESCONTO_VEN + V.TOTAL_VEN BRUTO, "
                                  "V.DESCONTO_VEN * 100 / NULLIF(V.DESCONTO_VEN + V.TOTAL_VEN, 0) PERCENTUAL FROM VENDAS V" +
                                  comNomes + validas + " AND V.DESCONTO_VEN > 0" + emOrdem;

const QString vendasCanceladas = "SELECT " + daVenda + " FROM VENDAS V" + comNomes + canceladas + emOrdem;

const QString itensCancelados = "SELECT " + daVenda + ", I.COD_PRO, I.ORDEM, P.NOME_PRO, I.QUANT, I.VALOR, I.DESCONTO, " + totalDoItem +
                                " TOTAL FROM VENDAS V" + comItensCancelados + " LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO" + comNomes +
                                validas + emOrdem + ", I.ORDEM";

const QString chequesDoCaixa =
    "SELECT H.*, H.COD_VENDA COD_VEN, C.NOME_CLI, E.NOME_CLI EMITENTE, B.NOME_BAN, U.NOME_USU FROM CHEQUE H "
    "LEFT JOIN CLIENTE C ON C.COD_CLI = H.COD_CLI LEFT JOIN CLIENTE E ON E.COD_CLI = H.COD_EMITENTE "
    "LEFT JOIN BANCO B ON B.COD_BAN = H.COD_BANCO LEFT JOIN USUARIO U ON U.COD_USU = H.COD_USUARIO" +
    emitidos + " ORDER BY H.COD_CHE";

TotaisDoCaixa totaisDoCaixa(const FiltrosDaLista& filtros) {
    return aguarda([&, banco = sessao().banco] {
        Transacao t(*banco, Transacao::Instantaneo);
        return leTotais(t, filtros);
    });
}

Recibo resumoDoCaixa(const TotaisDoCaixa& totais, const QString& periodo, const QString& caixa) {
    constexpr int largura = 55;
    Recibo recibo("Resumo do Caixa", 55);
    const auto poe = [&](int linha, const QString& rotulo, Currency valor) {
        recibo.poe(linha, 1, rotulo);
        recibo.poeValor(linha, 40, "#,###,##0.00", valor);
    };
    for (const QString& texto : {QString(largura, u'='), QString("Período: " + periodo), caixa, QString(largura, u'=')})
        recibo.escreve(texto);
    poe(12, "Total Vendas:", totais.vendas);
    poe(13, "Recebimento:", totais.recebimentos);
    poe(15, "Total Geral:", totais.vendas + totais.recebimentos);
    poe(17, "Total do caixa:", totais.emDinheiro);
    recibo.poe(18, 1, QString(largura, u'-'));
    recibo.linhasPorPagina = 26;
    recibo.poe(recibo.linhasPorPagina, 1, " ");
    return recibo;
}

}  // namespace vendas
