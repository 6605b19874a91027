#include "promocoes.h"

#include "catalog/products/duvidas_do_preco.h"
#include "core/session/blocos.h"
#include "core/session/sessao.h"
#include "platform/database/escrita_em_massa.h"

namespace {

// Of two that end on the same day, the newer one holds.
std::map<int, Currency> precosEmVigor(const Linha& quando) {
    std::map<int, Currency> precos;
    for (const Linha& promocao : leTabela("SELECT COD_PRO, VALOR_PROMOCAO FROM PROMOCOES WHERE DATA_TERMINO >= :DATA "
                                          "AND DATA_INICIO <= :HOJE AND (COD_EMP IS NULL OR COD_EMP = :CODEMP) "
                                          "ORDER BY DATA_TERMINO DESC, COD_PROMOCAO",
             quando))
        precos[promocao["COD_PRO"].inteiro()] = promocao["VALOR_PROMOCAO"].moeda();
    return precos;
}

// A price that was typed into the product alone ends here, and the shelf still has it.
QString avisoDosDigitados(QStringList produtos) {
    constexpr int naMensagem = 10;
    if (produtos.isEmpty()) return {};
    produtos.sort();
    return "\nVoltaram ao preço de venda, por não estarem em Cadastros, Produto, Promoção: " + produtos.mid(0, naMensagem).join("; ") +
           (produtos.size() > naMensagem ? "..." : "");
}

QString avisoDosSeguintes(const Linha& quando) {
    const bool comecam = !leValor(
        "SELECT FIRST 1 1 FROM PROMOCOES WHERE DATA_INICIO > :HOJE AND DATA_INICIO <= :DATA "
        "AND (COD_EMP IS NULL OR COD_EMP = :CODEMP)",
        quando)
                              .nulo();
    return comecam ? "\nAs promoções que começam depois de hoje só valem com a atualização do dia" : "";
}

}  // namespace

Linha Promocao::colunas() const {
    return {{"DATA_INICIO", inicio}, {"DATA_TERMINO", termino}, {"VALOR_PROMOCAO", preco}, {"COD_EMP", empresa}, {"TIPO_PROMOCAO", tipo}};
}

QString Promocao::avisoDoCusto(Currency custo) const { return tipo == vencimento ? QString() : avisoAbaixoDoCusto(preco, custo); }

int Promocao::inclui(Transacao& t, int produto) const {
    return t.procedimento("SP_INSERT_PROMOCAO", {produto, inicio, termino, preco, empresa, tipo})["CODIGO"].inteiro();
}

void Promocao::incluiEmTodos(Transacao& t, const std::vector<int>& produtos) const {
    EscritaEmMassa promocoes(t, "PROMOCOES", {}, colunas());
    for (int produto : produtos) promocoes.poe({{"COD_PRO", produto}});
    promocoes.termina();
}

void Promocao::altera(Transacao& t, int codigo, int produto) const {
    if (t.altera("PROMOCOES", colunas().poe("COD_PRO", produto), {{"COD_PROMOCAO", codigo}}) == 0)
        throw Erro("O registro foi excluído por outra estação.");
}

QString recusaDoPeriodo(QDate inicio, QDate termino, QDate hoje) {
    if (!inicio.isValid() || !termino.isValid()) return "Data Inválida";
    if (termino < inicio) return "O término tem que ser maior que o início";
    if (termino < hoje) return "O término tem que ser maior ou igual hoje";
    return {};
}

QString AtualizacaoDePromocoes::executa(const std::function<void(const QString&)>& anuncia) const {
    anuncia("Zerando as promoções... Aguarde!");
    const Tabela produtos = leTabela(
        "SELECT COD_PRO, VALOR_PRO, PROMOCAO_PRO, PRECO_PROGRAMADO, IIF(PROMOCAO_PRO > 0 AND NOT EXISTS (SELECT 1 FROM PROMOCOES M "
        "WHERE M.COD_PRO = P.COD_PRO AND M.VALOR_PROMOCAO = P.PROMOCAO_PRO), NOME_PRO, NULL) DIGITADA FROM PRODUTO P");
    anuncia("Incluindo as Promoções... Aguarde!");
    const Linha quando{{"DATA", data}, {"HOJE", hoje}};
    const auto precos = precosEmVigor(quando);
    // A price that stays is not written: every write enters the history of changed products.
    std::vector<Linha> mudam, perdem;
    QStringList digitados;
    for (const Linha& produto : produtos) {
        const bool reajusta = programados && produto["PRECO_PROGRAMADO"].moeda() > 0;
        const Currency preco = produto[reajusta ? "PRECO_PROGRAMADO" : "VALOR_PRO"].moeda();
        const auto emVigor = precos.find(produto["COD_PRO"].inteiro());
        // One above the price is none: the counter would refuse the product.
        const Currency promocao = emVigor == precos.end() || emVigor->second > preco ? 0 : emVigor->second;
        const bool perde = promocao == 0 && !produto["DIGITADA"].nulo();
        if (promocao != produto["PROMOCAO_PRO"].moeda() || reajusta)
            (perde ? perdem : mudam).push_back({{"COD_PRO", produto["COD_PRO"]}, {"PROMOCAO_PRO", promocao}});
        if (perde) digitados << produto["DIGITADA"].texto() + ' ' + produto["PROMOCAO_PRO"].moeda().formata();
    }
    QString comando = "UPDATE PRODUTO SET PROMOCAO_PRO = :PROMOCAO_PRO";
    if (programados) {
        anuncia("Atualizando os preços programados... Aguarde!");
        comando +=
            ", VALOR_PRO = IIF(PRECO_PROGRAMADO > 0, PRECO_PROGRAMADO, VALOR_PRO), "
            "PRECO_PRAZO_PRO = IIF(PRECO_PROGRAMADO > PRECO_PRAZO_PRO, PRECO_PROGRAMADO, PRECO_PRAZO_PRO), "
            "PRECO_PROGRAMADO = IIF(PRECO_PROGRAMADO > 0, 0, PRECO_PROGRAMADO)";
    }
    // Those to be named come last: after a failure among the others, the next run still finds them.
    for (const auto& linhas : {mudam, perdem}) MudancaEmMassa{"PRODUTO", comando + " WHERE COD_PRO = :COD_PRO", linhas}.escreve();
    return avisoDosDigitados(digitados) + avisoDosSeguintes(quando);
}
