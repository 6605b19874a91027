#include "linhas_do_cupom.h"

#include "platform/base/texto.h"
#include "platform/devices/total_item.h"

namespace pos {

QStringList cabecalhoDoCupom() {
    return {"                C U P O M  F I S C A L", "", "ITEM CÓDIGO            DESCRIÇÃO",
        "QTD.  UND.   VL.UNIT(  R$)      ST      VL.ITEM(  R$)", QString(54, u'-')};
}

QStringList linhasDoItem(int ordem, const ItemDoCaixa& item, bool bTruncar) {
    const bool numerico = soDigitos(item.sCodigoBarra) == item.sCodigoBarra;
    const QString codigo = numerico ? enchePelaEsquerda(item.sCodigoBarra, 14, u'0') : enchePelaDireita(item.sCodigoBarra, 14);
    const QString descricao = (item.bPromocao ? "Pp " : "") + item.sDescricao;
    const Currency total = totalItem(item.cQuantidade, item.cUnitario, bTruncar);
    QStringList linhas{enchePelaDireita(QString::number(ordem), 4) + codigo + ' ' + descricao.left(27),
        "    " + enchePelaEsquerda(item.cQuantidade.formata(u",#0.000"), 7) + enchePelaEsquerda(item.sUnidade, 3) + " X       " +
            enchePelaEsquerda(item.cUnitario.formata(), 8) + QString(12, u' ') + enchePelaEsquerda(total.formata(), 9)};
    if (const Currency desconto = item.desconto(bTruncar).arredonda(2); desconto != 0)
        linhas << enchePelaDireita(desconto > 0 ? "Desconto Item" : "Acréscimo Item", 30) + enchePelaEsquerda(desconto.abs().formata(), 22);
    return linhas;
}

QString linhaDoCancelamento(int ordem) { return "     Cancelamento do Item: " + QString::number(ordem); }

}  // namespace pos
