#include "mercadorias_da_compra.h"

bool importada(const Linha& entrada) { return !entrada.ou("CHAVE_NFE").vazio(); }

Currency mercadoriasDoItem(const Linha& item, bool importado) {
    const auto de = [&](const char* coluna) { return item.ou(coluna).moeda(); };
    if (!importado) return (de("QTD_PRO") * de("VALOR_UNIT_PRO")).arredonda(2);
    return de("VALOR_TOTAL") - de("VALOR_IPI") - de("VALOR_SUB_TRIBUTARIA") + de("VALOR_DESCONTO");
}
