#include "resumo_do_caixa.h"

#include "pos/core/dm_pdv.h"

namespace pos {

namespace {

// "+ 0" leaves only the index of the dates to the planner: those of company and user hold the whole past.
const QString desteCaixa = "V.COD_EMP + 0 = :CODEMP AND V.COD_CAI + 0 = :CODCAI AND (V.COD_USU + 0 = :USUARIO OR :USUARIO = 0)";
const QString pagamentosDoPeriodo = "PAGAMENTOS_DE_VENDA V WHERE V.DATA_VEN >= :DE AND V.DATA_VEN < :ANTES AND " + desteCaixa;

// Only the down payment went into this drawer.
// The remainder of a partial receipt is a further stage of the same instalment.
Linha parcelasDoPeriodo(Transacao& t, const Linha& filtro) {
    return t.linha(
        "SELECT SUM(IIF(FOI_ENTRADA(R.DATA_CTR, R.DTPAGTO_CTR, R.CODIGO_FORMA_PAGAMENTO), R.VALOR_CTR, 0)) ENTRADAS, SUM(R.VALOR_CTR) "
        "TODAS "
        "FROM (SELECT DISTINCT V.COD_VEN FROM " +
            pagamentosDoPeriodo +
            " AND V.TIPO = 'PR') A LEFT JOIN CONTAS_RECEBER R ON R.COD_VENDA = A.COD_VEN "
            "AND NOT EXISTS (SELECT 1 FROM CONTAS_RECEBER E WHERE E.COD_CTR = R.COD_CTR AND E.SEQUENCIA_CTR < R.SEQUENCIA_CTR)",
        filtro);
}

void somaNaPrimeira(Tabela& formas, const char* tipo, Currency valor) {
    if (const int i = formas.procura({{"TIPO", tipo}}); i >= 0) formas.altera(i, {{"VALOR", formas[i]["VALOR"].moeda() + valor}});
}

Tabela formasDoPeriodo(Transacao& t, const Linha& filtro) {
    Tabela formas = t.consulta("SELECT MIN(V.COD_FORMA) CODIGO, V.DESCRICAO, V.TIPO, SUM(IIF(V.TROCO, -V.VALOR, V.VALOR)) VALOR FROM " +
                                   pagamentosDoPeriodo + " GROUP BY V.DESCRICAO, V.TIPO",
        filtro);
    const Linha parcelas = parcelasDoPeriodo(t, filtro);
    const Currency entradas = parcelas["ENTRADAS"].moeda();
    if (entradas > 0 && formas.procura({{"TIPO", "DN"}}) < 0)
        formas.acrescenta(t.linha("SELECT FIRST 1 CODIGO, DESCRICAO, TIPO FROM FORMAS_PAGAMENTO WHERE TIPO = 'DN' ORDER BY CODIGO"));
    formas.ordena({"CODIGO"});
    somaNaPrimeira(formas, "DN", entradas);
    somaNaPrimeira(formas, "PR", entradas - parcelas["TODAS"].moeda());
    return formas;
}

Currency somaDe(Transacao& t, const QString& tabela, const Linha& filtro) {
    return t.valor("SELECT SUM(V.VALOR) FROM " + tabela + " V WHERE V.DATA_HORA >= :DE AND V.DATA_HORA < :ANTES AND " + desteCaixa, filtro)
        .moeda();
}

// A sale accounts for its own down payment.
Currency recebidoNoEscritorio(Transacao& t, const Linha& filtro) {
    return t
        .valor(
            "SELECT SUM(R.VLRPAGO_CTR) FROM CONTAS_RECEBER R LEFT JOIN FORMAS_PAGAMENTO F ON F.CODIGO = R.CODIGO_FORMA_PAGAMENTO "
            "WHERE R.DTPAGTO_CTR >= :DE AND R.DTPAGTO_CTR < :ANTES AND R.COD_EMP + 0 = :CODEMP AND R.COD_CAI = :CODCAI "
            "AND COALESCE(F.TIPO, 'DN') = 'DN' "
            "AND NOT (COALESCE(R.COD_VENDA, 0) > 0 AND FOI_ENTRADA(R.DATA_CTR, R.DTPAGTO_CTR, R.CODIGO_FORMA_PAGAMENTO))",
            filtro)
        .moeda();
}

// The sale of an account has its advances among its payments, wherever they were taken.
Currency adiantamentosDeOutraVenda(Transacao& t, const Linha& filtro) {
    return t
        .valor(
            "SELECT SUM(A.VALOR) FROM ADIANTAMENTO_CONTA_CLIENTE A JOIN CONTA_CLIENTE C ON C.CODIGO = A.CODIGO "
            "WHERE A.DATA >= :DE AND A.DATA < :ANTES AND A.COD_CAI = :CODCAI AND A.FORMASPAGTO = 'DINHEIRO' AND C.COD_EMP + 0 = :CODEMP "
            "AND NOT EXISTS (SELECT 1 FROM VENDAS V WHERE V.COD_CONTA = A.CODIGO AND V.COD_CAI + 0 = :CODCAI AND V.TOTAL_VEN + 0 > 0)",
            filtro)
        .moeda();
}

}  // namespace

Currency tiradoDosDiasAnteriores(QDate dia) {
    const auto ateEntao = [](const QString& movimento, const char* momento) {
        return "COALESCE((SELECT SUM(V.VALOR) FROM " + movimento + " AND V." + momento + " <= S.DATA_HORA AND " + desteCaixa + "), 0)";
    };
    const QString retirado = ateEntao("SANGRIAS_ECF V WHERE V.DATA_HORA >= :DE", "DATA_HORA");
    const QString suprido = ateEntao("SUPRIMENTOS_ECF V WHERE V.DATA_HORA >= :DE", "DATA_HORA");
    const QString vendido = ateEntao("PAGAMENTOS_DE_VENDA V WHERE V.DATA_VEN = :DE AND V.TIPO IN ('DN', 'TR')", "DATA_HORA_VEN");
    const Valor falta = leValor("SELECT MAX(" + retirado + " - " + suprido + " - " + vendido +
                                    ") FROM SANGRIAS_ECF S WHERE S.DATA_HORA >= :DE AND S.DATA_HORA < :ANTES AND S.COD_EMP + 0 = :CODEMP "
                                    "AND S.COD_CAI + 0 = :CODCAI",
        doCaixa({{"DE", dia}, {"ANTES", dia.addDays(1)}, {"USUARIO", 0}}));
    return std::max<Currency>(falta.moeda(), 0);
}

ResumoDoCaixa resumoDoCaixa(QDate de, QDate ate, int usuario) {
    const Linha filtro = doCaixa({{"DE", de}, {"ANTES", ate.addDays(1)}, {"USUARIO", usuario}});
    Transacao t(*sessao().banco, Transacao::Instantaneo);
    ResumoDoCaixa resumo;
    const auto lanca = [&](const Valor& descricao, const char* tipo, Currency valor, Currency naGaveta) {
        resumo.linhas.acrescenta({{"DESCRICAO", descricao}, {"TIPO", tipo}, {"VALOR", valor}});
        resumo.emCaixa += naGaveta;
    };
    for (const Linha& forma : formasDoPeriodo(t, filtro)) {
        const Currency valor = forma["VALOR"].moeda();
        if (forma["TIPO"] == "TR")
            lanca(forma["DESCRICAO"], "Saidas", valor, -valor);
        else
            lanca(forma["DESCRICAO"], forma["TIPO"] == "TV" ? "Neutro" : "Entradas", valor, forma["TIPO"] == "DN" ? valor : Currency());
    }
    const Currency suprimentos = somaDe(t, "SUPRIMENTOS_ECF", filtro), sangrias = somaDe(t, "SANGRIAS_ECF", filtro);
    lanca("SUPRIMENTOS", "Entradas", suprimentos, suprimentos);
    lanca("SANGRIAS", "Saidas", sangrias, -sangrias);
    resumo.naGaveta = resumo.emCaixa + recebidoNoEscritorio(t, filtro) + adiantamentosDeOutraVenda(t, filtro);
    return resumo;
}

}  // namespace pos
