#include "tabela_de_preco.h"

#include "core/session/sessao.h"

QString avisoDeOutraTabela(const QString& tabelaDosItens, const Linha& chave) {
    const QString comDoisPrecos = "SELECT FIRST 1 1 FROM " + tabelaDosItens + " I JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE " +
                                  igualdades(chave, "I.") +
                                  " AND I.CANCELADO = 0 AND (P.PRECO_PRAZO_PRO <> P.VALOR_PRO OR P.PROMOCAO_PRO <> 0)";
    if (leValor(comDoisPrecos, chave).nulo()) return {};
    return "Os itens já lançados mantêm o seu preço. Para cobrá-los pela outra tabela, exclua-os e lance-os de novo.";
}
