#include "conta_no_caixa.h"

#include "core/forms/telas.h"
#include "grava_venda.h"

namespace pos {

Linha emLinha(const std::vector<ItemEscolhido>& itens) {
    Linha linha;
    for (int i = 0; const ItemEscolhido& item : itens) {
        const QString numero = QString::number(i++);
        linha.poe("ORDEM" + numero, item.ordem).poe("PRODUTO" + numero, item.produto).poe("QUANT" + numero, item.quantidade);
    }
    return linha;
}

std::vector<ItemEscolhido> itensEscolhidos(const Linha& linha) {
    std::vector<ItemEscolhido> itens;
    for (int i = 0; linha.tem("ORDEM" + QString::number(i)); ++i) {
        const auto valor = [&](const char* nome) { return linha[nome + QString::number(i)]; };
        itens.push_back({valor("ORDEM").inteiro(), valor("PRODUTO").inteiro(), valor("QUANT").moeda()});
    }
    return itens;
}

void recebeConta(int conta, Currency taxaDeEntrega) {
    Tela::executa("TFrmVendasCaixa", {{"MODO", 1}, {"CONTA", conta}, {"TAXA_ENTREGA", taxaDeEntrega}});
}

void recebeItensDaConta(int conta, const std::vector<ItemEscolhido>& itens) {
    Tela::executa("TFrmVendasCaixa", emLinha(itens).junta({{"MODO", 3}, {"CONTA", conta}}));
}

int contaDaVendaInacabada() {
    return leValor("SELECT CODIGO FROM VENDAS_ORIGENS WHERE TIPO = 'C' AND COD_VENDA = :V", {{"V", vendaInacabada().ou("COD_VEN")}})
        .inteiro();
}

}  // namespace pos
