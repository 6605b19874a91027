#include "tipos_de_produto.h"

#include "core/session/sessao.h"
#include "platform/base/texto.h"

TComboBox::Itens tiposDeProduto() {
    TComboBox::Itens itens;
    for (const Linha& tipo : leTabela("SELECT CODIGO, DESCRICAO FROM TIPO_PRODUTO ORDER BY CODIGO"))
        itens.push_back({'[' + comZeros(tipo["CODIGO"].inteiro(), 2) + "] " + tipo["DESCRICAO"].texto().trimmed(), tipo["CODIGO"]});
    return itens;
}
