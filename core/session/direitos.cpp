#include "direitos.h"

#include "sessao.h"

bool superGrupo() {
    return leValor("SELECT G.SUPER_GRUPO FROM USUARIO U JOIN GRUPO_USUARIO G ON G.COD_GRUPO = U.COD_GRUPO WHERE U.COD_USU = :U",
        {{"U", sessao().iCodUsu}})
        .sim();
}

bool Acesso(const QString& funcao, char tipo) {
    if (superGrupo()) return true;
    const Linha concedida = leLinha(
        "SELECT G.INSERIR, G.ALTERAR, G.EXCLUIR FROM USUARIO U JOIN FUNCOES_GRUPO_USUARIO G ON G.COD_GRUPO = U.COD_GRUPO "
        "JOIN FUNCOES F ON F.COD_FUNCAO = G.COD_FUNCAO WHERE U.COD_USU = :U AND F.ITEM_MENU = :F",
        {{"U", sessao().iCodUsu}, {"F", funcao}});
    if (concedida.vazia()) return false;
    return tipo == 'C' || concedida[tipo == 'I' ? "INSERIR" : tipo == 'A' ? "ALTERAR" : "EXCLUIR"].sim();
}
