#include "soma_por_grupo.h"

void somaNoGrupo(Tabela& somas, const Linha& grupo, const Linha& valores) {
    const int onde = somas.vazia() ? -1 : somas.procura(grupo);
    if (onde < 0) return somas.acrescenta(Linha(valores).junta(grupo));
    for (const QByteArray& coluna : valores.nomes()) somas.altera(onde, {{coluna, valores[coluna].moeda() + somas[onde][coluna].moeda()}});
}
