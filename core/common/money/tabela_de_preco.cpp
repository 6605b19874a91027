#include "tabela_de_preco.h"

QString avisoDeOutraTabela(bool outraTabela, const Tabela& itens) {
    if (!outraTabela || std::ranges::all_of(itens, [](const Linha& item) { return item["CANCELADO"].sim(); })) return "";
    return "Os itens já lançados mantêm o seu preço. Para cobrá-los pela outra tabela, exclua-os e lance-os de novo.";
}
