#pragma once

#include "platform/database/banco.h"

// Without these rows a register sells nothing and lists no payment form.
namespace pos {

Linha indicePropostoDoGrupo(const Linha& grupoDeICMS);  // INDICE_ECF and INDICE_R03

// The stored rows of a register, with proposals for the missing ones.
Tabela indicesDeAliquota(int empresa, int caixa);
Tabela indicesDeForma(int empresa, int caixa);

QString defeitoDosIndices(const Tabela& aliquotas, const Tabela& formas);  // empty when they may be stored
void gravaIndices(Transacao& t, int empresa, int caixa, const Tabela& aliquotas, const Tabela& formas);

}  // namespace pos
