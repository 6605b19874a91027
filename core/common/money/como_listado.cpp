#include "como_listado.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"

void alteraSeComoListado(Transacao& t, const QString& tabela, const Linha& chave, const Linha& comoListado, const Linha& valores) {
    if (chave.vazia()) throw Erro("Alteração de " + tabela + " sem chave.");
    exige(t.altera(tabela, valores, Linha(comoListado).junta(chave)) > 0,
        "Este registro foi alterado ou excluído em outra estação. Nada foi gravado.\nConsulte novamente e repita a operação.");
}

bool jaExcluido(Transacao& t, const QString& tabela, const Linha& chave) {
    return t.valor("SELECT 1 FROM " + tabela + " WHERE " + igualdades(chave) + " WITH LOCK", chave).nulo();
}
