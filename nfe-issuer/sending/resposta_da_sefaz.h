#pragma once

#include "core/tax/accounting/integracao_contabil.h"
#include "platform/base/valor.h"

struct TProcNFe;

// Stores what the authority said of a `nota`, a row of NOTA_FISCAL. An authorisation is posted to the accountant, and followed by what is
// left to do, unless the note was cancelled since.
void gravaRejeicao(const Linha& nota, const QString& motivo, bool chaveAlheia = false);
void gravaAutorizacao(const Linha& nota, const TProcNFe& protocolo, const QString& arquivo, bool jaCancelada = false);
void gravaDenegacao(const Linha& nota, const TProcNFe& protocolo);
void gravaCancelamento(const Linha& nota, const QString& justificativa);

// Marks a note as cancelled, voided or denied and deletes its open receivables; then names those that were received.
void invalidaNota(const Linha& nota, const Linha& valores);

// A failure is shown, and undoes nothing.
void contabiliza(const Linha& nota, contabil::Documento::Tipo tipo, const QString& chave, const QString& arquivo);
