#include "conta.h"

#include "escrita.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/modo.h"

namespace pos {

namespace {

constexpr char sqlDaConta[] =
    "SELECT C.*, COALESCE(M.DESCRICAO, LPAD(C.CONTA, 6, '0')) AS NUMERO, M.BLOQUEADO, K.NOME_CLI, "
    "IIF(C.DELIVERY = 'S' AND P.DELIVERY = 'S', COALESCE(K.DELIVERY_TAXA_ENTREGA, P.DELIVERY_TAXA_ENTREGA), 0) AS TAXA "
    "FROM CONTA_CLIENTE C LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA "
    "LEFT JOIN CLIENTE K ON K.COD_CLI = C.COD_CLI LEFT JOIN PARAMETROS P ON P.COD_EMP = C.COD_EMP "
    "WHERE C.CODIGO = :CODIGO AND C.COD_EMP + 0 = :CODEMP";

constexpr char sqlDosItens[] =
    "SELECT I.*, P.NOME_PRO, P.DESC_CUPOM, P.CODIGO_BARRA_PRO, P.ICMS_CF_EST, U.DESCRICAO AS UNIDADE, V.NOME_VEND, "
    "COALESCE(M.DESCRICAO, LPAD(NULLIF(I.CONTA_ORIGEM, 0), 6, '0')) AS ORIGEM, "
    "IIF(I.INSERT_PC IS NOT DISTINCT FROM ESTACAO_DA_CONEXAO(), 1, 0) AS DESTA_ESTACAO, "
    "IIF(EXISTS (SELECT 1 FROM PEDIDOS_POR_IMPRIMIR L WHERE L.CODIGO = I.CODIGO AND L.ORDEM = I.ORDEM), 1, 0) AS POR_IMPRIMIR "
    "FROM ITENS_CONTA_CLIENTE I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
    "LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA LEFT JOIN VENDEDOR V ON V.COD_VEND = I.COD_VEND "
    "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = I.COD_EMP AND M.COD = I.CONTA_ORIGEM WHERE I.CODIGO = :CODIGO ORDER BY I.ORDEM";

QString produtoComOrigem(const Linha& item) {
    const QString descricao = item["DESC_CUPOM"].texto();
    return item["ORIGEM"].nulo() ? descricao : descricao + " TRANSF. DA " + palavrasDoModo().ponto + ' ' + item["ORIGEM"].texto();
}

int primeiraConta(int ponto, const QString& status) {
    int conta = 0;
    comErro("Erro ao buscar o código da Conta", [&] {
        conta =
            leValor("SELECT MIN(CODIGO + 0) FROM CONTA_CLIENTE WHERE COD_EMP = :COD_EMP AND CONTA = :COD AND STATUS IN (" + status + ")",
                chaveDoPonto(ponto))
                .inteiro();
    });
    return conta;
}

}  // namespace

bool Conta::temItemValido() const { return itens.procura({{"CANCELADO", 0}}) >= 0; }

TotaisDaConta Conta::totais() const { return {totalDosItens(itens), taxaDeEntrega, adiantamentos.soma("VALOR"), limite}; }

Conta leConta(int conta) {
    Conta lida;
    comErro("Erro ao buscar a " + palavrasDoModo().ponto, [&] {
        Transacao t(*sessao().banco, Transacao::Instantaneo);
        lida = leConta(t, conta);
    });
    return lida;
}

Conta leConta(Transacao& t, int conta) {
    const Linha chave = doCaixa({{"CODIGO", conta}});
    const Linha linha = t.linha(sqlDaConta, chave);
    if (linha.vazia()) return {};
    Conta lida{.CODIGO = conta,
        .ponto = linha["CONTA"].inteiro(),
        .numero = linha["NUMERO"].texto(),
        .status = StatusDaConta(linha["STATUS"].inteiro()),
        .bloqueada = linha["BLOQUEADO"].sim(),
        .DATA_ABERTURA = linha["DATA_ABERTURA"].data(),
        .HORA_ABERTURA = linha["HORA_ABERTURA"].hora(),
        .COD_CLI = linha["COD_CLI"].inteiro(),
        .NOME_CLI = linha["NOME_CLI"].texto(),
        .limite = DM.terminal.hotel() ? Currency() : linha["LIMITE_CONSUMO"].moeda(),
        .VALOR_DIARIA = linha["VALOR_DIARIA"].moeda(),
        .DT_PREV_SAIDA = linha["DT_PREV_SAIDA"].dataHora(),
        .COO = linha["COO"],
        .delivery = linha["DELIVERY"].sim(),
        .enderecoImpresso = linha["CLI_IMPRESSAO"].sim(),
        .DELIVERY_OBS = linha["DELIVERY_OBS"].texto(),
        .taxaDeEntrega = std::max<Currency>(linha["TAXA"].moeda(), 0),
        .itens = t.consulta(sqlDosItens, chave),
        .adiantamentos = t.consulta(
            "SELECT ORDEM, DESCRICAO, VALOR, FORMASPAGTO FROM ADIANTAMENTO_CONTA_CLIENTE WHERE CODIGO = :CODIGO ORDER BY ORDEM", chave)};
    lida.itens.calcula("PRODUTO", produtoComOrigem);
    lida.itens.calcula("TOTAL", totalDoItem);
    return lida;
}

int MesaAberta(int ponto) { return primeiraConta(ponto, "0"); }

int contaDoPonto(int ponto, bool naPaginaDeDelivery) { return primeiraConta(ponto, naPaginaDeDelivery ? "0, 4, 5" : "0, 4"); }

}  // namespace pos
