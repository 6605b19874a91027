#include "regras_da_administracao.h"

#include "core/session/direitos.h"

void exigeSuperGrupo() {
    if (!superGrupo()) throw Recusa("Você não tem permissão para efetuar esta operação.", nullptr, "Aviso");
}

void aparaTextosAoSair(TForm& form) {
    for (TEdit* campo : form.membros<TEdit>()) {
        const bool simples = typeid(*campo) == typeid(TEdit) || typeid(*campo) == typeid(TCaminho);
        if (simples && campo->edicao().echoMode() == QLineEdit::Normal) campo->aoSair([campo] { campo->poe(campo->texto().trimmed()); });
    }
}

void exigeUmAdministrador(Transacao& t, const Linha& saindo) {
    const QString acessos =
        "SELECT A.COD_USU, A.COD_EMP FROM EMPRESA_USUARIO A JOIN USUARIO U ON U.COD_USU = A.COD_USU "
        "JOIN GRUPO_USUARIO G ON G.COD_GRUPO = U.COD_GRUPO WHERE G.SUPER_GRUPO = 'S'";
    const QString restantes = saindo.vazia() ? "" : " WHERE NOT (" + igualdades(saindo) + ')';
    exige(!t.linha("SELECT FIRST 1 1 FROM (" + acessos + ')' + restantes, saindo).vazia(),
        "O sistema ficaria sem administrador: é preciso manter um usuário de um Super Grupo com acesso a uma empresa.");
}
