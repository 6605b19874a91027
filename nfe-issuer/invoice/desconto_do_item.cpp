#include "desconto_do_item.h"

#include "platform/base/erro.h"

DescontoDoItem descontoPeloPercentual(Currency bruto, Currency percentual) {
    if (percentual >= 100) throw Erro("O Desconto não pode ser maior ou igual ao total do item!");
    if (percentual < 0) throw Erro("O Desconto não pode ser negativo!");
    const Currency liquido = (bruto - bruto * percentual / 100).arredonda(2);
    return {percentual, bruto.arredonda(2) - liquido, liquido};
}

DescontoDoItem descontoPeloValor(Currency bruto, Currency valor) {
    const Currency total = bruto.arredonda(2), desconto = valor.arredonda(2);
    if (desconto < 0) throw Erro("O Desconto não pode ser inferior a 0");
    if (desconto > total) throw Erro("O Desconto não pode ser superior ao valor liquido da NF-e");
    return {desconto > 0 ? Currency(desconto * 100 / bruto) : 0, desconto, total - desconto};
}
