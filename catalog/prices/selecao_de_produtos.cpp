#include "selecao_de_produtos.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"

SelecaoDeProdutos::SelecaoDeProdutos(const Linha& valores) {
    for (const QString& codigo : valores.ou("PRODUTOS").texto().split(',', Qt::SkipEmptyParts)) codigos_.push_back(codigo.toInt());
}

Linha SelecaoDeProdutos::entrega(const std::vector<Linha>& selecionados) {
    QStringList codigos;
    for (const Linha& produto : selecionados) codigos << produto["COD_PRO"].texto();
    return {{"PRODUTOS", codigos.join(',')}};
}

QString SelecaoDeProdutos::resumo() const { return "Produtos selecionados: " + QString::number(codigos_.size()); }

void SelecaoDeProdutos::exigeAlgum() const { exige(!codigos_.empty(), "Nenhum produto selecionado"); }

void SelecaoDeProdutos::altera(const Linha& colunas, const AndamentoDosBlocos& andamento, const QString& calculada) const {
    QStringList atribuicoes;
    if (!calculada.isEmpty()) atribuicoes << calculada;
    for (const QString nome : colunas.nomes()) atribuicoes << nome + " = :" + nome;
    const QString comando = "UPDATE PRODUTO SET " + atribuicoes.join(", ") + " WHERE COD_PRO = :COD_PRO";
    std::vector<Linha> produtos;
    for (int produto : codigos_) produtos.push_back({{"COD_PRO", produto}});
    MudancaEmMassa{"PRODUTO", comando, std::move(produtos), colunas}.escreve(andamento);
}

void alteraProduto(const Valor& produto, const Linha& colunas) {
    escreve([&](Transacao& t) {
        if (t.altera("PRODUTO", colunas, {{"COD_PRO", produto}}) == 0) throw Erro("O registro foi excluído por outra estação.");
    });
}
