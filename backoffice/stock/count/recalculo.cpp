#include "recalculo.h"

#include "core/session/sessao.h"

namespace estoque {

void recalculaEstoque(int local, int setor, const std::function<void(int produto)>& antesDe) {
    const Valor inicio = leValor("SELECT DATA_INICIO_ESTOQUE FROM SETORES_ESTOQUE WHERE CODIGO = :S", {{"S", setor}});
    for (const Linha& produto : leTabela("SELECT COD_PRO FROM PRODUTO WHERE CODIGO_SETOR_ESTOQUE = :S ORDER BY COD_PRO", {{"S", setor}})) {
        antesDe(produto["COD_PRO"].inteiro());
        escreve([&](Transacao& t) { t.procedimento("SP_RECALCULA_ESTOQUE", {sessao().iEmp, produto["COD_PRO"], local, inicio}); });
    }
}

}  // namespace estoque
