/*
 * Refuses an operation to users outside the super group, and trims a form's plain text fields on
 * leaving.
 */
#include "regras_da_administracao.h"

#include "direitos.h"

void exigeSuperGrupo() {
    if (!superGrupo()) throw Recusa("Você não tem permissão para efetuar esta operação.", nullptr, "Aviso");
}

void aparaTextosAoSair(TForm& form) {
    for (TEdit* campo : form.membros<TEdit>()) {
        // Exact types: classes derived from these keep their blanks.
        const bool simples = typeid(*campo) == typeid(TEdit) || typeid(*campo) == typeid(TCaminho);
        if (simples && campo->edicao().echoMode() == QLineEdit::Normal) campo->aoSair([campo] { campo->poe(campo->texto().trimmed()); });
    }
}
