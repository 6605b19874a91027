#pragma once

#include "core/forms/telas.h"

// Other screens reach the registries of users and groups through their code fields, past the menu that hides them.
void exigeSuperGrupo();

// In a constructor: every plain text and path of the window loses its outer blanks when it is left. Passwords keep theirs.
void aparaTextosAoSair(TForm& form);

// Only a super user can hand out access again, so one must remain who can enter a company.
// `saindo` names what is about to be deleted: COD_USU, COD_EMP or both.
void exigeUmAdministrador(Transacao& t, const Linha& saindo = {});
