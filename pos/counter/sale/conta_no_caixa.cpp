#include "conta_no_caixa.h"

#include "core/forms/telas.h"
#include "grava_venda.h"

namespace pos {

void recebeConta(int conta, Currency taxaDeEntrega) {
    Tela::executa("TFrmVendasCaixa", {{"MODO", 1}, {"CONTA", conta}, {"TAXA_ENTREGA", taxaDeEntrega}});
}

void recebeItensDaConta(int conta, const std::vector<ItemEscolhido>& itens) {
    Linha valores{{"MODO", 3}, {"CONTA", conta}};
    for (int i = 0; const ItemEscolhido& item : itens) {
        const QString numero = QString::number(i++);
        valores.poe("ORDEM" + numero, item.ordem).poe("QUANT" + numero, item.quantidade);
    }
    Tela::executa("TFrmVendasCaixa", valores);
}

int contaDaVendaInacabada() {
    return leValor("SELECT CODIGO FROM VENDAS_ORIGENS WHERE TIPO = 'C' AND COD_VENDA = :V", {{"V", vendaInacabada().ou("COD_VEN")}})
        .inteiro();
}

}  // namespace pos
