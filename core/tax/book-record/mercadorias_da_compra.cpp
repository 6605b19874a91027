#include "mercadorias_da_compra.h"

bool importada(const Linha& entrada) { return !entrada.ou("CHAVE_NFE").vazio(); }

Currency mercadoriasDoItem(const Linha& item, bool importado) {
    const auto de = [&](const char* coluna) { return item.ou(coluna).moeda(); };
    if (!importado) return (de("QTD_PRO") * de("VALOR_UNIT_PRO")).arredonda(2);
    return de("VALOR_TOTAL") - de("VALOR_IPI") - de("VALOR_SUB_TRIBUTARIA") + de("VALOR_DESCONTO");
}

Currency ipiDoItem(const Linha& item, bool importado) {
    const Currency informado = item.ou("VALOR_IPI").moeda().arredonda(2);
    if (importado || informado != 0) return informado;
    return (mercadoriasDoItem(item, false) * item.ou("PERC_IPI").moeda() / 100).arredonda(2);
}
